import { withoutToken } from '~/foundation/server/without-token'
import { useAppStore } from '~/foundation/store/app-store'
import type { SendMessageRequest, SendMessageResult } from '~/platform/bridge/core'
import type { MessageRecord } from '~/platform/bridge/records'
import { type SendOutcome, sendOutcome } from './send-outcome'

/** So long after a lost answer the server's echo is still waited for. */
export const lateEchoMs = 120_000

interface Send {
  request: SendMessageRequest
  /** From the answer or from the echo, whichever came first. */
  id?: string
  isAnswered: boolean
}

/** Those of the last minutes, oldest first. People send the same "네" twice, and each echo belongs to one of them. */
const sends = new Set<Send>()

function isEchoOf(request: SendMessageRequest, message: MessageRecord): boolean {
  const { channel, to = [], body, attachments, reply_to_id, msg_type = 'standard' } = request
  return (
    message.sender?.id === useAppStore.getState().settings?.user_tag &&
    message.body.trim() === body.trim() &&
    message.msg_type === msg_type &&
    message.attachments[0]?.url === attachments?.[0]?.url &&
    (message.reply_to_id ?? undefined) === reply_to_id &&
    message.channel_slug === (channel ?? null) &&
    (channel !== undefined || to.every((tag) => message.target_users?.includes(tag) ?? true))
  )
}

/** One that is still on its way is more likely to have been heard than one that failed. */
function sendEchoedBy(message: MessageRecord): Send | undefined {
  if ([...sends].some(({ id }) => id === message.id)) return undefined
  const equal = [...sends].filter(({ id, request }) => !id && isEchoOf(request, message))
  return equal.find(({ isAnswered }) => !isAnswered) ?? equal.at(-1)
}

/**
 * Sends a message, without the token that signs the user in. One whose echo has come is sent, and waits for no answer. When
 * it rejects or stays unconfirmed and the echo comes after all, `onLateEcho` gets the message's id, to take back what was
 * shown of the failure. `post` is for messages that leave by another way.
 */
export async function deliverMessage(
  written: SendMessageRequest,
  onLateEcho?: (id: string) => void,
  post = (request: SendMessageRequest): Promise<SendMessageResult> => api.sendMessage(request),
): Promise<SendOutcome> {
  const request = { ...written, body: withoutToken(written.body) }
  const send: Send = { request, isAnswered: false }
  sends.add(send)
  let stopListening = () => {}
  const echo = new Promise<undefined>((resolve) => {
    stopListening = api.onMessage((message) => {
      if (sendEchoedBy(message) !== send) return
      send.id = message.id
      resolve(undefined)
      if (send.isAnswered) onLateEcho?.(message.id)
    })
  })
  const forget = () => {
    stopListening()
    sends.delete(send)
  }
  try {
    const outcome = sendOutcome(await Promise.race([post(request), echo]))
    if (outcome.kind === 'sent') send.id = outcome.id
    if (send.id) return { kind: 'sent', id: send.id }
    // The host's queue may send it at any time; the shell settles its row then.
    if (outcome.kind === 'queued') forget()
    return outcome
  } catch (failure) {
    if (send.id) return { kind: 'sent', id: send.id }
    throw failure
  } finally {
    send.isAnswered = true
    if (send.id) stopListening()
    setTimeout(forget, lateEchoMs)
  }
}
