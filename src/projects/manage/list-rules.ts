import { entryOf } from '~/foundation/store/entry-of'
import type { ProjectListQuery } from '~/platform/bridge/namespaces/projects'
import type { ChannelRecord } from '~/platform/bridge/records'
import type { ProjectList, ProjectMembership, ProjectRecord } from '~/platform/bridge/tool-records/projects'

export const projectListLimit = 500

type ProjectScope = 'mine' | 'all'
export type ProjectSort = '-project_code' | 'project_code' | '-order_amount' | 'order_amount'

/** What the user has set above the list. */
export interface ListChoice {
  scope: ProjectScope
  search: string
  year: number | null
  contract: string | null
  progress: string | null
  sort: ProjectSort
  unreadOnly: boolean
}

export const noFilters = { search: '', year: null, contract: null, progress: null } satisfies Partial<ListChoice>

export function isFiltered({ search, year, contract, progress }: ListChoice): boolean {
  return search.trim() !== '' || year !== null || contract !== null || progress !== null
}

export function listQueryOf({ scope, search, year, contract, progress, sort, unreadOnly }: ListChoice): ProjectListQuery {
  return {
    ...(search.trim() && { search: search.trim() }),
    ...(year !== null && { year }),
    ...(contract !== null && { contract_status: contract }),
    ...(progress !== null && { progress_status: progress }),
    // What is unread may well be outside one's own projects.
    ...(scope === 'mine' && !unreadOnly && { mine: true }),
    sort,
    limit: projectListLimit,
  }
}

/** The list after one project's star has changed, with the count of one's own projects. */
export function withMembership(
  list: ProjectList,
  code: string,
  membership: Partial<ProjectMembership> & { is_mine: boolean },
): ProjectList {
  const changed = list.projects.find((project) => project.project_code === code)
  if (!changed) return list
  return {
    ...list,
    projects: list.projects.map((project) => (project === changed ? { ...project, ...membership } : project)),
    my_count: Math.max(0, list.my_count + Number(membership.is_mine) - Number(changed.is_mine ?? false)),
  }
}

/** The list with its next page. Somebody may have added a project meanwhile, which moves others onto that page once more. */
export function withPage(list: ProjectList, page: ProjectList): ProjectList {
  const known = new Set(list.projects.map(({ project_code }) => project_code))
  const added = page.projects.filter(({ project_code }) => !known.has(project_code))
  return { ...page, projects: [...list.projects, ...added], has_more: page.has_more && added.length > 0 }
}

export function lastSyncedOf(projects: readonly ProjectRecord[]): string | undefined {
  return projects
    .flatMap(({ last_synced_at }) => last_synced_at ?? [])
    .sort()
    .at(-1)
}

/** "최민준 · PM 한지우"; one name where both are the same person. */
export function peopleOf({ manager, pm }: Pick<ProjectRecord, 'manager' | 'pm'>): string {
  return [manager, pm && pm !== manager && `PM ${pm}`].filter(Boolean).join(' · ')
}

interface ProjectCounts {
  unreadOf(slug: string | undefined): number
  mentionsOf(slug: string | undefined): number
  /** The project channels that hold something unread. */
  unreadSlugs: string[]
}

type Counts = Record<string, number>

/** Muted channels count as read. */
export function projectCountsOf(channels: readonly ChannelRecord[], unread: Counts, mentions: Counts): ProjectCounts {
  const muted = new Set(channels.filter(({ subscription }) => subscription?.muted).map(({ slug }) => slug))
  const countIn = (counts: Counts) => (slug: string | undefined) => (!slug || muted.has(slug) ? 0 : (entryOf(counts, slug) ?? 0))
  const unreadOf = countIn(unread)
  return {
    unreadOf,
    mentionsOf: countIn(mentions),
    unreadSlugs: channels.filter(({ kind, slug }) => kind === 'project' && unreadOf(slug) > 0).map(({ slug }) => slug),
  }
}

/** The open project stays among them when it has been read. */
export function unreadProjects(projects: readonly ProjectRecord[], counts: ProjectCounts, openCode: string | undefined): ProjectRecord[] {
  return projects.filter(({ project_code, channel_slug }) => project_code === openCode || counts.unreadOf(channel_slug) > 0)
}
