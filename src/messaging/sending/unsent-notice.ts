import { takeBackToast, toast } from '~/foundation/toast/toast'
import type { SendMessageRequest } from '~/platform/bridge/core'

type Content = Pick<SendMessageRequest, 'body' | 'attachments'>

/** What a notice shows of the message. */
export const noticeText = ({ body, attachments = [] }: Content) => body || attachments.map(({ name }) => name).join(', ')

/** For a message whose field has left the screen: the notice stays and can be copied. Answers the way to take it back. */
export function announceUnsent(title: string, content: Content): () => void {
  const id = toast(noticeText(content), 'error', { title, copyable: true })
  // The same words may have failed in another conversation, too.
  return () => takeBackToast(id)
}
