/*
 * Searches colleagues while text is typed and lists them below the field, where they can be picked
 * by mouse or keyboard. The trimmed text drives `usePeopleSearch`, and `found` holds the people to
 * show. The mark, the keys and the ARIA attributes all read `found`, so an empty `found` is the
 * same as a closed list. A pick goes to `onPick` first and then through `search`, so `onType` also
 * hears that the field was emptied.
 */
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { useMarkedRow } from '~/foundation/kit/lists/marked-row'
import { FoundPersonRow } from '~/foundation/people-search/FoundPersonRow'
import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import type { FoundUser } from '~/platform/bridge/core'
import type { ApprovalReference } from '~/platform/bridge/tool-records/approvals'

interface UserSearchProps {
  placeholder: string
  /** Those who are found but can't be picked. */
  takenTags?: string[]
  /** Gets what stands in the field: a name that is left there was not picked. */
  onType?(text: string): void
  /**
   * The name is the tag when the person has no display name.
   */
  onPick(user: ApprovalReference): void
}

/** Finds one colleague after the other: a pick empties the field and leaves the focus in it. */
export function UserSearch({ placeholder, takenTags = [], onType, onPick }: UserSearchProps) {
  const [{ text, isOpen }, setState] = useState({ text: '', isOpen: false })
  const inputRef = useRef<HTMLInputElement>(null)
  const listId = useId()
  const query = text.trim()
  // Blank text is passed as null, so spaces alone are no query. What is left in `load` feeds the
  // failure notice with its retry.
  const { people, ...load } = usePeopleSearch(query || null, { search: searchColleagues, delayMs: 250 })
  // A blank field or a closed list shows nobody, whatever `people` holds.
  const found = query && isOpen ? people : []
  // The mark is set by tag but read as a place in `found`, which the arrow keys and option ids
  // count with.
  const [markedPlace, markTag] = useMarkedRow(found.map(({ user_tag }) => user_tag))
  const boxRef = useRef<HTMLDivElement>(null)
  // At the foot of the form the results would open below what is seen.
  useEffect(() => {
    // `nearest` doesn't scroll when the box is already in full view.
    if (found.length > 0) boxRef.current?.scrollIntoView({ block: 'nearest' })
  }, [found.length])

  const search = (next: string) => {
    setState({ text: next, isOpen: true })
    onType?.(next)
    // Changed text brings other results, so a mark chosen among the earlier ones is dropped.
    markTag(undefined)
  }
  const mark = (place: number) => {
    markTag(found[place]?.user_tag)
    // Focus stays in the field while the mark moves, so the browser won't scroll the marked option
    // into view by itself. The id must be built as in the rows and in `aria-activedescendant`.
    document.getElementById(`${listId}${place}`)?.scrollIntoView({ block: 'nearest' })
  }
  const pick = ({ user_tag, display_name }: FoundUser) => {
    onPick({ tag: user_tag, name: display_name || user_tag })
    // This leaves `isOpen` true, but without a query nothing is listed until the next name is
    // typed.
    search('')
    // A click on a row can take the focus away from the field.
    inputRef.current?.focus()
  }
  /** The keys belong to the list while it is open. */
  const onKeyDown = (event: KeyboardEvent) => {
    // With nothing listed, the keys keep their usual effect, and Escape isn't consumed here.
    if (found.length === 0) return
    // Undefined for other keys. Adding `found.length` before the remainder keeps it from going
    // negative: with three people, up from place 0 gives (0 - 1 + 3) % 3 = 2, and down from 2
    // gives 0.
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    const person = found[markedPlace]
    // Closes the list but keeps the text; typing or focusing the field opens it again.
    if (consumeEscape(event)) setState({ text, isOpen: false })
    else if (step) mark((markedPlace + step + found.length) % found.length)
    else if (!isEnter(event)) return
    else if (person && !takenTags.includes(person.user_tag)) pick(person)
    // Reached by Enter even when the marked person is taken and nobody is picked, so that Enter
    // doesn't submit a form around the field.
    event.preventDefault()
  }

  return (
    <div ref={boxRef}>
      <SearchField
        ref={inputRef}
        role="combobox"
        aria-expanded={found.length > 0}
        aria-controls={listId}
        aria-activedescendant={found.length > 0 ? `${listId}${markedPlace}` : undefined}
        placeholder={placeholder}
        value={text}
        onSearch={search}
        onFocus={() => setState((now) => ({ ...now, isOpen: true }))}
        onKeyDown={onKeyDown}
      />
      <LoadFailure load={load} />
      {found.length > 0 && (
        <div
          id={listId}
          role="listbox"
          aria-label={placeholder}
          className="mt-1 max-h-52 overflow-y-auto rounded-8 border border-line-strong p-1"
        >
          {found.map((person, place) => (
            <FoundPersonRow
              key={person.user_tag}
              person={person}
              query={query}
              disabled={takenTags.includes(person.user_tag)}
              option={{ id: `${listId}${place}`, isMarked: place === markedPlace }}
              onPick={() => pick(person)}
            />
          ))}
        </div>
      )}
    </div>
  )
}
