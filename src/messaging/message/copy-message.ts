/*
 * Copies a message's title and text to the clipboard and tells the outcome in a toast.
 */
import { copyText } from '~/foundation/actions/clipboard'
import { toast } from '~/foundation/toast/toast'
import { wholeText } from '~/messaging/message-body/whole-text'
import type { MessageRecord } from '~/platform/bridge/records'

const texts = { done: '메시지가 클립보드에 복사되었습니다.', failed: '메시지 복사에 실패했습니다.' }

export async function copyMessage(message: MessageRecord, { done, failed } = texts): Promise<void> {
  // Empty parts are dropped before joining, so a message without a title gets no leading line
  // break.
  const text = [message.title, wholeText(message)].filter(Boolean).join('\n')
  if (!text) toast('복사할 텍스트가 없습니다.', 'warn')
  else if (await copyText(text)) toast(done, 'success')
  else toast(failed, 'error')
}
