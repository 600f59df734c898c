import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { dmKey, isInConversation } from '~/foundation/conversations/conversation-keys'
import { currentMessages } from '~/foundation/conversations/current-page'
import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { followMessageChanges } from '~/foundation/conversations/message-changes'
import type { SendOutcome } from '~/foundation/conversations/send-outcome'
import { useAppStore } from '~/foundation/store/app-store'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { noteReadHere } from '~/foundation/store/unread/uncounted'
import { sameUserGuard } from '~/foundation/store/user-change'
import { conversationOf, conversationQuery } from '~/messaging/conversation/conversation'
import { announceFailedSend, clearField, clearRows, noteFailedSend } from '~/messaging/sending/failed-sends'
import type { WrittenMessage } from '~/messaging/sending/send'
import { createTemporaryMessage, settledRow } from '~/messaging/sending/temporary-message'
import { errorMessage } from '~/platform/bridge/errors'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { MessageRecord } from '~/platform/bridge/records'

const hydrationLimit = 100

const byTime = (a: MessageRecord, b: MessageRecord) => a.received_at - b.received_at

/** Takes a message in: over the row it already has, over the row of mine that it echoes, or in its place by time. */
function mergeMessage(rows: MessageRecord[], message: MessageRecord): MessageRecord[] {
  const { id, client_key, pending, sender, body } = message
  const own = rows.findIndex((row) => row.id === id || (client_key && row.client_key === client_key))
  if (own >= 0) return rows.with(own, { ...rows[own], ...message }).sort(byTime)
  const echoed =
    pending || id.startsWith('tmp_') ? -1 : rows.findIndex((row) => row.pending && row.sender?.id === sender?.id && row.body === body)
  if (echoed >= 0) return rows.with(echoed, { ...rows[echoed], ...message, pending: false }).sort(byTime)
  return [...rows, message].sort(byTime)
}

/** What the server lists, and what it could not know yet: my unsent rows, and what arrived while the list was on its way. */
function withLaterRows(listed: MessageRecord[], before: MessageRecord[], now: MessageRecord[]): MessageRecord[] {
  const listedIds = new Set(listed.map(({ id }) => id))
  const heldIds = new Set(before.map(({ id }) => id))
  const later = now.filter((row) => !listedIds.has(row.id) && (row.pending || row.error || !heldIds.has(row.id)))
  return [...listed, ...later].sort(byTime)
}

/** The echo may have come before the answer; it has then taken the row over, or stands beside it. */
function settleRow(rows: MessageRecord[], row: MessageRecord, outcome: SendOutcome): MessageRecord[] {
  const id = outcome.kind === 'sent' ? outcome.id : row.id
  if (id !== row.id && rows.some((held) => held.id === id)) return rows.filter((held) => held.id !== row.id)
  return rows.map((held) => (held.id === row.id ? { ...settledRow(row, outcome), id } : held))
}

interface PanelMessages {
  /** Oldest message first. */
  rows: MessageRecord[]
  /** Nothing is known yet. */
  isLoading: boolean
}

/**
 * The conversation with one person as the side panel shows it. It stands on its own, since the app store
 * holds the messages of whatever the main area shows. `hydratedPeers` are those whose history the host has.
 */
export function createPanelMessages(peer: string, me: string, hydratedPeers: Set<string>) {
  const conversation = conversationOf(dmKey(peer))
  const { getState, setState, subscribe } = createSelectorStore<PanelMessages>(() => ({ rows: [], isLoading: true }))
  let isShown = false

  const change = (changed: (rows: MessageRecord[]) => MessageRecord[]) => setState(({ rows }) => ({ rows: changed(rows) }))
  const changeRow = (id: string, changed: (row: MessageRecord) => MessageRecord) =>
    change((rows) => rows.map((row) => (row.id === id ? changed(row) : row)))

  const isUnread = (row: MessageRecord) => row.sender?.id === peer && !row.read

  async function markRead(): Promise<void> {
    const unread = getState().rows.filter(isUnread)
    if (unread.length === 0) return
    change((rows) => rows.map((row) => (isUnread(row) ? { ...row, read: true } : row)))
    const tell = (row: MessageRecord) =>
      api.markRead({ id: row.id }).then(
        () => noteReadHere(row),
        () => undefined,
      )
    await Promise.all(unread.map(tell))
  }

  async function load(): Promise<void> {
    const before = getState().rows
    const page = await currentMessages(() => api.fetchMessages(conversationQuery(conversation, me)))
    const listed = page.filter((message) => isInConversation(conversation.key, message, me))
    setState(({ rows }) => ({ rows: withLaterRows(listed, before, rows), isLoading: false }))
  }

  /** A host with a cache first shows what that holds, then what the server adds to it. */
  async function open(): Promise<void> {
    // What the cache could not give, the server may.
    await load().catch(() => undefined)
    if (hydratedPeers.has(peer)) return
    hydratedPeers.add(peer)
    const { inserted, updated } = await api.hydrateInbox({ peer, limit: hydrationLimit })
    if (!isShown || inserted + updated === 0) return
    await load()
    await useAppStore.getState().refreshDirectConversations()
  }

  return {
    getState,
    subscribe,
    /** To be called once what the other person wrote has been seen. */
    markRead,
    /** Loads the messages and follows what happens to them until the returned function is called. */
    follow(): Unsubscribe {
      isShown = true
      // When that fails, the list keeps what it has.
      open()
        .catch(() => undefined)
        .finally(() => setState({ isLoading: false }))
      const subscriptions = [
        api.onMessage((message) => {
          if (!isInConversation(conversation.key, message, me)) return
          change((rows) => mergeMessage(rows, message))
        }),
        followMessageChanges((changed) => change((rows) => rows.map(changed))),
        catchUpAfterReconnect(load),
      ]
      return () => {
        isShown = false
        for (const unsubscribe of subscriptions) unsubscribe?.()
      }
    },
    /** A failure shows on the row, or in a notice when nobody can see that any more. It rejects, so that the composer keeps the text. */
    async send({ body, attachments }: WrittenMessage, onLateEcho?: () => void): Promise<void> {
      const { settings } = useAppStore.getState()
      const request = { to: [peer], body, attachments }
      clearRows(request)
      const row = createTemporaryMessage({ target_users: [peer], body, attachments }, settings)
      const isSameUser = sameUserGuard()
      change((rows) => mergeMessage(rows, row))
      try {
        const outcome = await deliverMessage(request, (id) => {
          change((rows) => settleRow(rows, row, { kind: 'sent', id }))
          clearField(row.id)
        })
        change((rows) => settleRow(rows, row, outcome))
      } catch (failure) {
        if (!isSameUser()) throw failure
        const error = errorMessage(failure, '전송 실패')
        changeRow(row.id, (held) => ({ ...held, pending: false, error }))
        noteFailedSend(row.id, request, {
          takeFromField: () => onLateEcho?.(),
          removeRow: () => change((rows) => rows.filter(({ id }) => id !== row.id)),
        })
        if (!isShown) announceFailedSend(row.id)
        throw failure
      }
    },
  }
}
