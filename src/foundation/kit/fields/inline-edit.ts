import { type ChangeEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { consumeEscape } from '../layers/keys'
import { isCommandEnter, isEnter } from './enter-key'

interface InlineEditOptions {
  /** The stored text. It may change while somebody types; what they typed stays. */
  value: string
  /** Called only with something typed. After false, the next edit starts from the text that was not saved. */
  onSave(text: string): Promise<boolean>
  /** Enter adds a line, and Ctrl+Enter or Cmd+Enter saves. */
  multiline?: boolean
}

/**
 * A text that is edited where it stands. Spread `opener` on the button that shows the text, and `field` on the input that
 * stands in its place while `isEditing`. Enter or leaving the field saves, once; Escape does not.
 */
export function useInlineEdit({ value, onSave, multiline = false }: InlineEditOptions) {
  const [draft, setDraft] = useState<{ text: string; isChanged: boolean }>()
  const [unsaved, setUnsaved] = useState<string>()
  const button = useRef<HTMLButtonElement>(null)
  // Removing the focused field blurs it, before any render has told its handlers that the edit is over.
  const endedBy = useRef<'key' | 'blur'>(undefined)
  const isEditing = draft !== undefined

  useLayoutEffect(() => {
    if (!isEditing && endedBy.current === 'key') button.current?.focus()
  }, [isEditing])

  async function end(by: 'key' | 'blur', toSave: string | undefined) {
    if (endedBy.current) return
    endedBy.current = by
    setDraft(undefined)
    setUnsaved(undefined)
    if (toSave !== undefined && !(await onSave(toSave))) setUnsaved(toSave)
  }

  const typed = draft?.isChanged ? draft.text : undefined
  return {
    isEditing,
    opener: {
      ref: button,
      onClick() {
        endedBy.current = undefined
        setDraft({ text: unsaved ?? value, isChanged: unsaved !== undefined })
      },
    },
    field: {
      autoFocus: true,
      value: draft?.text ?? '',
      onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => setDraft({ text: event.target.value, isChanged: true }),
      onBlur: () => void end('blur', typed),
      onKeyDown(event: KeyboardEvent) {
        if (consumeEscape(event)) void end('key', undefined)
        else if (multiline ? isCommandEnter(event) : isEnter(event)) {
          event.preventDefault()
          void end('key', typed)
        }
      },
    },
  }
}
