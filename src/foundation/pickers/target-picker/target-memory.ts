import { readLocalJson, readLocalList } from '~/foundation/storage/local-storage'
import { onUserChange, writeUserLocal } from '~/foundation/store/user-change'
import type { ChannelTarget, TargetKind, TargetLists } from './targets'

const cacheKey = 'parlora.target-picker.cache.v1'
const recentKey = 'parlora.mail.picker.recents'
const maxRecent = 6

type Fields = Record<string, unknown>

const isObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null

function readTarget(value: unknown, kind: TargetKind): ChannelTarget[] {
  if (!isObject(value) || typeof value.slug !== 'string') return []
  const { slug, name, sub, year } = value
  return [
    {
      slug,
      name: typeof name === 'string' && name ? name : slug,
      kind,
      ...(typeof sub === 'string' && { sub }),
      ...(typeof year === 'number' && { year }),
    },
  ]
}

/** The three lists of an answer or of the cache, without what is no target; nothing for what is no object. */
export function normalizeTargetCache(value: unknown): TargetLists | undefined {
  if (!isObject(value)) return undefined
  const read = (list: unknown, kind: TargetKind) => (Array.isArray(list) ? list.flatMap((entry) => readTarget(entry, kind)) : [])
  return {
    projects: read(value.projects, 'project'),
    proposals: read(value.proposals, 'proposal'),
    channels: read(value.channels, 'channel'),
  }
}

export function readTargetCache(): TargetLists | undefined {
  return normalizeTargetCache(readLocalJson(cacheKey))
}

function writeTargetCache(lists: TargetLists): void {
  writeUserLocal(cacheKey, JSON.stringify(lists))
}

let lastLoaded: TargetLists | undefined
// The names are those of channels and projects that the next user may not know.
onUserChange(() => {
  lastLoaded = undefined
})

/** What the picker shows until it has loaded anew. */
export function knownTargets(): TargetLists | undefined {
  return lastLoaded ?? readTargetCache()
}

export function rememberTargets(lists: TargetLists): void {
  lastLoaded = lists
  writeTargetCache(lists)
}

const isKind = (value: unknown): value is TargetKind => value === 'project' || value === 'proposal' || value === 'channel'

/** The targets last chosen anywhere, the newest first. */
export function readRecentTargets(): ChannelTarget[] {
  return readLocalList(recentKey)
    .flatMap((entry) => readTarget(entry, isObject(entry) && isKind(entry.kind) ? entry.kind : 'channel'))
    .slice(0, maxRecent)
}

export function rememberRecentTarget({ slug, name, kind, sub, year }: ChannelTarget): void {
  const others = readRecentTargets().filter((other) => other.slug !== slug)
  writeUserLocal(recentKey, JSON.stringify([{ slug, name, kind, sub, year }, ...others].slice(0, maxRecent)))
}
