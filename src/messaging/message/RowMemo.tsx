/*
 * Shows the line with the memo, if there is one, and holds the dialog for writing it, also for a
 * message that has none yet. Whether the dialog is open is the caller's state, changed through
 * onDialogChange.
 */
import { useCopied } from '~/foundation/actions/use-copied'
import { loadAtFirstUse, onDemand } from '~/foundation/on-demand/on-demand'
import { toast } from '~/foundation/toast/toast'
import { isTemporary } from '~/messaging/actions/available-actions'
import { MessageMemoLine } from '~/messaging/memos/MessageMemoLine'
import type { MessageRecord } from '~/platform/bridge/records'

const MessageMemoDialog = onDemand(async () => (await import('~/messaging/memos/MessageMemoDialog')).MessageMemoDialog, 'dialog')
loadAtFirstUse(MessageMemoDialog)

/** How long the tick of a copied memo stays. */
const copiedMs = 1400

interface RowMemoProps {
  message: MessageRecord
  memo: string | undefined
  dialogOpen: boolean
  onDialogChange(open: boolean): void
}

/** The reader's private memo on a message, and the dialog that changes it. */
export function RowMemo({ message, memo, dialogOpen, onDialogChange }: RowMemoProps) {
  const { copied, copy } = useCopied(copiedMs)
  // Memos are looked up by message id, so a message that is pending or has a temporary id takes
  // none. The dialog then stays shut even when dialogOpen is true.
  const canMemo = !message.pending && !isTemporary(message)
  const copyMemo = async () => {
    // Only a failure needs a toast; success shows as the tick on the line.
    if (!(await copy(memo ?? ''))) toast('메모 복사에 실패했습니다.', 'error')
  }
  return (
    <>
      {memo && <MessageMemoLine memo={memo} canMemo={canMemo} copied={copied} onCopy={copyMemo} onEdit={() => onDialogChange(true)} />}
      <MessageMemoDialog
        open={dialogOpen && canMemo}
        onClose={() => onDialogChange(false)}
        messageId={message.id}
        preview={message.body || message.title}
      />
    </>
  )
}
