/*
 * Copies, pins and deletes a thread reply and tells the user how it went. Pinning and deleting
 * catch what their actions throw, so awaiting them does not reveal a failure.
 */
import { toast } from '~/foundation/toast/toast'
import { deleteMessage, deletionFailures } from '~/messaging/actions/change-message'
import { changePin, isPinLimit } from '~/messaging/actions/pin-message'
import { copyMessage } from '~/messaging/message/copy-message'
import { errorMessage } from '~/platform/bridge/errors'
import type { MessageRecord } from '~/platform/bridge/records'

const reasonOf = (failure: unknown) => errorMessage(failure, '오류')

export const copyReply = (reply: MessageRecord) => copyMessage(reply, { done: '복사되었습니다.', failed: '복사에 실패했습니다.' })

export async function toggleReplyPin(reply: MessageRecord, isPinned: boolean, selfTag: string | null): Promise<void> {
  try {
    await changePin(reply, isPinned, selfTag)
  } catch (failure) {
    const reason = reasonOf(failure)
    // The limit is recognised by the text of the failure, so the raw reason is shown only for
    // other causes.
    toast(isPinLimit(reason) ? '채널당 최대 5개까지 고정 가능합니다.' : `고정 실패: ${reason}`, 'warn')
  }
}

export async function deleteReply(reply: MessageRecord): Promise<void> {
  try {
    await deleteMessage(reply)
  } catch (failure) {
    // Files what the toast returns under the reply's id.
    deletionFailures.add(reply.id, toast(`답글 삭제 실패: ${reasonOf(failure)}`, 'error'))
  }
}
