/*
 * Renders the search field with its match count and the buttons for the previous match, the next
 * one and closing. It does no searching itself: each edit goes out through onChange, and the
 * parent answers with a new query, total and current. Keys in the field and the buttons call the
 * same callbacks, so both ways of stepping behave alike.
 */
import { ChevronDown, ChevronUp, Search, X } from 'lucide-react'
import type { KeyboardEvent, Ref } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { TextField } from '~/foundation/kit/fields/TextField'
import { isComposing } from '~/foundation/kit/layers/keys'
import { useFocusReturn } from '~/foundation/kit/panels/focus-return'

interface ChatSearchBarProps {
  /** The field. */
  ref?: Ref<HTMLInputElement>
  query: string
  /**
   * At 0 both step buttons are disabled.
   */
  total: number
  /** The number of the active match, from 1; 0 without matches. */
  current: number
  /** There are earlier messages, which are not loaded. */
  hasEarlier: boolean
  onChange(query: string): void
  onPrev(): void
  onNext(): void
  onClose(): void
}

/** Searches the messages that are loaded. */
export function ChatSearchBar({ ref, query, total, current, hasEarlier, onChange, onPrev, onNext, onClose }: ChatSearchBarProps) {
  const bar = useFocusReturn<HTMLElement>(true)
  // An empty query is no miss, so nothing is marked before something is typed. On a miss the
  // wording depends on hasEarlier, since a match may still stand in messages that are not loaded.
  const hasMissed = query !== '' && total === 0

  function onKeyDown(event: KeyboardEvent) {
    // While an input method composes, as for a Korean syllable, its keys belong to it. Without
    // this return, the Enter that finishes a syllable would also jump to the next match.
    if (isComposing(event.nativeEvent)) return
    // Shift is looked at for Enter alone; the arrows step the same way with or without it.
    const action = {
      Escape: onClose,
      Enter: event.shiftKey ? onPrev : onNext,
      ArrowDown: onNext,
      ArrowUp: onPrev,
    }[event.key]
    // Other keys have no action and keep their default, so typing goes on as usual.
    if (!action) return
    event.preventDefault()
    // Handlers further up do not see a key that was used here, so Escape closes the search without
    // also acting on what surrounds it.
    event.stopPropagation()
    action()
  }

  return (
    <search
      ref={bar}
      className="ml-auto flex w-85 min-w-70 items-center gap-0.5 transition duration-menu [-webkit-app-region:no-drag] starting:translate-x-2 starting:opacity-0 narrow:w-auto narrow:flex-1"
    >
      <TextField
        ref={ref}
        aria-label="메시지 검색"
        aria-invalid={hasMissed || undefined}
        placeholder="메시지 검색"
        autoFocus
        value={query}
        onFocus={(event) => event.target.select()}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={onKeyDown}
        startElement={<Search size={16} />}
        endElement={
          query !== '' && (
            <span aria-live="polite" className={classes('shrink-0 px-1 text-small', hasMissed && 'text-rose-700')}>
              {hasMissed ? (hasEarlier ? '불러온 메시지에 없음' : '없음') : `${current}/${total}`}
            </span>
          )
        }
        className="flex-1"
      />
      <IconButton label="이전 (⇧Enter)" disabled={total === 0} onClick={onPrev}>
        <ChevronUp />
      </IconButton>
      <IconButton label="다음 (Enter)" disabled={total === 0} onClick={onNext}>
        <ChevronDown />
      </IconButton>
      <IconButton label="닫기 (Esc)" onClick={onClose}>
        <X />
      </IconButton>
    </search>
  )
}
