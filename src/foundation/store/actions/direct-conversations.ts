import { inBursts } from '~/foundation/async/pacing/bursts'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { createArrivalGuard } from '~/foundation/async/stale-guard'
import { dmPeerOf } from '~/foundation/conversations/conversation-keys'
import { currentMessages } from '~/foundation/conversations/current-page'
import { followMessageChanges, isReadBy, type MessageChange } from '~/foundation/conversations/message-changes'
import { idleTime } from '~/foundation/on-demand/when-idle'
import { cachedPeerName } from '~/foundation/people/peer-names'
import type { MessageQuery } from '~/platform/bridge/core'
import type { ReadSyncEvent } from '~/platform/bridge/events'
import type { MessageRecord } from '~/platform/bridge/records'
import type { DirectConversation, DirectConversationActions, Slice } from '../state'
import { onUserChange, sameUserGuard } from '../user-change'

const pageSize = 500
/** With the newest one 5500 messages, which is years for most people. */
const mostOlderPages = 10
/** Events that come closer together than this change the list together. */
const burstMs = 50
/** Between two readings that events ask for. */
const restMs = 500

/** The direct conversations behind a list of messages, latest first. */
export function buildDirectConversations(messages: MessageRecord[], me: string): DirectConversation[] {
  const rows = new Map<string, DirectConversation>()
  for (const message of messages) {
    const peer = message.reply_to_id ? null : dmPeerOf(message, me)
    if (!peer) continue
    const fromPeer = message.sender?.id !== me
    const name = fromPeer ? message.sender?.display_name : null
    const unread = fromPeer && !message.read ? 1 : 0
    const row = rows.get(peer)
    if (!row) {
      rows.set(peer, {
        peer_tag: peer,
        display_name: name || cachedPeerName(peer) || peer,
        last_message: message,
        last_at: message.received_at,
        unread,
        total: 1,
      })
      continue
    }
    if (message.received_at > row.last_at) {
      row.last_message = message
      row.last_at = message.received_at
    }
    if (name && row.display_name === peer) row.display_name = name
    row.unread += unread
    row.total += 1
  }
  return [...rows.values()].sort((a, b) => b.last_at - a.last_at)
}

/** The first list, and whoever only the second one knows: a page of messages says nothing about older conversations. */
function withOthers(rows: DirectConversation[], others: DirectConversation[]): DirectConversation[] {
  const listed = new Set(rows.map(({ peer_tag }) => peer_tag))
  return [...rows, ...others.filter(({ peer_tag }) => !listed.has(peer_tag))]
}

/** A page of older messages or of one conversation. A host with a cache of its own fills it first. */
async function readPage(query: Pick<MessageQuery, 'beforeMs' | 'dmPeer' | 'selfTag'>): Promise<MessageRecord[]> {
  const { beforeMs, dmPeer } = query
  await api.hydrateInbox({ peer: dmPeer, before: beforeMs ? new Date(beforeMs).toISOString() : undefined, limit: pageSize })
  return api.fetchMessages({ channel: null, ...query, limit: pageSize })
}

const beginList = createArrivalGuard()

/** The newest direct messages, latest first: the page that was read last, and what came since. */
let newest: MessageRecord[] = []
/** The last reading has failed, so that `newest` may lack something. */
let isBehind = false
let isOlderRead = false
onUserChange(() => {
  newest = []
  isBehind = false
  isOlderRead = false
})

export const findDirectMessage = (id: string): MessageRecord | undefined => newest.find((message) => message.id === id)

/** Of an empty page 0: there is nothing older. A short one may have lost what can't be read, or met a lower limit of the server. */
const startOf = (page: MessageRecord[]) => page.at(-1)?.received_at ?? 0

function afterReading(event: ReadSyncEvent): MessageChange {
  const isRead = isReadBy(event)
  return (message) => (!message.read && isRead(message) ? { ...message, read: true } : message)
}

/** A list in which nothing changes keeps its identity. */
function changeAny<Item>(list: Item[], change: (item: Item) => Item): Item[] {
  const changed = list.map(change)
  return changed.some((item, place) => item !== list[place]) ? changed : list
}

export const directConversationActions: Slice<DirectConversationActions> = (set, get) => {
  const listNow = (me: string) => withOthers(buildDirectConversations(newest, me), get().directConversations)
  const readAgain = oneAtATime(() => get().refreshDirectConversations(), restMs)
  const recount = oneAtATime(() => get().recountOlderConversations(), restMs)
  /** What is read while the newest page is on its way, which may lack it. */
  let readings: MessageChange[] | undefined

  const update = inBursts<void>(burstMs, () => {
    const { settings, missingLists } = get()
    if (isBehind) void readAgain()
    else if (settings?.user_tag && missingLists.direct === false) set({ directConversations: listNow(settings.user_tag) })
  })

  function receive(message: MessageRecord): void {
    if (message.channel_slug || message.reply_to_id || newest.some(({ id }) => id === message.id)) return
    newest = [message, ...newest]
    // Whoever is left behind keeps the row that has counted all of theirs.
    if (newest.length > 2 * pageSize) newest = newest.slice(0, pageSize)
    update.add()
  }

  function apply(change: MessageChange): void {
    const before = newest
    newest = changeAny(newest, change)
    if (newest !== before) {
      update.add()
      return
    }
    const { directConversations } = get()
    const rows = changeAny(directConversations, (row) => {
      const last_message = change(row.last_message)
      return last_message === row.last_message ? row : { ...row, last_message }
    })
    if (rows !== directConversations) set({ directConversations: rows })
  }

  /** Each older conversation takes a request, and most of what is read lies in a channel or came lately. */
  function mayBeOlder({ channel, notification_id, notification_ids }: ReadSyncEvent): boolean {
    if (channel) return false
    const others = new Set([...newest, ...get().messages.filter(({ channel_slug }) => channel_slug)].map(({ id }) => id))
    const ids = notification_ids?.length ? notification_ids : [notification_id ?? '']
    return !ids.every((id) => others.has(id))
  }

  function followReading(event: ReadSyncEvent): void {
    const change = afterReading(event)
    readings?.push(change)
    apply(change)
    if (mayBeOlder(event)) void recount()
  }

  /** Adds those whom the newest page does not know, once for each user of the window. */
  async function listOlder(me: string): Promise<void> {
    if (isOlderRead || !newest.length) return
    isOlderRead = true
    const isSameUser = sameUserGuard()
    const older: MessageRecord[] = []
    let before = startOf(newest)
    try {
      for (let pages = 0; before && pages < mostOlderPages; pages++) {
        await idleTime()
        const page = await readPage({ beforeMs: before })
        older.push(...page)
        before = startOf(page)
      }
    } catch {
      // The next synchronisation tries again.
      if (isSameUser()) isOlderRead = false
    }
    if (isSameUser()) {
      set(({ directConversations }) => ({ directConversations: withOthers(directConversations, buildDirectConversations(older, me)) }))
    }
  }

  return {
    followDirectConversations: () => {
      const subscriptions = [api.onMessage(receive), followMessageChanges(apply), api.onReadSync(followReading)]
      return () => {
        for (const unsubscribe of subscriptions) unsubscribe()
        update.cancel()
      }
    },

    noteDirectRead: (id) => followReading({ notification_id: id }),

    refreshDirectConversations: async () => {
      const me = get().settings?.user_tag
      if (!me) return
      const isNewest = beginList()
      const before = newest
      const readMeanwhile: MessageChange[] = []
      readings = readMeanwhile
      try {
        const page = await currentMessages(() => api.fetchMessages({ channel: null, limit: pageSize }))
        if (get().settings?.user_tag !== me || !isNewest()) return
        const known = new Set([...before, ...page].map(({ id }) => id))
        const listed = [...newest.filter(({ id }) => !known.has(id)), ...page]
        newest = readMeanwhile.reduce((messages, change) => messages.map(change), listed)
        isBehind = false
        set(({ missingLists }) => ({ directConversations: listNow(me), missingLists: { ...missingLists, direct: false } }))
      } catch {
        // The list stays as it was until the next refresh.
        const { missingLists, directConversations, settings } = get()
        if (settings?.user_tag !== me) return
        isBehind = true
        if (!directConversations.length && missingLists.direct === undefined) set({ missingLists: { ...missingLists, direct: true } })
      } finally {
        if (readings === readMeanwhile) readings = undefined
      }
    },

    recountOlderConversations: async () => {
      const me = get().settings?.user_tag
      if (!me) return
      const isSameUser = sameUserGuard()
      const older = get().directConversations.filter(({ unread, last_at }) => unread > 0 && last_at < startOf(newest))
      for (const { peer_tag } of older) {
        const messages = await readPage({ dmPeer: peer_tag, selfTag: me }).catch(() => [])
        const [counted] = buildDirectConversations(messages, me)
        if (!counted || !isSameUser()) continue
        set(({ directConversations }) => ({
          directConversations: directConversations.map((row) =>
            row.peer_tag === peer_tag && row.last_at <= counted.last_at ? counted : row,
          ),
        }))
      }
    },

    syncDmConversations: async () => {
      await api.syncDmConversations().catch(() => undefined)
      await get().refreshDirectConversations()
      const me = get().settings?.user_tag
      if (me) void listOlder(me)
    },
  }
}
