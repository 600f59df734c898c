import { type ChangeEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { changesIn, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import { handBackText } from '~/foundation/drafts/hand-back'
import { endChanges } from '~/foundation/drafts/use-record-draft'
import { sameUserGuard } from '~/foundation/store/user-change'
import { consumeEscape } from '../layers/keys'
import { isCommandEnter, isEnter } from './enter-key'

interface InlineEditOptions {
  /** The stored text. It may change while somebody types; what they typed stays. */
  value: string
  /** Called only with something typed. After false, the next edit starts from the text that was not saved. */
  onSave(text: string, stored: string): Promise<boolean>
  /** Asks for the stored text before a save, where it may have changed unheard. A failure changes nothing. */
  readStored?(): Promise<string>
  /** Enter adds a line, and Ctrl+Enter or Cmd+Enter saves. */
  multiline?: boolean
  /** What the text is of, as in `useDraft`: the next edit then starts from what was left unsaved. */
  draftKey?: string
}

/** What was typed, and the stored text that it was made from. */
interface Change {
  was: string
  is: string
}

/** Of the texts with a `draftKey`, since a place that is gone may still be saving one. */
const turnsOfTexts = new Map<string, ReturnType<typeof createTurns>>()

function turnsOf(draftKey: string | undefined): ReturnType<typeof createTurns> {
  const turns = (draftKey && turnsOfTexts.get(draftKey)) || createTurns()
  if (draftKey) turnsOfTexts.set(draftKey, turns)
  return turns
}

function leftChange(draftKey: string | undefined): Change | undefined {
  const { was, is } = (draftKey && changesIn(readDraft(draftKey)).text) || {}
  return typeof was === 'string' && typeof is === 'string' ? { was, is } : undefined
}

/**
 * A text that is edited where it stands. Spread `opener` on the button that shows the text, and `field` on the input that
 * stands in its place while `isEditing`. Enter or leaving the field saves, once; Escape does not.
 * Where the stored text has been changed elsewhere meanwhile, what was typed is handed back instead.
 */
export function useInlineEdit({ value, onSave, readStored, multiline = false, draftKey }: InlineEditOptions) {
  const [edit, setEdit] = useState<Change & { isChanged: boolean }>()
  const [unsaved, setUnsaved] = useState<Change>()
  const button = useRef<HTMLButtonElement>(null)
  // Removing the focused field blurs it, before any render has told its handlers that the edit is over.
  const endedBy = useRef<'key' | 'blur'>(undefined)
  // Saved from here, or maybe still from a place that is gone: the server may have it before this place hears of it.
  const lastSaved = useRef<string>(undefined)
  // A save begins when those of the same text before it are through, or it would take theirs for somebody else's.
  const [inTurn] = useState(() => turnsOf(draftKey))
  const isEditing = edit !== undefined

  useLayoutEffect(() => {
    if (!isEditing && endedBy.current === 'key') button.current?.focus()
  }, [isEditing])

  /** Whether the stored text is nobody else's change. The server may trim what it is given. */
  const isOwn = ({ was, is }: Change, stored: string) => [was, is, lastSaved.current].some((known) => known?.trim() === stored.trim())

  /** Where the stored text was changed elsewhere since, hands back what was typed. Answers whether it did. */
  function handBackOvertaken(change: Change, stored: string): boolean {
    if (isOwn(change, stored)) return false
    handBackText(change.is.trim(), '그사이 다른 기기에서 바뀌었습니다. 입력하던 내용을 복사해 두세요.')
    return true
  }

  /** Answers whether nothing is left to save. */
  async function save(change: Change, isSameUser: () => boolean): Promise<boolean> {
    const stored = readStored && isSameUser() ? await readStored().catch(() => value) : value
    // Not saved: after an expired session the same user finds the draft again.
    if (!isSameUser()) return false
    if (handBackOvertaken(change, stored)) return true
    lastSaved.current = change.is
    return onSave(change.is, stored)
  }

  async function end(by: 'key' | 'blur', change?: Change) {
    if (endedBy.current) return
    endedBy.current = by
    setEdit(undefined)
    setUnsaved(undefined)
    if (change) {
      const isSameUser = sameUserGuard()
      const isDone = await inTurn(() => save(change, isSameUser))
      setUnsaved(isDone ? undefined : change)
      if (!isDone) return
    }
    if (draftKey) endChanges(draftKey, change && { text: change.is })
  }

  const typed = edit?.isChanged ? edit : undefined
  return {
    isEditing,
    opener: {
      ref: button,
      onClick() {
        endedBy.current = undefined
        const left = leftChange(draftKey) ?? unsaved
        const isKept = left !== undefined && !handBackOvertaken(left, value)
        if (isKept) lastSaved.current ??= left.is
        setEdit({ was: value, is: isKept ? left.is : value, isChanged: isKept })
      },
    },
    field: {
      autoFocus: true,
      value: edit?.is ?? '',
      onChange(event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) {
        const was = edit && !isOwn(edit, value) ? edit.was : value
        const change = { was, is: event.target.value }
        setEdit({ ...change, isChanged: true })
        if (draftKey) writeDraft(draftKey, { text: change })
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
