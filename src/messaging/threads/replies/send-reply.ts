import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { useAppStore } from '~/foundation/store/app-store'
import { sameUserGuard } from '~/foundation/store/user-change'
import { toast } from '~/foundation/toast/toast'
import { noteQueued, type WrittenMessage } from '~/messaging/sending/send'
import { createTemporaryMessage, settledRow } from '~/messaging/sending/temporary-message'
import { announceUnsent } from '~/messaging/sending/unsent-notice'
import type { SendMessageRequest } from '~/platform/bridge/core'
import { errorMessage } from '~/platform/bridge/errors'
import type { MessageRecord } from '~/platform/bridge/records'
import type { SharedSecret } from '~/vault/SecretAttachSheet'
import { threadRecipients } from '../thread-parent'

/** Where a reply was written. */
interface ReplyField {
  isShown(): boolean
  /** The reply has arrived after all. */
  onLateEcho?(): void
}

/** What tells of unsent replies, by thread: whoever sends from its field again has had the text back there. */
const notices = new Map<string, () => void>()

function dismissNotice(parentId: string): void {
  notices.get(parentId)?.()
  notices.delete(parentId)
}

/** Rejects when the reply was not sent, so that the composer can give the text back. Where nobody would see that, a notice says it. */
export async function sendThreadReply(parent: MessageRecord, written: WrittenMessage, field?: ReplyField): Promise<void> {
  const { body, attachments } = written
  const { settings } = useAppStore.getState()
  const row = createTemporaryMessage({ channel_slug: parent.channel_slug, reply_to_id: parent.id, body, attachments }, settings)
  const isSameUser = sameUserGuard()
  dismissNotice(parent.id)
  try {
    await deliver(parent.id, row, { ...addressOf(parent), body, attachments, reply_to_id: parent.id }, () => {
      dismissNotice(parent.id)
      field?.onLateEcho?.()
    })
  } catch (failure) {
    if (!isSameUser()) throw failure
    settle(parent.id, row.id, null)
    if (field && !field.isShown()) notices.set(parent.id, announceUnsent('답글을 보내지 못했습니다', written))
    throw failure
  }
}

function addressOf(parent: MessageRecord): Pick<SendMessageRequest, 'channel' | 'to'> {
  if (parent.channel_slug) return { channel: parent.channel_slug }
  const { threadReplies, settings } = useAppStore.getState()
  const to = threadRecipients(parent, threadReplies[parent.id] ?? [], settings?.user_tag)
  return to.length ? { to } : {}
}

/** Everybody can read a public channel's threads, so no password is shared there. Says so. */
export function refusePublicThread({ channel_slug }: MessageRecord): boolean {
  const channel = useAppStore.getState().channels.find(({ slug }) => slug === channel_slug)
  if (!channel || channel.visibility === 'private') return false
  toast('공개 채널 스레드에서는 비밀번호를 공유할 수 없습니다. 비공개 채널에서 사용하세요.', 'warn')
  return true
}

/** Posts the card of a password that was just shared. A failed one stays in the thread and says why. */
export async function sendThreadSecret(parent: MessageRecord, { secret, recipients }: SharedSecret): Promise<void> {
  if (refusePublicThread(parent)) return
  const card = { channel_slug: parent.channel_slug, reply_to_id: parent.id, msg_type: 'secret' }
  const row = createTemporaryMessage({ ...card, payload: { secret } }, useAppStore.getState().settings)
  const isSameUser = sameUserGuard()
  try {
    const channel = parent.channel_slug ?? undefined
    await deliver(parent.id, row, { channel, to: recipients, body: '', msg_type: 'secret', secret, reply_to_id: parent.id })
  } catch (failure) {
    if (!isSameUser()) return
    const error = errorMessage(failure)
    settle(parent.id, row.id, { ...row, pending: false, error })
    toast(`비밀번호 카드 전송 실패: ${error}`, 'error')
  }
}

/** Shows the reply at once and settles it by the server's answer or echo. */
async function deliver(parentId: string, row: MessageRecord, request: SendMessageRequest, onLateEcho?: () => void): Promise<void> {
  const isSameUser = sameUserGuard()
  useAppStore.getState().appendThreadReply(parentId, row)
  const settleAsSent = (id: string) => settle(parentId, row.id, { ...row, id, pending: false, error: null })
  const outcome = await deliverMessage(request, (id) => {
    settleAsSent(id)
    onLateEcho?.()
  })
  if (outcome.kind === 'sent') settleAsSent(outcome.id)
  else settle(parentId, row.id, settledRow(row, outcome))
  if (outcome.kind === 'queued' && isSameUser()) noteQueued(outcome.waiting)
}

/** Puts the settled reply in the temporary one's place, or takes that away. Where the server's echo was faster, nothing is left to do. */
function settle(parentId: string, temporaryId: string, settled: MessageRecord | null): void {
  const { threadReplies, setThreadReplies } = useAppStore.getState()
  const replies = threadReplies[parentId] ?? []
  if (!replies.some(({ id }) => id === temporaryId)) return
  const others = replies.filter(({ id }) => id === temporaryId || id !== settled?.id)
  setThreadReplies(
    parentId,
    others.flatMap((reply) => (reply.id === temporaryId ? (settled ?? []) : reply)),
  )
}
