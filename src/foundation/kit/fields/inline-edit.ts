import { type ChangeEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { changesIn, endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { handBackText } from '~/foundation/drafts/hand-back'
import { consumeEscape } from '../layers/keys'
import { isCommandEnter, isEnter } from './enter-key'

interface InlineEditOptions {
  /** The stored text. It may change while somebody types; what they typed stays. */
  value: string
  /** Called only with something typed. After false, the next edit starts from the text that was not saved. */
  onSave(text: string): Promise<boolean>
  /** Asks for the stored text before a save, where it may have changed unheard. A failure changes nothing. */
  readStored?(): Promise<string>
  /** Enter adds a line, and Ctrl+Enter or Cmd+Enter saves. */
  multiline?: boolean
  /** What the text is of, as in `useDraft`: the next edit then starts from what was left unsaved. */
  draftKey?: string
}

/** The server may trim what it is given. */
const isAlike = (one: unknown, other: string) => typeof one === 'string' && one.trim() === other.trim()
const holds = (texts: readonly unknown[], stored: string) => texts.some((text) => isAlike(text, stored))

interface Edit {
  /** The stored text that the typed one was made from. */
  was: string
  text: string
  isChanged: boolean
}

/**
 * A text that is edited where it stands. Spread `opener` on the button that shows the text, and `field` on the input that
 * stands in its place while `isEditing`. Enter or leaving the field saves, once; Escape does not.
 * Where another device has changed the stored text meanwhile, what was typed is handed back instead.
 */
export function useInlineEdit({ value, onSave, readStored, multiline = false, draftKey }: InlineEditOptions) {
  const [draft, setDraft] = useState<Edit>()
  const [unsaved, setUnsaved] = useState<{ was: string; is: string }>()
  const button = useRef<HTMLButtonElement>(null)
  // Removing the focused field blurs it, before any render has told its handlers that the edit is over.
  const endedBy = useRef<'key' | 'blur'>(undefined)
  // What was saved from here and may show late: it is nobody else's change.
  const own = useRef<string[]>([])
  const isEditing = draft !== undefined

  useLayoutEffect(() => {
    if (!isEditing && endedBy.current === 'key') button.current?.focus()
  }, [isEditing])

  /** A stored text that is none of these is another device's. */
  const knownSince = (was: unknown) => [was, ...own.current]

  const leftDraft = () => (draftKey ? changesIn(readDraft(draftKey)).text : undefined)

  function handBack(text: string, stored: string) {
    if (!isAlike(text, stored)) handBackText(text.trim(), '그사이 다른 기기에서 바뀌었습니다. 입력하던 내용을 복사해 두세요.')
  }

  /** The text left behind in an earlier edit of the same stored text. */
  function takeLeftText(): string | undefined {
    const left = leftDraft() ?? unsaved
    if (typeof left?.is !== 'string') return
    if (!holds(knownSince(left.was), value)) {
      if (draftKey) endDraft(draftKey)
      handBack(left.is, value)
      return
    }
    own.current.push(left.is)
    return left.is
  }

  async function end(by: 'key' | 'blur', toSave?: Edit) {
    if (endedBy.current) return
    endedBy.current = by
    setDraft(undefined)
    setUnsaved(undefined)
    if (toSave) {
      const { was, text } = toSave
      own.current.push(text)
      const known = knownSince(was)
      const stored = readStored ? await readStored().catch(() => value) : value
      const isOvertaken = !holds(known, stored)
      if (isOvertaken) handBack(text, stored)
      const isDone = isOvertaken || (await onSave(text))
      setUnsaved(isDone ? undefined : { was, is: text })
      if (!isDone) return
      const left = leftDraft()
      if (draftKey && left && left.is !== text) {
        // What was typed on meanwhile is from now on a change of what was saved.
        writeDraft(draftKey, { text: { was: isOvertaken ? was : text, is: left.is } })
        return
      }
    }
    if (draftKey) endDraft(draftKey)
  }

  const typed = draft?.isChanged ? draft : undefined
  return {
    isEditing,
    opener: {
      ref: button,
      onClick() {
        endedBy.current = undefined
        const left = takeLeftText()
        // What shows by now, and what was saved before it, comes no more unless another device brings it back.
        own.current.splice(0, own.current.findLastIndex((text) => isAlike(text, value)) + 1)
        setDraft({ was: value, text: left ?? value, isChanged: left !== undefined })
      },
    },
    field: {
      autoFocus: true,
      value: draft?.text ?? '',
      onChange(event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) {
        const text = event.target.value
        const was = draft && !holds(knownSince(draft.was), value) ? draft.was : value
        setDraft({ was, text, isChanged: true })
        if (draftKey) writeDraft(draftKey, { text: { was, is: text } })
      },
      onBlur: () => void end('blur', typed),
      onKeyDown(event: KeyboardEvent) {
        if (consumeEscape(event)) void end('key')
        else if (multiline ? isCommandEnter(event) : isEnter(event)) {
          event.preventDefault()
          void end('key', typed)
        }
      },
    },
  }
}
