import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { afterDeletion, afterEdit, afterReplyChange, replyChangeOf } from '~/foundation/conversations/message-changes'
import { createSelectorStore } from '~/foundation/store/selector-store'
import { toast } from '~/foundation/toast/toast'
import { failureReason } from '~/messaging/actions/failure-reason'
import { pinFailures } from '~/messaging/actions/pin-message'
import { isGone } from '~/platform/bridge/errors'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { MessageRecord } from '~/platform/bridge/records'

interface PinnedList {
  /** In the server's order; null until its first answer. */
  messages: MessageRecord[] | null
  /** Why the last request failed. */
  error: string | null
}

/** A server that knows of no pinned messages here has none to show. */
const saysNone = (failure: unknown) => isGone(failure) || /404|not_found/i.test(failureReason(failure))

/** The pinned messages of one conversation, kept as the server has them. */
export function createPinnedMessages(conversation: string) {
  const { getState, setState, subscribe } = createSelectorStore<PinnedList>(() => ({ messages: null, error: null }))
  let isLoading = false

  async function ask(): Promise<PinnedList> {
    try {
      const { messages } = await api.fetchPinnedMessages(conversation)
      return { messages, error: null }
    } catch (failure) {
      const messages = getState().messages ?? []
      return { messages, error: !messages.length && saysNone(failure) ? null : failureReason(failure) }
    }
  }

  const load = oneAtATime(async () => {
    isLoading = true
    setState(await ask())
    isLoading = false
  })

  /** Null takes the message off the list. */
  function change(id: string, changed: (message: MessageRecord) => MessageRecord | null): void {
    // The answer under way may lack this change.
    if (isLoading) void load()
    const { messages } = getState()
    if (!messages?.some((message) => message.id === id)) return
    setState({ messages: messages.flatMap((message) => (message.id === id ? (changed(message) ?? []) : message)) })
  }

  const isHere = ({ channel_slug }: { channel_slug?: string | null }) => channel_slug === conversation

  return {
    getState,
    subscribe,
    /** Loads the list and follows its changes until the returned function is called. */
    follow(): Unsubscribe {
      void load()
      const subscriptions = [
        api.onMessagePinned?.((event) => {
          if (isHere(event)) void load()
        }),
        api.onMessageUnpinned?.((event) => {
          if (isHere(event)) change(event.notification_id, () => null)
        }),
        api.onMessageUpdate?.((event) => {
          if (isHere(event)) change(event.notification_id, (message) => afterReplyChange(message, replyChangeOf(event)))
        }),
        api.onMessageDeleted?.((event) => change(event.notification_id, (message) => afterDeletion(message, event.deleted_at))),
        api.onMessageEdited?.((event) => change(event.notification_id, (message) => afterEdit(message, event.body, event.edited_at))),
        catchUpAfterReconnect(async () => {
          await load()
          const { error } = getState()
          if (error) throw new Error(error)
        }),
      ]
      return () => {
        for (const unsubscribe of subscriptions) unsubscribe?.()
      }
    },
    /** Gone at once; comes back when the server refuses. */
    async unpin({ id }: MessageRecord): Promise<void> {
      change(id, () => null)
      try {
        await api.unpinMessage(id)
        pinFailures.takeBack(id)
      } catch (failure) {
        pinFailures.add(id, toast(`고정 해제 실패: ${failureReason(failure)}`, 'error'))
        await load()
      }
    },
  }
}
