import { readLocalJson, readLocalList } from '~/foundation/storage/local-storage'
import { onUserChange, writeUserLocal } from '~/foundation/store/user-change'
import { fieldsOf, listOf, oneOf, orElse, recordOf, textOf } from '~/platform/bridge/json-fields'
import { type ChannelTarget, type TargetKind, type TargetLists, targetKinds } from './targets'

const cacheKey = 'parlora.target-picker.cache.v1'
const recentKey = 'parlora.mail.picker.recents'
const maxRecent = 6

const readTargetOf =
  (kind: TargetKind) =>
  (value: unknown): ChannelTarget | undefined => {
    const { slug, name, sub, year } = fieldsOf(value)
    if (typeof slug !== 'string') return undefined
    return {
      slug,
      name: textOf(name) ?? slug,
      kind,
      ...(typeof sub === 'string' && { sub }),
      ...(typeof year === 'number' && { year }),
    }
  }

/** The three lists of an answer or of the cache, without what is no target; nothing for what is no record. */
export const normalizeTargetCache = recordOf({
  projects: listOf(readTargetOf('project')),
  proposals: listOf(readTargetOf('proposal')),
  channels: listOf(readTargetOf('channel')),
})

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

const kindOf = orElse(oneOf(targetKinds.map(({ kind }) => kind)), 'channel')

/** The targets last chosen anywhere, the newest first. */
export function readRecentTargets(): ChannelTarget[] {
  return listOf((entry) => readTargetOf(kindOf(fieldsOf(entry).kind))(entry))(readLocalList(recentKey)).slice(0, maxRecent)
}

export function rememberRecentTarget({ slug, name, kind, sub, year }: ChannelTarget): void {
  const others = readRecentTargets().filter((other) => other.slug !== slug)
  writeUserLocal(recentKey, JSON.stringify([{ slug, name, kind, sub, year }, ...others].slice(0, maxRecent)))
}
