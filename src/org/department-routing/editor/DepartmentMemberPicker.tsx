/*
 * Edits a list of user tags: chosen ones appear as removable chips, and a search field offers
 * people to add. The list belongs to the parent and is replaced through onChange, never changed in
 * place. Only the search text lives here, and each change of it is also reported through onType,
 * so that the form can tell when a name was typed but not picked.
 */
import { type KeyboardEvent, useRef, useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { TextField } from '~/foundation/kit/fields/TextField'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { Chip } from '~/foundation/kit/marks/Chip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { searchMembers } from '../service'

interface DepartmentMemberPickerProps {
  label: string
  tags: string[]
  onChange(tags: string[]): void
  /** Gets what stands in the search: a name that is left there was not picked. */
  onType(text: string): void
}

const placeholder = '이름/아이디로 검색해 추가'

export function DepartmentMemberPicker({ label, tags, onChange, onType }: DepartmentMemberPickerProps) {
  const [text, setShownText] = useState('')
  const field = useRef<HTMLInputElement>(null)
  // Blank text gives null, which stands for no search. Other text is passed on as typed, outer
  // spaces included.
  const query = text.trim() ? text : null
  const { people, isSearching, ...load } = usePeopleSearch(query, { search: searchMembers })
  // Results are shown only while there is a query, whatever people holds, so the list goes as soon
  // as the field is emptied.
  const suggestions = query === null ? [] : people

  // Every change of the text must go through here. Setting the state alone would leave the form
  // with an old text, and it would go on refusing to save after a person was picked.
  function setText(typed: string) {
    setShownText(typed)
    onType(typed)
  }

  function choose(tag: string) {
    // A tag already in the list is not added again, as tags serve as React keys and removing one
    // filters out all its equals. The search is cleared either way.
    if (!tags.includes(tag)) onChange([...tags, tag])
    setText('')
    field.current?.focus()
  }

  function clearOnEscape(event: KeyboardEvent) {
    // The text is tested first, so with an empty search the Escape key is not consumed here and
    // stays free for other handlers.
    if (!text || !consumeEscape(event)) return
    setText('')
    // Escape may come from a suggestion button, which disappears with the list; the focus goes
    // back to the field instead of being lost.
    field.current?.focus()
  }

  return (
    <FieldGroup label={label}>
      {tags.length > 0 && (
        <div className="mb-1.5 flex flex-wrap gap-1">
          {tags.map((tag) => (
            <Chip key={tag} text={tag} onRemove={() => onChange(tags.filter((other) => other !== tag))} />
          ))}
        </div>
      )}
      <TextField
        ref={field}
        aria-label={`${label} 검색`}
        placeholder={placeholder}
        autoComplete="off"
        enterKeyHint="search"
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={clearOnEscape}
        endElement={isSearching && <Spinner />}
      />
      <LoadFailure load={load} />
      {suggestions.length > 0 && (
        <ul ref={reveal} className="mt-1 max-h-44 overflow-y-auto rounded-8 border border-line p-1">
          {suggestions.map(({ user_tag, display_name }) => (
            <li key={user_tag}>
              <button
                type="button"
                onClick={() => choose(user_tag)}
                onKeyDown={clearOnEscape}
                className="flex h-8 w-full items-center gap-2 rounded-6 px-2 text-left -outline-offset-2 hover:bg-hover narrow:h-11"
              >
                <span className="truncate text-ink">{display_name || user_tag}</span>
                <span className="truncate text-muted text-small">@{user_tag}</span>
              </button>
            </li>
          ))}
        </ul>
      )}
    </FieldGroup>
  )
}

/** The pickers stand at the foot of a form that scrolls. */
function reveal(list: HTMLElement | null): void {
  // As a function outside the component this ref stays the same between renders, so React calls it
  // when the list appears and, with null, when it goes, not at every keystroke. 'nearest' scrolls
  // no further than needed.
  list?.scrollIntoView({ block: 'nearest' })
}
