import type { FeedRun, FeedRunStatus } from '~/platform/bridge/namespaces/integrations'
import { fieldsOf, textOf } from '../../../request-fields'
import { refuseArchived } from '../../../world/access'
import type { World } from '../../../world/world'
import { postMessage, withdrawMessage } from '../../../world/writing'
import type { Outside } from './outside'

export interface FeedSource {
  _id: string
  name: string
  channel_slug: string
  base_url: string
  feed_path: string
  repost_on_update: boolean
  apiKey: string
}

/** How far a channel has come with its feed. */
export interface FeedProgress {
  /** The newest change seen. */
  since: string
  /** By the entry's id: the message it became, and the change it then had. */
  posted: Map<string, { messageId: string; updatedAt: string }>
}

interface Entry {
  id: string
  updatedAt: string
  title: string | null
  body: string
  isWithdrawn: boolean
}

export type RunResult = Pick<FeedRun, 'status' | 'posted' | 'fetched' | 'recalled' | 'error'>

function readEntry(value: unknown): Entry[] {
  const { id, updated_at, title, body, url, deleted } = fieldsOf(value)
  const [entryId, updatedAt] = [textOf(id), textOf(updated_at)]
  if (!entryId || !updatedAt) return []
  const text = [textOf(body), textOf(url)].filter(Boolean).join('\n')
  return [{ id: entryId, updatedAt, title: textOf(title) ?? null, body: text, isWithdrawn: deleted === true }]
}

/** The entries that changed after `since`, oldest change first. */
export async function fetchEntries(outside: Outside, { base_url, feed_path, apiKey }: FeedSource, since = '') {
  const address = new URL(base_url + feed_path)
  if (since) address.searchParams.set('since', since)
  const headers = apiKey ? { Authorization: `Bearer ${apiKey}` } : undefined
  const { status, text } = await outside.call(address.href, { headers })
  const entries = status === 200 ? readEntries(text) : undefined
  return { status, entries: entries?.sort((one, other) => one.updatedAt.localeCompare(other.updatedAt)) }
}

function readEntries(text: string): Entry[] | undefined {
  try {
    const { entries } = fieldsOf(JSON.parse(text))
    return Array.isArray(entries) ? entries.flatMap(readEntry) : undefined
  } catch {
    return undefined
  }
}

export function feedErrorText(status: number): string {
  return status === 200 ? '응답에 entries 목록이 없습니다.' : `서버가 HTTP ${status} 로 답했습니다.`
}

/** Posts what is new, and again what has changed; takes back what the source has withdrawn. */
export async function runFeed(world: World, outside: Outside, source: FeedSource, progress: FeedProgress): Promise<RunResult> {
  const result = { posted: 0, fetched: 0, recalled: 0 }
  const ended = (status: FeedRunStatus, error: string | null = null): RunResult => ({ ...result, status, error })
  try {
    const channel = world.channels.get(source.channel_slug)
    if (!channel) return ended('error', '채널이 없습니다.')
    refuseArchived(channel)
    const { status, entries } = await fetchEntries(outside, source, progress.since)
    if (!entries) return ended('error', feedErrorText(status))
    result.fetched = entries.length
    for (const entry of entries) {
      const change = takeEntry(world, source, progress, entry)
      if (change) result[change] += 1
    }
    return ended(result.posted + result.recalled > 0 ? 'ok' : 'unchanged')
  } catch (failure) {
    return ended('error', failure instanceof Error ? failure.message : String(failure))
  }
}

function takeEntry(world: World, source: FeedSource, progress: FeedProgress, entry: Entry): 'posted' | 'recalled' | undefined {
  const known = progress.posted.get(entry.id)
  progress.since = entry.updatedAt
  if (entry.isWithdrawn) {
    const message = known && world.messages.get(known.messageId)
    progress.posted.delete(entry.id)
    if (!message || message.deletedAt) return undefined
    withdrawMessage(world, message)
    return 'recalled'
  }
  if (known && (known.updatedAt === entry.updatedAt || !source.repost_on_update)) return undefined
  const from = { type: 'service', id: source._id, display_name: source.name } as const
  const { id } = postMessage(world, { from, channel: source.channel_slug, title: entry.title, body: entry.body })
  progress.posted.set(entry.id, { messageId: id, updatedAt: entry.updatedAt })
  return 'posted'
}
