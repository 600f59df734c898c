/*
 * Edits one message's memo in a modal, with the typed text held as a draft under the message's id
 * and the stored memo as its starting value. Saving goes from the button or the shortcut through
 * the length and change checks into the memo store, then a toast tells the result. Saving,
 * deleting and canceling all end the draft before the dialog closes.
 */
import { StickyNote } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { focusAtEnd } from '~/foundation/kit/fields/focus-at-end'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { toast } from '~/foundation/toast/toast'
import { memoMaxLength, setMessageMemo, useMessageMemo } from './memo-store'

interface MessageMemoDialogProps {
  open: boolean
  onClose(): void
  messageId: string
  /** The message's text, shown above the editor. */
  preview?: string | null
}

/** So that a text a little too long can be pasted and then cut down. */
const overflowAllowance = 200

/** Writes, changes and deletes the user's private note on a message. */
export function MessageMemoDialog({ open, onClose, messageId, preview }: MessageMemoDialogProps) {
  const memo = useMessageMemo(messageId) ?? ''
  // The draft outlives an unmounted dialog, so a text half typed is back when the dialog is
  // rendered again for the same message.
  const [text, setText, endDraft] = useDraft(`message-memo:${messageId}`, memo)
  const length = text.trim().length
  // Memos are stored trimmed, so blanks added around the text are no change, while clearing a
  // stored memo is one.
  const isChanged = text.trim() !== memo

  // Each way of closing has to come through here: calling `onClose` alone would leave the draft
  // behind, and the discarded text would show up at the next opening.
  const finish = () => {
    endDraft()
    onClose()
  }
  const store = (next: string) => {
    // The memo store trims the text and removes the memo if nothing is left, so the delete button
    // passes an empty text and the toast below decides by the same trim.
    if (!setMessageMemo(messageId, next)) {
      toast('메모를 이 기기에 저장하지 못했습니다 — 새로고침하면 이전 상태로 돌아갑니다.', 'warn')
    } else toast(next.trim() ? '메모를 저장했습니다.' : '메모를 삭제했습니다.', 'success')
    finish()
  }
  const save = () => {
    // The field takes 200 characters more than a memo may have, so the limit is enforced here, on
    // the trimmed length: 2000 characters plus trailing blanks are saved, 2001 only warn and leave
    // dialog and draft open.
    if (length > memoMaxLength) toast(`메모는 ${memoMaxLength}자까지 가능합니다.`, 'warn')
    else if (isChanged) store(text)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    // Other keys keep their usual effect, so a plain Enter still starts a new line.
    if (!isCommandEnter(event)) return
    event.preventDefault()
    // The shortcut also works while the save button is disabled; `save` then does nothing for an
    // unchanged text.
    save()
  }

  return (
    <Modal
      open={open}
      onClose={finish}
      closeOnBackdrop={!isChanged}
      icon={<StickyNote size={18} />}
      title="나만 보는 메모"
      description="이 메모는 나에게만 보입니다 — 상대방·채널·서버 어디에도 전송되지 않아요."
      footer={
        <>
          {memo && (
            <Button variant="plain-danger" className="mr-auto" onClick={() => store('')}>
              삭제
            </Button>
          )}
          <Button onClick={finish}>취소</Button>
          <Button variant="primary" disabled={!isChanged} onClick={save}>
            저장
          </Button>
        </>
      }
    >
      {preview && <p className="mb-3 line-clamp-2 rounded-8 bg-sunken px-3 py-2 text-small text-soft">{preview}</p>}
      <TextArea
        key={messageId}
        ref={focusAtEnd}
        aria-label="나만 보는 메모"
        rows={5}
        maxLength={memoMaxLength + overflowAllowance}
        placeholder="예) 표지 로고 교체 + 3페이지 매출 수치 최신본으로 갱신 후 재전달"
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={onKeyDown}
      />
      <p className="mt-1.5 flex justify-between text-muted text-small">
        <span>⌘/Ctrl + Enter 로 저장</span>
        <span className={classes(length > memoMaxLength && 'text-rose-700')}>
          {length}/{memoMaxLength}
        </span>
      </p>
    </Modal>
  )
}
