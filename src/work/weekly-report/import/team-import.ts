import { mergeFields } from '~/foundation/edits/merge'
import {
  allItems,
  authorName,
  importSource,
  isFilled,
  newReportItemId,
  type ReportSections,
  type WeeklyReport,
  type WeeklyReportItem,
  withGathered,
} from '../model/report'
import { perSection, type SectionKey, sectionKeys } from '../model/sections'

export interface ImportMember {
  user_tag: string
  display_name: string
  team: string
  /** What they submitted for the week. */
  report: WeeklyReport | null
}

/** An item that can be imported. `key` tells it from those of all other members and sections. */
interface ImportOffer {
  key: string
  section: SectionKey
  item: WeeklyReportItem
}

/**
 * The colleagues in the managed teams, from reports that are listed newest week first. Somebody's report of the week says
 * where they belong, else their newest that names a team: so who has changed teams can still be gathered for older weeks.
 */
export function importMembers(
  reports: readonly WeeklyReport[],
  managedTeams: readonly string[],
  own: Pick<WeeklyReport, 'user_tag' | 'period'>,
): ImportMember[] {
  const managed = new Set(managedTeams.flatMap((team) => team.trim() || []))
  const deciding = new Map<string, WeeklyReport>()
  for (const report of reports) {
    const decides = report.period === own.period || (report.team?.trim() && !deciding.has(report.user_tag))
    if (decides && report.user_tag !== own.user_tag) deciding.set(report.user_tag, report)
  }
  return [...deciding.values()]
    .map((report) => ({
      user_tag: report.user_tag,
      display_name: authorName(report),
      team: report.team?.trim() ?? '',
      report: report.period === own.period ? report : null,
    }))
    .filter(({ team }) => managed.has(team))
}

export function offersOf({ user_tag, report }: ImportMember): ImportOffer[] {
  if (!report) return []
  return sectionKeys.flatMap((section) =>
    report.sections[section].filter(isFilled).map((item) => ({ key: JSON.stringify([user_tag, section, item.id]), section, item })),
  )
}

/** Copies of all offers but those left out, and the tags of those who contributed. */
export function importedItems(members: readonly ImportMember[], leftOut: ReadonlySet<string>): { items: ReportSections; tags: string[] } {
  const items: ReportSections = perSection(() => [])
  const tags = new Set<string>()
  for (const member of members) {
    const { user_tag, display_name, report } = member
    if (!report) continue
    const imported_from = { user_tag, display_name, period: report.period }
    for (const { section, item } of offersOf(member).filter(({ key }) => !leftOut.has(key))) {
      items[section].push({ ...item, id: newReportItemId(), source: 'imported', imported_from })
      tags.add(user_tag)
    }
  }
  return { items, tags: [...tags] }
}

/** Importing from somebody again replaces what was imported from them before. */
export function applyImportedItems(report: WeeklyReport, items: ReportSections, tags: readonly string[]): WeeklyReport {
  const stays = (item: WeeklyReportItem) => !tags.some((tag) => tag === importSource(item)?.user_tag)
  return withGathered({ ...report, sections: perSection((key) => [...report.sections[key].filter(stays), ...items[key]]) }, tags)
}

/** Whether an import took the place of lines that had been reworded here. */
export function hasReplacedLines(before: WeeklyReport, after: WeeklyReport): boolean {
  const left = new Set(allItems(after.sections).map(({ text }) => text.trim()))
  return allItems(before.sections).some(({ text }) => text.trim() && !left.has(text.trim()))
}

/** The report as it was before the import, with what has been written since. */
export function withoutImport(report: WeeklyReport, before: WeeklyReport, after: WeeklyReport): WeeklyReport {
  return { ...mergeFields(after, report, before), sections: mergeFields(after.sections, report.sections, before.sections) }
}
