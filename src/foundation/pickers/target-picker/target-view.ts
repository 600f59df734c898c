import { type ChannelTarget, type TargetKind, type TargetLists, targetKinds } from './targets'

/** What the picker has open. */
export interface TargetView {
  /** None until the first lists are there. */
  lists: TargetLists | undefined
  tab: TargetKind
  /** Narrows the projects. */
  year: number | undefined
}

export function projectYears(projects: readonly ChannelTarget[]): number[] {
  return [...new Set(projects.flatMap((project) => project.year ?? []))].sort((a, b) => b - a)
}

/** The first lists decide which tab and year are open; later ones change neither. */
export function withLists(view: TargetView, lists: TargetLists, thisYear = new Date().getFullYear()): TargetView {
  if (view.lists) return { ...view, lists }
  const years = projectYears(lists.projects)
  return {
    lists,
    tab: lists.projects.length > 0 ? view.tab : lists.proposals.length > 0 ? 'proposal' : 'channel',
    year: years.includes(thisYear) ? thisYear : years[0],
  }
}

/** All that the picker knows, whichever tab is open. */
export const allTargets = ({ projects, proposals, channels }: TargetLists): ChannelTarget[] => [...projects, ...proposals, ...channels]

interface TargetGroup {
  kind: TargetKind
  label: string
  targets: ChannelTarget[]
}

/** The open tab's targets, or with a search text what all of the kinds have of it. Groups without a target are left out. */
export function listedGroups({ lists, tab, year }: TargetView, query: string, excludeSlugs: readonly string[]): TargetGroup[] {
  if (!lists) return []
  const sought = query.trim().toLowerCase()
  const isListed = ({ kind, name, slug, sub = '', ...target }: ChannelTarget) => {
    if (excludeSlugs.includes(slug)) return false
    if (sought) return [name, slug, sub].some((text) => text.toLowerCase().includes(sought))
    return kind === tab && (kind !== 'project' || year === undefined || target.year === year)
  }
  return targetKinds
    .map(({ kind, label, list }) => ({ kind, label, targets: lists[list].filter(isListed) }))
    .filter((group) => group.targets.length > 0)
}
