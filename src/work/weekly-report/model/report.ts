import { listOf, oneOf, optional, orElse, type Read, recordOf, textOf } from '~/platform/bridge/json-fields'
import { perSection, type SectionKey, sectionKeys } from './sections'

export const planStatuses = ['pending', 'done', 'cancelled'] as const

const readItem = recordOf({
  id: '',
  /** As typed. A blank text is a row that is not filled yet. */
  text: (value: unknown) => (typeof value === 'string' ? value : undefined),
  source: orElse(oneOf(['manual', 'imported', 'github']), 'manual'),
  status: optional(oneOf(planStatuses)),
  ref: optional(textOf),
  imported_from: optional(recordOf({ user_tag: textOf, display_name: '', period: '' })),
})

export type WeeklyReportItem = Read<typeof readItem>
export type PlanStatus = (typeof planStatuses)[number]

/** Anybody can write the shared store, so an id may be missing or taken; rows are told apart by it. */
function readItems(value: unknown): WeeklyReportItem[] {
  const items = listOf(readItem)(value)
  const taken = new Set([''])
  for (const item of items) {
    while (taken.has(item.id)) item.id += `_${taken.size}`
    taken.add(item.id)
  }
  return items
}

const readSections = recordOf(perSection(() => readItems))
const draftFields = { period: textOf, sections: readSections, updated_at: '' }

/** What the device keeps of an unfinished report. */
export const readReportDraft = recordOf({
  ...draftFields,
  /** What had been submitted of the week when the draft was begun. */
  based_on: optional(readSections),
})

export const readWeeklyReport = recordOf({
  ...draftFields,
  user_tag: textOf,
  display_name: '',
  team: optional(textOf),
  status: orElse(oneOf(['draft', 'submitted']), 'submitted'),
  /** The tags of those whose items were imported. */
  aggregated_from: optional(listOf(textOf)),
  submitted_at: optional(textOf),
  channel_slug: optional(textOf),
})

export type ReportDraft = Read<typeof readReportDraft>
export type WeeklyReport = Read<typeof readWeeklyReport>
export type ReportSections = WeeklyReport['sections']

export function newWeeklyReport(period: string, userTag: string, displayName: string): WeeklyReport {
  return {
    period,
    user_tag: userTag,
    display_name: displayName,
    sections: perSection(() => []),
    status: 'draft',
    updated_at: new Date().toISOString(),
  }
}

export function newReportItemId(): string {
  return `it_${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}_${Date.now().toString(36)}`
}

export const isFilled = ({ text }: { text: string }): boolean => text.trim() !== ''

export const allItems = (sections: ReportSections): WeeklyReportItem[] => sectionKeys.flatMap((key) => sections[key])

export const isReportEmpty = (report: ReportDraft): boolean => !allItems(report.sections).some(isFilled)

export const authorName = (report: WeeklyReport): string => report.display_name || report.user_tag

export const importSource = (item: WeeklyReportItem) => (item.source === 'imported' ? item.imported_from : undefined)

/** What the author has to say. Lines gathered from colleagues stand in the colleagues' own reports, and count there. */
export const ownItems = ({ sections }: ReportDraft, key: SectionKey): WeeklyReportItem[] =>
  sections[key].filter((item) => isFilled(item) && !importSource(item))

/** Adds to `aggregated_from` those who are not in it yet; it stays absent while there is nobody. */
export function withGathered(report: WeeklyReport, tags: readonly string[]): WeeklyReport {
  return tags.length > 0 ? { ...report, aggregated_from: [...new Set([...(report.aggregated_from ?? []), ...tags])] } : report
}

/** What was submitted elsewhere since a draft was begun, with the lines of the draft that it lacks. */
export function withTypedLines(copy: WeeklyReport, { sections, based_on }: ReportDraft): WeeklyReport {
  const known = new Set([...allItems(copy.sections), ...(based_on ? allItems(based_on) : [])].map(({ text }) => text.trim()))
  const typed = (key: SectionKey) => sections[key].filter((item) => isFilled(item) && !known.has(item.text.trim()))
  const merged = perSection((key) => [...copy.sections[key], ...typed(key).map((item) => ({ ...item, id: newReportItemId() }))])
  return withDraft(copy, { ...copy, sections: merged })
}

/** The report with a draft's sections. A draft does not store who was gathered, but its items tell. */
export function withDraft(report: WeeklyReport, { sections, updated_at }: ReportDraft): WeeklyReport {
  const gathered = allItems(sections).flatMap((item) => item.imported_from?.user_tag ?? [])
  return withGathered({ ...report, sections, updated_at }, gathered)
}
