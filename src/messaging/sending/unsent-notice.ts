import { takeBackToast, toast } from '~/foundation/toast/toast'
import type { SendMessageRequest } from '~/platform/bridge/core'

/** For a message whose field has left the screen: the notice stays and can be copied. Answers the way to take it back. */
export function announceUnsent(title: string, { body, attachments }: Pick<SendMessageRequest, 'body' | 'attachments'>): () => void {
  const id = toast(body || (attachments ?? []).map(({ name }) => name).join(', '), 'error', { title, copyable: true })
  // The same words may have failed in another conversation, too.
  return () => takeBackToast(id)
}
