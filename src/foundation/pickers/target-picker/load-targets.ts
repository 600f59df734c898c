/*
 * Gathers projects, proposals and channels into three lists sorted by name. It first asks for
 * ready lists, and if those are missing or empty it puts them together from projects by year,
 * proposals and the store's channels. Each request goes through a wrapper that turns failure into
 * undefined, so one broken source doesn't spoil the others.
 */
import { loadChannels } from '~/foundation/store/load-channels'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { ChannelRecord } from '~/platform/bridge/records'
import { normalizeTargetCache } from './target-memory'
import { type ChannelTarget, compareTargetNames, type TargetLists } from './targets'

const maxPerRequest = 1000

/** Channels of projects are named after the day on which the project began: "project-250312" is of 2025. */
export function yearFromProjectSlug(slug: string): number | undefined {
  // The end isn't anchored, so 'project-250312-busan' gives 2025 too, while 'project-25' has too
  // few digits and gives undefined.
  const year = /^project-(\d\d)\d{4}/.exec(slug)?.[1]
  return year === undefined ? undefined : 2000 + Number(year)
}

/** The lists from whichever sources answer; nothing when none of them did. */
export async function loadTargets(): Promise<TargetLists | undefined> {
  // Set by a request that resolves, even with an empty list, so that "there are none" differs from
  // "nothing could be reached".
  let hasAnswer = false
  const ask = async <Answer>(request: () => Promise<Answer>): Promise<Answer | undefined> => {
    try {
      const answer = await request()
      hasAnswer = true
      return answer
    } catch {
      return undefined
    }
  }

  const picked = normalizeTargetCache(await ask(() => api.projects.pickTargets()))
  if (picked && Object.values(picked).some((list) => list.length > 0)) return sorted(picked)

  const askProjects = async () => {
    const years = (await ask(() => api.projects.years()))?.years
    const lists = await Promise.all(
      (Array.isArray(years) ? years : []).map(async (year) => {
        // A year that fails adds no projects, and the other years still count.
        const answer = await ask(() => api.projects.list({ year, limit: maxPerRequest }))
        return readTargets(answer?.projects, 'project', year)
      }),
    )
    return lists.flat()
  }
  // `ask` swallows rejections, so a failing source can't make `Promise.all` drop the rest.
  const [projects, proposals, channels = []] = await Promise.all([
    askProjects(),
    ask(() => api.proposals.list({ limit: maxPerRequest })).then((answer) => readTargets(answer?.proposals, 'proposal')),
    ask(loadChannels),
  ])
  if (!hasAnswer) return undefined

  // A channel without a kind counts as 'channel'. For projects and proposals these are only a
  // substitute, used when their own source gave nothing.
  const ofKind = (kind: ChannelTarget['kind']) =>
    channels.filter((channel) => channel?.slug && !channel.archived && (channel.kind || 'channel') === kind).map(fromChannel(kind))
  return sorted({
    projects: projects.length > 0 ? projects : ofKind('project'),
    proposals: proposals.length > 0 ? proposals : ofKind('proposal'),
    channels: ofKind('channel'),
  })
}

function sorted({ projects, proposals, channels }: TargetLists): TargetLists {
  const byName = (list: ChannelTarget[]) => list.toSorted(compareTargetNames)
  return { projects: byName(projects), proposals: byName(proposals), channels: byName(channels) }
}

/** The channels that projects or proposals stand for. */
function readTargets(records: unknown, kind: 'project' | 'proposal', year?: number): ChannelTarget[] {
  if (!Array.isArray(records)) return []
  return records.flatMap((record: unknown) => {
    const fields = fieldsOf(record)
    const text = (key: string) => textOf(fields[key]) ?? ''
    const slug = text('channel_slug')
    // Without a channel there is nothing to register with.
    if (!slug) return []
    const target = { slug, name: text('name') || text(`${kind}_code`) || slug, kind, sub: text('client') }
    // The record's own year goes before the one that was asked for.
    return kind === 'project' ? { ...target, year: typeof fields.year === 'number' ? fields.year : year } : target
  })
}

const fromChannel =
  (kind: ChannelTarget['kind']) =>
  ({ slug, name, description }: ChannelRecord): ChannelTarget => ({
    slug,
    name: name || slug,
    kind,
    sub: description || '',
    ...(kind === 'project' && { year: yearFromProjectSlug(slug) }),
  })
