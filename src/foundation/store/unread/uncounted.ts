import { mentionsTag } from '~/foundation/conversations/mentions'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { ChannelRecord, MessageRecord } from '~/platform/bridge/records'
import { findDirectMessage } from '../actions/direct-conversations'
import { useAppStore } from '../app-store'
import { entryOf } from '../entry-of'
import type { Counts } from '../state'
import { onUserChange } from '../user-change'

const store = useAppStore.getState

/**
 * What has come since the channels were last listed, as it is by now: the list's numbers lack it. Replies in threads and
 * direct messages have no part in those numbers, but an event about one does not always say what it is.
 */
const uncounted = new Map<string, MessageRecord>()

/** Up to when the last list has counted each channel's messages, by the server's own times. */
let countedUpTo = new Map<string, number>()
let listsUnderWay = 0

/** What was read of channels in this window of late. */
const readHere = new Map<string, MessageRecord>()
let tellReading = () => {}

onUserChange(() => {
  uncounted.clear()
  readHere.clear()
  countedUpTo = new Map()
})

/** Only these have a part in a channel's numbers. */
const isOfChannel = ({ channel_slug, reply_to_id }: MessageRecord) => Boolean(channel_slug) && !reply_to_id
const isCounted = ({ channel_slug, received_at }: MessageRecord) => received_at <= (countedUpTo.get(channel_slug ?? '') ?? 0)
const mentionsMe = (body: string) => mentionsTag(body, store().settings?.user_tag ?? '')

interface Listing {
  /** To be called when the list has come or failed. */
  end(): void
  noteListed(channels: ChannelRecord[]): void
}

/** To be called as a list is asked for. */
export function beginListing(): Listing {
  // The list takes account of these, though its last activity lies before them where the user now gets less of a channel.
  const known = new Set(uncounted.keys())
  listsUnderWay += 1
  return {
    end: () => {
      listsUnderWay -= 1
    },
    noteListed(channels) {
      countedUpTo = new Map(channels.map(({ slug, last_activity_at }) => [slug, Date.parse(last_activity_at ?? '') || 0]))
      for (const [id, message] of uncounted) {
        if (isCounted(message) || (known.has(id) && isOfChannel(message))) uncounted.delete(id)
      }
    },
  }
}

export type ChannelNumbers = Record<'unread' | 'total' | 'mention' | 'activity', Counts>

/** What a browser adds to the numbers of the last list, as a desktop host does from its cache. */
export function uncountedNumbers(): ChannelNumbers {
  const numbers: ChannelNumbers = { unread: {}, total: {}, mention: {}, activity: {} }
  const { unread, total, mention, activity } = numbers
  const add = (counts: Counts, slug: string) => {
    counts[slug] = (entryOf(counts, slug) ?? 0) + 1
  }
  for (const message of uncounted.values()) {
    const { channel_slug: slug, reply_to_id, received_at } = message
    if (!slug || reply_to_id) continue
    activity[slug] = Math.max(entryOf(activity, slug) ?? 0, received_at)
    if (message.deleted_at) continue
    add(total, slug)
    if (message.read) continue
    add(unread, slug)
    if (mentionsMe(message.body)) add(mention, slug)
  }
  return numbers
}

/** To be called as the server is told of a reading, which it may announce before it answers. */
export function beginReading(message: MessageRecord): void {
  if (isOfChannel(message)) readHere.set(message.id, message)
}

/** What the user has read here counts at once. Only its announcement tells that the server, or a host's cache, has it too. */
export function noteReadHere(read: MessageRecord): void {
  beginReading(read)
  followReading(read.id)
  if (!read.channel_slug) store().noteDirectRead(read.id)
}

function followReading(id: string): void {
  const message = uncounted.get(id)
  if (message) uncounted.set(id, { ...message, read: true })
  void store().refreshCounts()
  tellReading()
}

/**
 * Whether only a new list has the numbers of the channels that were read here since this was last asked: where a list has counted
 * unread messages, and where some were passed over, since the user's place in the channel moves past them.
 */
export function isOutdatedByReading(): boolean {
  const messages = [...readHere.values()]
  readHere.clear()
  const unread = [...uncounted.values()].filter((message) => isOfChannel(message) && !message.read)
  return messages.some(
    ({ channel_slug, received_at }) =>
      listsUnderWay ||
      entryOf(store().serverUnreadSeed, channel_slug ?? '') ||
      unread.some((other) => other.channel_slug === channel_slug && other.received_at < received_at),
  )
}

/**
 * Keeps the channels' numbers right by what the bridge announces. `onOutdated` is told when only a new list has them: when
 * something happened to a message that the last list has counted, or that the one on its way may have counted. `onReadHere` is
 * told of each message that the user reads in this window.
 */
export function followChannelNumbers(onOutdated: () => void, onReadHere: () => void): Unsubscribe {
  const known = (id: string) => uncounted.get(id) ?? store().messages.find((message) => message.id === id) ?? findDirectMessage(id)

  /** Not every event names the channel; null stands for the direct conversations. */
  function change(id: string, channel: string | null | undefined, changes: Partial<MessageRecord>): void {
    const message = known(id)
    if (channel === null || (message && !isOfChannel(message))) {
      uncounted.delete(id)
      return
    }
    if (message && uncounted.has(id)) uncounted.set(id, { ...message, ...changes })
    if (!uncounted.has(id) || listsUnderWay) onOutdated()
    void store().refreshCounts()
  }

  tellReading = onReadHere
  const subscriptions = [
    api.onMessage((message) => {
      const isReadDirect = !message.channel_slug && message.read
      if (!isReadDirect && !uncounted.has(message.id) && !isCounted(message)) uncounted.set(message.id, message)
      // A desktop host may count what the list has counted, too.
      void store().refreshCounts()
    }),
    api.onReadSync(({ notification_ids, notification_id, channel }) => {
      const ids = notification_ids?.length ? notification_ids : notification_id && [notification_id]
      if (ids) for (const id of ids) readHere.has(id) ? followReading(id) : change(id, channel, { read: true })
      else if (channel) onOutdated()
    }),
    api.onMessageDeleted?.(({ notification_id, channel_slug, deleted_at }) => change(notification_id, channel_slug, { deleted_at })),
    api.onMessageEdited?.(({ notification_id, body }) => {
      const message = known(notification_id)
      const hasMentions = () => Object.values(store().mentionByChannel).some((count) => count > 0)
      const isNowMention = mentionsMe(body)
      if (message ? mentionsMe(message.body) !== isNowMention : isNowMention || hasMentions()) change(notification_id, undefined, { body })
    }),
  ]
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe?.()
  }
}
