/*
 * Edits a list of recipients as chips followed by a text field with a suggestion list. The parent
 * owns both the entries and the unfinished text; focus is kept here, and the state of the list in
 * `useSuggestions`. Typed text, pasted lists and chosen rows all end in `add`, which merges them
 * into the value, empties the text and puts the suggestions to rest. Keys pass through
 * `onKeyDown`, which deals with composition, sending and Escape before `press` sees the rest.
 */
import { TriangleAlert } from 'lucide-react'
import { type ClipboardEvent, type KeyboardEvent, type ReactNode, useId, useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { consumeEscape, isComposing } from '~/foundation/kit/layers/keys'
import { usePressOutside } from '~/foundation/kit/layers/press-outside'
import { Chip } from '~/foundation/kit/marks/Chip'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { isValidEmail } from '~/foundation/text/email-address'
import type { Notify } from '../notify'
import { addressesOf, parseAddressList, type RecipientEntry, withRecipients } from './addresses'
import { RecipientAvatar } from './RecipientAvatar'
import { SuggestionList } from './SuggestionList'
import type { RecipientCandidate } from './suggestions'
import { useSuggestions } from './use-suggestions'

interface RecipientInputProps {
  label: string
  /**
   * Owned by the parent. Entries that are not valid are kept too, and shown as red chips.
   */
  value: RecipientEntry[]
  onChange(value: RecipientEntry[]): void
  /** What is typed and not taken as an address yet. When the field is left it stays, and is shown as wrong. */
  text: string
  /**
   * Called with an empty string after entries were added, so the parent must store what it gets
   * for the field to clear.
   */
  onText(text: string): void
  /** Shown while there is no chip. */
  placeholder?: string
  autoFocus?: boolean
  rightSlot?: ReactNode
  notify: Notify
}

const invalidAddressText = '올바르지 않은 이메일 주소'

/**
 * A team unfolds into one entry per member, with each address checked, so a member with a bad one
 * still appears as a red chip. A single candidate is taken as valid without a check.
 */
function entriesOf(candidate: RecipientCandidate): RecipientEntry[] {
  if (candidate.kind === 'team') return candidate.team.members.map((member) => ({ ...member, valid: isValidEmail(member.email) }))
  return [{ email: candidate.email, name: candidate.name, user_tag: candidate.user_tag, valid: true }]
}

/** A row of addresses, with suggestions from the address books and the staff while it has the focus. */
export function RecipientInput({
  label,
  value,
  onChange,
  text,
  onText,
  placeholder = '이름 또는 이메일',
  autoFocus,
  rightSlot,
  notify,
}: RecipientInputProps) {
  const id = useId()
  const listId = `${id}-list`
  // State and not a ref, so that the element's arrival renders again and `usePressOutside`
  // receives it.
  const [row, setRow] = useState<HTMLElement | null>(null)
  const [hasFocus, setFocus] = useState(false)
  // A draft that is opened again has its recipients, and the list would lie over what is to be changed.
  const suggestions = useSuggestions(text, addressesOf(value), hasFocus, autoFocus && value.length > 0)
  usePressOutside(suggestions.isShown, row, suggestions.close)

  // Text that stayed behind when the focus left. The icon, the colour, `aria-invalid` and the
  // tooltip all follow from this one flag.
  const isLeftOver = text.trim() !== '' && !hasFocus

  // Each change of the text passes here, also the emptying in `add`. As this wakes the
  // suggestions, `add` has to call `rest` after it and not before.
  function type(typed: string) {
    onText(typed)
    suggestions.resetHighlight()
    suggestions.wake()
  }

  // The parent hears of a change only if the list grew. When the merge adds nothing, the value
  // stays but the typed text is cleared all the same.
  function add(entries: RecipientEntry[]) {
    const all = withRecipients(value, entries)
    if (all.length > value.length) onChange(all)
    type('')
    suggestions.rest()
  }

  // Takes whatever was typed unless it is blank. Separators use it, and so does `accept` when the
  // answer is 'text'.
  function commitText() {
    if (text.trim()) add(parseAddressList(text))
  }

  function commitWholeAddress() {
    if (isValidEmail(text)) commitText()
  }

  function choose(candidate: RecipientCandidate) {
    add(entriesOf(candidate))
    if (candidate.kind === 'team') notify(`${candidate.name} 구성원 ${candidate.team.members.length}명 추가`, 'info')
  }

  /** Answers whether it chose a row. */
  function accept(): boolean {
    // There are three outcomes: 'text' takes what was typed, 'wait' does nothing for now, and
    // anything else is the candidate to add.
    const accepted = suggestions.acceptance()
    if (accepted === 'text') commitText()
    else if (accepted !== 'wait') choose(accepted)
    // A candidate is the only outcome that is an object, so the two words answer false.
    return typeof accepted === 'object'
  }

  /** Answers whether the key is used up. */
  function press(event: KeyboardEvent): boolean {
    switch (event.key) {
      case 'ArrowDown':
        suggestions.open()
        suggestions.moveHighlight(1)
        return true
      case 'ArrowUp':
        suggestions.moveHighlight(-1)
        return true
      // Used up even if nothing was accepted, so that Enter does not submit a form around the
      // field.
      case 'Enter':
        accept()
        return true
      // Tab keeps the focus here only if it chose a row from a visible list. `isShown` is this
      // render's value, so the `rest` within `add` does not alter it. In all other cases the focus
      // moves on, and a blank text accepts nothing.
      case 'Tab':
        return text.trim() !== '' && accept() && suggestions.isShown
      // Both separators end an address and are themselves never written into the text.
      case ',':
      case ';':
        commitText()
        return true
      // In an empty field it removes the last chip. While there is text the browser deletes a
      // character as usual.
      case 'Backspace':
        if (text || value.length === 0) return false
        onChange(value.slice(0, -1))
        return true
      default:
        return false
    }
  }

  // The order matters. The send key is also an Enter, which `press` would use to accept a
  // suggestion. Escape is consumed only while the list is shown; otherwise it is left for a layer
  // around the field, such as a dialog.
  function onKeyDown(event: KeyboardEvent) {
    // While an input method is composing, as with Hangul, Enter and the arrows belong to it.
    // Acting on them would take a half-composed word.
    if (isComposing(event.nativeEvent)) return
    // This key sends the mail, which must not go to whoever happens to be suggested first.
    if (isCommandEnter(event)) commitWholeAddress()
    else if (suggestions.isShown && consumeEscape(event)) suggestions.close()
    else if (press(event)) event.preventDefault()
  }

  // Splits a pasted list into chips at once, without passing through the text.
  function onPaste(event: ClipboardEvent) {
    const pasted = event.clipboardData.getData('text/plain')
    if (!/[,;\r\n@]/.test(pasted)) return
    event.preventDefault()
    const entries = parseAddressList(pasted)
    if (entries.length > 0) add(entries)
  }

  return (
    <div
      ref={setRow}
      className="relative flex shrink-0 flex-wrap items-start gap-x-2 border-line border-b py-1 pr-2 pl-4 focus-within:border-accent-focus"
    >
      <label htmlFor={id} className="flex h-8 w-14 shrink-0 items-center text-small text-soft narrow:h-10">
        {label}
      </label>
      <div className="flex max-h-32 min-h-8 min-w-48 flex-1 flex-wrap items-center gap-1 overflow-y-auto py-1 narrow:min-h-10">
        {value.map((entry) => (
          <RecipientChip key={entry.email} entry={entry} onRemove={() => onChange(value.filter((other) => other !== entry))} />
        ))}
        <span className={classes('flex grow items-center gap-1', text ? 'w-24' : 'w-6')}>
          {isLeftOver && <TriangleAlert size={13} className="shrink-0 text-rose-700" />}
          <input
            id={id}
            autoFocus={autoFocus}
            autoComplete="off"
            autoCapitalize="off"
            spellCheck={false}
            role="combobox"
            aria-expanded={suggestions.isShown}
            aria-invalid={isLeftOver || undefined}
            {...tooltip(isLeftOver ? invalidAddressText : undefined)}
            aria-controls={listId}
            aria-activedescendant={suggestions.isShown && suggestions.highlighted >= 0 ? `${listId}${suggestions.highlighted}` : undefined}
            placeholder={value.length === 0 ? placeholder : undefined}
            value={text}
            onChange={(event) => type(event.target.value)}
            onKeyDown={onKeyDown}
            onPaste={onPaste}
            onFocus={() => setFocus(true)}
            onMouseDown={() => hasFocus && suggestions.open()}
            onBlur={({ currentTarget }) => {
              setFocus(false)
              // Has to run before the `wake` below, because a commit ends in `rest` and the list
              // would otherwise still be resting at the next visit.
              commitWholeAddress()
              // While another window is looked at, the focus stays here.
              if (document.activeElement !== currentTarget) suggestions.wake()
            }}
            className={classes(
              isLeftOver ? 'text-rose-700' : 'text-ink',
              'h-6 w-full bg-transparent outline-none placeholder:text-muted narrow:h-8 narrow:text-[16px]',
            )}
          />
        </span>
      </div>
      {rightSlot && <div className="ml-auto flex h-8 shrink-0 items-center narrow:h-10">{rightSlot}</div>}
      {suggestions.isShown && <SuggestionList id={listId} label={`${label} 추천`} suggestions={suggestions} onChoose={choose} />}
    </div>
  )
}

/**
 * A named entry shows its address as the hint, since the name hides it. An invalid one shows the
 * error there instead.
 */
function RecipientChip({ entry, onRemove }: { entry: RecipientEntry; onRemove(): void }) {
  return (
    <Chip
      text={entry.name || entry.email}
      hint={entry.valid ? entry.email : invalidAddressText}
      colors={entry.valid ? 'bg-well text-ink' : 'bg-rose-50 text-rose-700'}
      startElement={entry.valid ? <RecipientAvatar person={entry} size={18} /> : <TriangleAlert size={13} />}
      removeLabel="제거"
      onRemove={onRemove}
    />
  )
}
