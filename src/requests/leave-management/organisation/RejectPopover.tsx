import { useState } from 'react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { Popover } from '~/foundation/kit/popups/Popover'

const question = '이 신청을 반려할까요?'

interface RejectPopoverProps {
  draftKey: string
  /** A decision on the request is under way. */
  isBusy: boolean
  /** Answers whether it succeeded. */
  onReject(note: string): Promise<boolean>
}

/** The button that rejects, with its question. The note outlasts closing and a failure. */
export function RejectPopover({ draftKey, isBusy, onReject }: RejectPopoverProps) {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  const [note, setNote, endNote] = useDraft(draftKey, '')
  const close = () => setAnchor(null)
  const confirm = async () => {
    if (!(await onReject(note.trim()))) return
    close()
    endNote()
  }
  return (
    <>
      <Button
        size="small"
        variant={anchor ? 'plain-danger' : 'plain'}
        aria-expanded={anchor !== null}
        disabled={isBusy}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        반려
      </Button>
      {anchor && (
        <Popover anchor={anchor} placement="bottom-end" label={question} className="w-75" onClose={close}>
          <div className="space-y-2 p-3">
            <p className="font-semibold text-ink">{question}</p>
            <TextArea
              autoFocus
              rows={3}
              aria-label="반려 사유 (선택)"
              placeholder="반려 사유 (선택)"
              value={note}
              onChange={(event) => setNote(event.target.value)}
              onKeyDown={(event) => isCommandEnter(event) && confirm()}
            />
            {/* At the left: beneath the right end are other rows' buttons, which a second click would press. */}
            <div className="flex gap-2">
              <Button onClick={close}>취소</Button>
              <Button variant="danger" busy={isBusy} onClick={confirm}>
                반려
              </Button>
            </div>
          </div>
        </Popover>
      )}
    </>
  )
}
