import { type ChangeEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { changesIn, endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { consumeEscape } from '../layers/keys'
import { isCommandEnter, isEnter } from './enter-key'

interface InlineEditOptions {
  /** The stored text. It may change while somebody types; what they typed stays. */
  value: string
  /** Called only with something typed. After false, the next edit starts from the text that was not saved. */
  onSave(text: string): Promise<boolean>
  /** Enter adds a line, and Ctrl+Enter or Cmd+Enter saves. */
  multiline?: boolean
  /** What the text is of, as in `useDraft`: the next edit then starts from what was left unsaved. */
  draftKey?: string
}

/** The text left behind in an earlier edit of the same stored text; somebody else's newer one counts for more. */
function takeLeftText(draftKey: string | undefined, value: string): string | undefined {
  if (!draftKey) return
  const left = changesIn(readDraft(draftKey)).text
  if (left?.was === value && typeof left.is === 'string') return left.is
  handBackDraft(draftKey, '그사이 다른 사람이 바꿨습니다. 입력하던 내용을 복사해 두세요.')
}

/**
 * A text that is edited where it stands. Spread `opener` on the button that shows the text, and `field` on the input that
 * stands in its place while `isEditing`. Enter or leaving the field saves, once; Escape does not.
 */
export function useInlineEdit({ value, onSave, multiline = false, draftKey }: InlineEditOptions) {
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
    else if (draftKey) endDraft(draftKey)
  }

  const typed = draft?.isChanged ? draft.text : undefined
  return {
    isEditing,
    opener: {
      ref: button,
      onClick() {
        endedBy.current = undefined
        const left = unsaved ?? takeLeftText(draftKey, value)
        setDraft({ text: left ?? value, isChanged: left !== undefined })
      },
    },
    field: {
      autoFocus: true,
      value: draft?.text ?? '',
      onChange(event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) {
        const text = event.target.value
        setDraft({ text, isChanged: true })
        if (draftKey) writeDraft(draftKey, { text: { was: value, is: text } })
      },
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
