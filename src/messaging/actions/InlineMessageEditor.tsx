/*
 * Edits a message in its row, with the typed text held in a draft under the message's id. Typing
 * changes the draft, and the save button or the send key passes its text to `saveMessageEdit`. A
 * successful save and a cancel both go through `finish`, while a failed save leaves the editor and
 * its draft open.
 */
import { type KeyboardEvent, useLayoutEffect, useRef } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { focusAtEnd } from '~/foundation/kit/fields/focus-at-end'
import { GrowingTextArea } from '~/foundation/kit/fields/GrowingTextArea'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { useFocusReturn } from '~/foundation/kit/panels/focus-return'
import { useIsCoarsePointer } from '~/foundation/window/viewport'
import { fieldKeyAction } from '~/messaging/composer/field-keys'
import type { MessageRecord } from '~/platform/bridge/records'
import { saveMessageEdit } from './change-message'

/** Of the text that was typed and not saved. */
export const editDraftKey = (messageId: string) => `message-edit:${messageId}`

/** Changes a message's text in its place. */
export function InlineMessageEditor({ message, onClose }: { message: MessageRecord; onClose(): void }) {
  const field = useRef<HTMLTextAreaElement>(null)
  // Whoever has finished here goes on writing.
  const box = useFocusReturn<HTMLDivElement>(true, 'messageField')
  const draft = useRecordDraft(editDraftKey(message.id), { body: message.body })
  const text = draft.fields.body
  // Ending the draft is what forgets the typed text. An editor that is merely unmounted keeps it
  // for the next time.
  const finish = () => {
    draft.end()
    onClose()
  }
  const { run, isBusy: isSaving } = useAction(async () => {
    // Called when the server's echo arrives after a reported failure. By then the user may have
    // typed on, so the editor closes only if the field still holds the text that was sent. With
    // the field gone, nothing happens.
    const finishUnlessChanged = () => {
      if (field.current?.value === text) finish()
    }
    if (await saveMessageEdit(message, text, finishUnlessChanged)) finish()
  })
  const isTouch = useIsCoarsePointer()
  // Runs once on mount, so later renders do not move the caret.
  useLayoutEffect(() => focusAtEnd(field.current), [])

  // Blank text is accepted only beside an attachment, since the message would otherwise be empty.
  const canSave = !isSaving && (text.trim() !== '' || message.attachments.length > 0)
  const save = async () => {
    // The disabled button does not stop the keyboard, so the check is repeated for both ways in.
    if (canSave) await run()
  }
  const onKeyDown = (event: KeyboardEvent) => {
    if (consumeEscape(event)) {
      finish()
    } else if (fieldKeyAction(event.nativeEvent, 'enter', isTouch) === 'send') {
      // Keeps the Enter from also adding a line break, even when there is nothing to save.
      event.preventDefault()
      void save()
    }
  }
  return (
    <div ref={box} className="max-w-170 py-1">
      <DraftNotice draft={draft} className="mb-1.5" />
      <GrowingTextArea
        ref={field}
        aria-label="메시지 수정"
        value={text}
        readOnly={isSaving}
        onChange={(event) => draft.change({ body: event.target.value })}
        onKeyDown={onKeyDown}
        className="field field-tall max-h-60 text-reading narrow:text-[16px]"
      />
      <div className="mt-1.5 flex flex-wrap items-center gap-2">
        <Button size="small" variant="primary" disabled={!canSave} onClick={save}>
          {isSaving ? '저장 중…' : '저장'}
        </Button>
        <Button size="small" variant="plain" onClick={finish}>
          취소
        </Button>
        <span className="text-muted text-small">
          {isTouch ? 'Enter 줄바꿈 · 저장 버튼으로 저장' : 'Enter 저장 · Shift+Enter 줄바꿈 · Esc 취소'}
        </span>
      </div>
    </div>
  )
}
