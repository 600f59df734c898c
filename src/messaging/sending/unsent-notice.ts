import { dismissToast, toast } from '~/foundation/toast/toast'
import type { WrittenMessage } from './send'

/** For a message whose field has left the screen: the notice stays and can be copied. Answers the way to take it back. */
export function announceUnsent(title: string, { body, attachments }: WrittenMessage): () => void {
  const id = toast(body || attachments.map(({ name }) => name).join(', '), 'error', { title, copyable: true })
  return () => dismissToast(id)
}
