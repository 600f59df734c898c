/*
 * Opens a dialog with an answer as editable text and posts it to a channel on request. While the
 * post is under way the buttons are held back; success shows a toast and closes the dialog, and
 * failure leaves it open with the text.
 */
import { Send } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { toast } from '~/foundation/toast/toast'

interface PostAnswerDialogProps {
  /** Of the channel. */
  slug: string
  /**
   * Only the starting text: a later change of this prop doesn't replace what is being edited.
   */
  initialText: string
  onClose(): void
}

/** Lets an answer be read once more before the channel gets it. */
export function PostAnswerDialog({ slug, initialText, onClose }: PostAnswerDialogProps) {
  const [text, setText] = useState(initialText)
  const posting = useAction(
    async () => {
      const outcome = await deliverMessage({ channel: slug, body: text })
      // An unconfirmed delivery is thrown as an error, so it is reported like a failure and skips
      // the success toast and the closing below.
      if (outcome.kind === 'unconfirmed') throw new Error(unconfirmedSendText)
      toast(`#${slug} 에 게시했습니다`, 'success')
      onClose()
    },
    { errorText: '게시 실패: ' },
  )
  return (
    <Modal
      open
      busy={posting.isBusy}
      onClose={onClose}
      icon={<Send size={18} />}
      title={`${slug} 에 게시`}
      footer={
        <>
          <Button disabled={posting.isBusy} onClick={onClose}>
            취소
          </Button>
          <Button variant="primary" busy={posting.isBusy} disabled={!text.trim()} onClick={() => void posting.run()}>
            게시
          </Button>
        </>
      }
    >
      <TextArea aria-label="게시할 내용" rows={6} value={text} onChange={(event) => setText(event.target.value)} />
    </Modal>
  )
}
