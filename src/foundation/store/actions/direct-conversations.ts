import { createArrivalGuard } from '~/foundation/async/stale-guard'
import { dmPeerOf } from '~/foundation/conversations/conversation-keys'
import { currentMessages } from '~/foundation/conversations/current-page'
import { idleTime } from '~/foundation/on-demand/when-idle'
import { cachedPeerName } from '~/foundation/people/peer-names'
import type { MessageQuery } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import type { DirectConversation, DirectConversationActions, Slice } from '../state'
import { onUserChange, sameUserGuard } from '../user-change'

const pageSize = 500
/** With the newest one 5500 messages, which is years for most people. */
const mostOlderPages = 10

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

/** Where the newest page begins: what is older is known from earlier readings only. */
let newestSince = 0
let isOlderRead = false
onUserChange(() => {
  newestSince = 0
  isOlderRead = false
})

/** Whether it came as lately as the newest page: then it is in no older conversation. */
export const isRecent = ({ received_at }: MessageRecord): boolean => received_at >= newestSince

/** Of an empty page 0: there is nothing older. A short one may have lost what can't be read, or met a lower limit of the server. */
const startOf = (page: MessageRecord[]) => page.at(-1)?.received_at ?? 0

export const directConversationActions: Slice<DirectConversationActions> = (set, get) => {
  /** Adds those whom the newest page does not know, once for each user of the window. */
  async function listOlder(me: string): Promise<void> {
    if (isOlderRead || !newestSince) return
    isOlderRead = true
    const isSameUser = sameUserGuard()
    const older: MessageRecord[] = []
    let before = newestSince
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
    refreshDirectConversations: async () => {
      const me = get().settings?.user_tag
      if (!me) return
      const isNewest = beginList()
      try {
        const messages = await currentMessages(() => api.fetchMessages({ channel: null, limit: pageSize }))
        if (get().settings?.user_tag !== me || !isNewest()) return
        newestSince = startOf(messages)
        const { directConversations, missingLists } = get()
        set({
          directConversations: withOthers(buildDirectConversations(messages, me), directConversations),
          missingLists: { ...missingLists, direct: false },
        })
      } catch {
        // The list stays as it was until the next refresh.
        const { missingLists, directConversations, settings } = get()
        if (settings?.user_tag === me && !directConversations.length && missingLists.direct === undefined) {
          set({ missingLists: { ...missingLists, direct: true } })
        }
      }
    },

    recountOlderConversations: async () => {
      const me = get().settings?.user_tag
      if (!me) return
      const isSameUser = sameUserGuard()
      const older = get().directConversations.filter(({ unread, last_at }) => unread > 0 && last_at < newestSince)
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
