import type { ClipboardEvent, KeyboardEvent, RefObject } from 'react'
import { clipboardImages, readPaste } from './attachments/pasted-files'
import { wrapSelection } from './field-editing'
import { fieldKeyAction } from './field-keys'
import type { SendKeyMode } from './send-key'

interface ComposerFieldProps {
  ref: RefObject<HTMLTextAreaElement | null>
  text: string
  onChange(text: string): void
  placeholder: string
  isSending: boolean
  sendKeyMode: SendKeyMode
  isTouch: boolean
  onSubmit(): void
  onFiles(files: File[]): void
}

/** Both layers of the field must break lines at the same places. */
const textLook = 'col-start-1 row-start-1 px-3.5 pt-2.5 pb-2 text-reading whitespace-pre-wrap wrap-anywhere narrow:text-[16px]'

/** Grows with its text up to eight lines, then scrolls. An invisible copy of the text gives the height, so nothing is measured. */
export function ComposerField(props: ComposerFieldProps) {
  const { ref, text, onChange, placeholder, isSending, sendKeyMode, isTouch, onSubmit, onFiles } = props

  function onKeyDown(event: KeyboardEvent<HTMLTextAreaElement>) {
    const action = fieldKeyAction(event.nativeEvent, sendKeyMode, isTouch)
    if (action === null) return
    event.preventDefault()
    if (action === 'send') onSubmit()
    else wrapSelection(event.currentTarget, action.wrapIn)
  }

  function onPaste(event: ClipboardEvent) {
    const { files, hasText } = readPaste(event.clipboardData)
    if (!hasText) event.preventDefault()
    if (files.length > 0) onFiles(files)
    else void clipboardImages().then(onFiles)
  }

  return (
    <div className="grid max-h-48.5 grid-rows-[minmax(0,1fr)] overflow-hidden">
      <div aria-hidden="true" data-text={`${text} `} className={`invisible before:content-[attr(data-text)] ${textLook}`} />
      <textarea
        ref={ref}
        rows={1}
        value={text}
        placeholder={placeholder}
        aria-label={placeholder}
        spellCheck={false}
        // Keeps the focus, and the phone its keyboard, while a message is on its way.
        readOnly={isSending}
        aria-disabled={isSending}
        data-scenario-target="message-composer"
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={onKeyDown}
        onPaste={onPaste}
        className={`resize-none overflow-y-auto bg-transparent text-ink caret-accent outline-none placeholder:text-muted ${textLook}`}
      />
    </div>
  )
}
