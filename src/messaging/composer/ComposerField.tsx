/*
 * Wraps the growing text area in the composer's rules for keys and pasting. The text lives with
 * the caller: typing goes up through onChange and comes back as a prop. Key presses are first
 * translated into an action, which either submits or wraps the selection in a marker. Pasted files
 * are handed up through onFiles, while pasted text is left to the browser.
 */
import type { ClipboardEvent, KeyboardEvent, RefObject } from 'react'
import { clipboardImages, readPaste } from '~/foundation/files/pasted-files'
import { GrowingTextArea } from '~/foundation/kit/fields/GrowingTextArea'
import { wrapSelection } from './field-editing'
import { fieldKeyAction } from './field-keys'
import type { SendKeyMode } from './send-key'

interface ComposerFieldProps {
  ref: RefObject<HTMLTextAreaElement | null>
  text: string
  onChange(text: string): void
  placeholder: string
  isLocked: boolean
  sendKeyMode: SendKeyMode
  isTouch: boolean
  onSubmit(): void
  onFiles(files: File[]): void
}

/** Grows with its text up to eight lines, then scrolls. */
export function ComposerField(props: ComposerFieldProps) {
  const { ref, text, onChange, placeholder, isLocked, sendKeyMode, isTouch, onSubmit, onFiles } = props

  function onKeyDown(event: KeyboardEvent<HTMLTextAreaElement>) {
    const action = fieldKeyAction(event.nativeEvent, sendKeyMode, isTouch)
    // Null means the key is none of ours, so the browser goes on with it, be it a letter or a line
    // break.
    if (action === null) return
    // Without this, an Enter that sends would also put a line break into the field.
    event.preventDefault()
    if (action === 'send') onSubmit()
    else wrapSelection(event.currentTarget, action.wrapIn)
  }

  function onPaste(event: ClipboardEvent) {
    const { files, hasText } = readPaste(event.clipboardData)
    // Has to happen before any waiting, since the browser's own paste can't be stopped once the
    // handler has returned. With text present it goes ahead, even if files come along.
    if (!hasText) event.preventDefault()
    if (files.length > 0) onFiles(files)
    else void clipboardImages().then(onFiles)
  }

  return (
    <GrowingTextArea
      ref={ref}
      value={text}
      placeholder={placeholder}
      aria-label={placeholder}
      spellCheck={false}
      // Not disabled: that would take the focus away, and on a phone the keyboard.
      readOnly={isLocked}
      aria-disabled={isLocked}
      data-scenario-target="message-composer"
      onChange={(event) => onChange(event.target.value)}
      onKeyDown={onKeyDown}
      onPaste={onPaste}
      className="block max-h-48.5 w-full overflow-y-auto px-3.5 pt-2.5 pb-2 text-ink text-reading caret-accent outline-none placeholder:text-muted narrow:text-[16px]"
    />
  )
}
