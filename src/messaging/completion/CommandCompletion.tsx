/*
 * Connects a command's text field to the completion popup. The text comes from the parent and goes
 * back through onChange, while the caret is read from the field itself; both feed the autocomplete
 * hook, whose state the popup draws. While the popup is active, a listener on the field takes the
 * navigation keys, and ARIA attributes on the field point at the list and its selected row.
 */
import { type RefObject, useEffect, useEffectEvent, useId, useSyncExternalStore } from 'react'
import { isComposing } from '~/foundation/kit/layers/keys'
import { useAppStore } from '~/foundation/store/app-store'
import { AutocompletePopup } from './AutocompletePopup'
import { maxSuggestions, type SuggestedUser } from './suggestions'
import { useComposerAutocomplete } from './use-composer-autocomplete'

/**
 * The text has to be what the field shows, since the caret's offset in the field is applied to it.
 */
interface CommandCompletionProps {
  field: RefObject<HTMLTextAreaElement | null>
  text: string
  onChange(text: string): void
}

/**
 * After this long a search counts as having found nobody.
 */
const searchTimeoutMs = 3000

/** Completes people, channels and due dates while a command is typed. */
export function CommandCompletion({ field, text, onChange }: CommandCompletionProps) {
  const listId = useId()
  const caretPos = useCaret(field)
  // Filtered outside the selector, which would otherwise return a new array at each check and look
  // changed every time.
  const channels = useAppStore((state) => state.channels).filter((channel) => !channel.archived)
  const { state, selectIndex, close, applySelection } = useComposerAutocomplete({
    value: text,
    caretPos,
    textareaRef: field,
    fetchUsers,
    channels,
  })
  const { active, items, selectedIndex } = state

  // Answers false when there is no such row, as while the first search is running; Enter and Tab
  // then keep their usual effect.
  function apply(index: number): boolean {
    const item = items[index]
    const applied = item && applySelection(item)
    if (!applied) return false
    onChange(applied.newValue)
    // The new text reaches the field only with the next render, so the caret is set a frame later.
    // Set at once, it would refer to the old text.
    requestAnimationFrame(() => {
      field.current?.focus({ preventScroll: true })
      field.current?.setSelectionRange(applied.newCaret, applied.newCaret)
    })
    return true
  }

  const handleKey = useEffectEvent((key: string): boolean => {
    // At least 1, because a remainder by 0 is NaN. With three rows, down from 2 gives 0 and up
    // from 0 gives 2.
    const count = Math.max(1, items.length)
    switch (key) {
      case 'ArrowDown':
        selectIndex((selectedIndex + 1) % count)
        return true
      case 'ArrowUp':
        selectIndex((selectedIndex - 1 + count) % count)
        return true
      case 'Enter':
      case 'Tab':
        return apply(selectedIndex)
      case 'Escape':
        close()
        return true
      default:
        return false
    }
  })
  useEffect(() => {
    const element = field.current
    if (!element || !active) return
    // At the field itself: a key that is used up here must not reach the composer, which would send.
    const onKeyDown = (event: KeyboardEvent) => {
      if (isComposing(event) || !handleKey(event.key)) return
      // Keeps the arrows from moving the caret and Tab from leaving the field.
      event.preventDefault()
      event.stopPropagation()
    }
    element.addEventListener('keydown', onKeyDown)
    element.setAttribute('aria-controls', listId)
    // Also removes the attribute that the next effect sets, so a closed popup leaves no reference
    // to a row that is gone.
    return () => {
      element.removeEventListener('keydown', onKeyDown)
      element.removeAttribute('aria-controls')
      element.removeAttribute('aria-activedescendant')
    }
  }, [field, active, listId])
  // Kept apart so that a new selection does not attach the key listener again.
  useEffect(() => {
    if (active) field.current?.setAttribute('aria-activedescendant', `${listId}${selectedIndex}`)
  }, [field, active, listId, selectedIndex])

  return <AutocompletePopup state={state} listId={listId} onSelectIndex={selectIndex} onSelect={apply} />
}

/** The caret's offset, followed through typing, keys and clicks. */
function useCaret(field: RefObject<HTMLTextAreaElement | null>): number {
  // A new function at each render makes React subscribe again, which also picks up a field that
  // was not mounted before.
  const subscribe = (listener: () => void) => {
    document.addEventListener('selectionchange', listener)
    field.current?.addEventListener('keyup', listener)
    return () => {
      document.removeEventListener('selectionchange', listener)
      field.current?.removeEventListener('keyup', listener)
    }
  }
  return useSyncExternalStore(subscribe, () => field.current?.selectionStart ?? 0)
}

async function fetchUsers(query: string): Promise<SuggestedUser[]> {
  try {
    // The loser of the race is not cancelled, but its result or rejection no longer matters.
    const users = await Promise.race([api.searchUsers(query, maxSuggestions), timeout()])
    // A missing name becomes null, the one value that suggestUsers tests for.
    return users.map(({ user_tag, display_name }) => ({ user_tag, display_name: display_name ?? null }))
  } catch {
    return []
  }
}

function timeout(): Promise<never> {
  return new Promise((_, reject) => setTimeout(() => reject(new Error('search timeout')), searchTimeoutMs))
}
