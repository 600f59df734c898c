import { candidateParsersOf, isCandidateEligible, scheduleCandidateDetection } from '~/calendar/candidates/candidate-detection'
import { conversationKeyOf } from '~/foundation/conversations/conversation-keys'
import { deliverMessage } from '~/foundation/conversations/deliver-message'
import type { SendOutcome } from '~/foundation/conversations/send-outcome'
import { isOpen } from '~/foundation/conversations/shown-conversation'
import { useAppStore } from '~/foundation/store/app-store'
import { sameUserGuard } from '~/foundation/store/user-change'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { toast } from '~/foundation/toast/toast'
import type { Conversation } from '~/messaging/conversation/conversation'
import { createTemporaryMessage, settledRow } from '~/messaging/sending/temporary-message'
import type { SendMessageRequest } from '~/platform/bridge/core'
import { UserChangedError } from '~/platform/bridge/errors'
import type { AttachmentRecord, MessageRecord } from '~/platform/bridge/records'
import type { SharedSecret } from '~/vault/SecretAttachSheet'
import { announceFailedSend, clearField, clearRows, noteFailedSend } from './failed-sends'
import { sendErrorText } from './send-error-text'

export interface WrittenMessage {
  body: string
  attachments: AttachmentRecord[]
}

/** Rejects when the message was not sent, so that the composer can give the text back. */
export async function sendChatMessage(
  conversation: Conversation,
  { body, attachments }: WrittenMessage,
  onLateEcho?: () => void,
): Promise<void> {
  const row = createTemporaryMessage({ ...addressOf(conversation), body, attachments }, useAppStore.getState().settings)
  if (onLateEcho) clearRows(requestOf(row))
  const outcome = await deliver(row, requestOf(row), onLateEcho)
  if (outcome.kind === 'queued') noteQueued(outcome.waiting)
  if (outcome.kind === 'sent') lookForAppointment(outcome.id, row)
  await useAppStore.getState().refreshCounts()
}

/** By the card's row, which can be sent again. */
const cardFailures = createFailureNotices()

/** Posts the card of a password that was just shared. Nothing rejects: the sheet has already closed. */
export async function sendSecretCard(conversation: Conversation, { secret, recipients }: SharedSecret): Promise<void> {
  const card = { msg_type: 'secret', payload: { secret }, target_users: recipients }
  const row = createTemporaryMessage({ ...addressOf(conversation), ...card }, useAppStore.getState().settings)
  const isSameUser = sameUserGuard()
  try {
    const outcome = await deliver(row, requestOf(row))
    if (outcome.kind === 'sent') await useAppStore.getState().refreshCounts()
  } catch (failure) {
    if (isSameUser()) cardFailures.add(row.id, toast(`비밀번호 카드 전송 실패: ${sendErrorText(failure)}`, 'error'))
  }
}

/** Sends a failed row again. A new failure shows on the row, or in a notice once that has left the screen. */
export async function retrySend(row: MessageRecord): Promise<void> {
  try {
    const outcome = await deliver({ ...row, pending: true, error: null }, requestOf(row))
    if (outcome.kind !== 'unconfirmed') cardFailures.takeBack(row.id)
    if (outcome.kind === 'queued') noteQueued(outcome.waiting)
    if (outcome.kind === 'sent') await useAppStore.getState().refreshCounts()
  } catch {
    // The row says why.
  }
}

const addressOf = ({ slug, peer }: Conversation): Partial<MessageRecord> =>
  slug === null ? { channel_slug: null, target_users: peer ? [peer] : [] } : { channel_slug: slug }

function requestOf(row: MessageRecord): SendMessageRequest {
  const address = row.channel_slug ? { channel: row.channel_slug } : { to: row.target_users }
  if (row.msg_type !== 'secret') return { ...address, body: row.body, attachments: row.attachments }
  return { ...address, to: row.target_users, body: row.body, msg_type: row.msg_type, secret: row.payload?.secret }
}

/** Whether the row stands in the conversation that is open. The side panel, which may show the same person, has rows of its own. */
function isShown(row: MessageRecord): boolean {
  const { currentChannel, settings } = useAppStore.getState()
  return currentChannel === conversationKeyOf(row, settings?.user_tag) && isOpen(row)
}

/**
 * Shows the row at once and settles it by the server's answer or echo, whatever conversation is open by then. A field that
 * gets its text back gives `takeFromField`, for the case that the message goes out after all. Rejects for whoever has signed out.
 */
async function deliver(row: MessageRecord, request: SendMessageRequest, takeFromField?: () => void): Promise<SendOutcome> {
  const { upsertMessage, swapMessageId, removeMessage } = useAppStore.getState()
  const isSameUser = sameUserGuard()
  upsertMessage(row)
  try {
    const outcome = await deliverMessage(request, (id) => swapMessageId(row.id, id))
    if (!isSameUser()) throw new UserChangedError()
    if (outcome.kind === 'sent') swapMessageId(row.id, outcome.id)
    else upsertMessage(settledRow(row, outcome))
    // The host sends it from now on, though its row stays.
    if (outcome.kind === 'queued') clearField(row.id)
    return outcome
  } catch (failure) {
    if (!isSameUser()) throw failure
    upsertMessage({ ...row, pending: false, error: sendErrorText(failure) })
    if (takeFromField) noteFailedSend(row.id, request, { takeFromField, removeRow: () => removeMessage(row.id) })
    if (!isShown(row)) announceFailedSend(row.id)
    throw failure
  }
}

export function noteQueued(waiting: number): void {
  toast(`서버에 연결되지 않아 메시지를 큐에 보관했습니다 (대기 ${waiting}건). 연결 회복 시 자동 전송됩니다.`, 'warn')
}

function lookForAppointment(messageId: string, { channel_slug, body, attachments }: MessageRecord): void {
  const { quick, ai } = candidateParsersOf(useAppStore.getState().settings)
  if (!isCandidateEligible({ isDm: channel_slug === null, text: body, attachments, quick, ai })) return
  scheduleCandidateDetection({ messageId, text: body, quick, ai })
}
