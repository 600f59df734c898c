/*
 * Searches the directory while the user types and lets the keyboard choose from the results
 * without leaving the field. The trimmed text goes to the search, the signed-in user is taken out
 * of the answer, and those not yet added form the list that the arrow keys walk. Adding somebody,
 * by key or by click, empties the field and the mark for the next search.
 */
import { Search } from 'lucide-react'
import { type KeyboardEvent, useId, useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { TextField } from '~/foundation/kit/fields/TextField'
import { isComposing } from '~/foundation/kit/layers/keys'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { formatUserLabel } from '~/foundation/people-search/person-match'
import { mostColleagues, searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { useAppStore } from '~/foundation/store/app-store'
import { AttendeeSearchRow } from './AttendeeSearchRow'
import { type AttendeeTabProps, colleagueAttendee } from './attendee'

export function DirectoryAttendeeTab({ existingKeys, onAdd }: AttendeeTabProps) {
  const [typed, setTyped] = useState('')
  const myTag = useAppStore((state) => state.settings?.user_tag)
  const query = typed.trim()
  // Typing waits 200 ms before a search, while an empty field, or one with only spaces, asks for
  // the whole list without delay.
  const { people, isSearching, ...load } = usePeopleSearch(query, {
    search: searchColleagues,
    delayMs: query ? 200 : 0,
  })
  const others = people.filter((person) => person.user_tag !== myTag)

  // Enter takes who is marked: the first one found, or whom the arrow keys have reached. Without either nobody is.
  const listId = useId()
  // People already added stay visible as disabled rows, but the arrow keys skip them.
  const addable = others.filter((person) => !existingKeys.has(person.user_tag))
  const [markedTag, mark] = useState<string>()
  // Is -1 when nobody is marked or the marked person is gone. ArrowDown then reaches place 0, and
  // ArrowUp looks at -2, finds nobody and does nothing.
  const markedPlace = addable.findIndex((person) => person.user_tag === markedTag)
  // The fallback to the first person is stored during rendering, which makes React render again at
  // once. That ends there, because the stored tag then equals the marked one.
  const marked = addable[markedPlace] ?? (query ? addable[0] : undefined)
  // A later answer can reorder the list, and Enter must still take who was marked.
  if (marked?.user_tag !== markedTag) mark(marked?.user_tag)

  function search(text: string) {
    setTyped(text)
    mark(undefined)
  }
  const add: AttendeeTabProps['onAdd'] = (...attendees) => {
    onAdd(...attendees)
    search('')
  }
  function onKeyDown(press: KeyboardEvent) {
    // Enter and arrows pressed while a Hangul syllable is being composed belong to the input
    // method; without this, finishing a syllable could add somebody.
    if (isComposing(press.nativeEvent)) return
    const step = { ArrowDown: 1, ArrowUp: -1 }[press.key]
    // There is no wrapping: with three people and the mark at place 2, ArrowDown looks at place 3,
    // finds nobody and leaves the mark alone.
    const next = step && addable[markedPlace + step]
    if (next) {
      mark(next.user_tag)
      document.getElementById(listId + next.user_tag)?.scrollIntoView({ block: 'nearest' })
    }
    if (press.key === 'Enter' && marked) add(colleagueAttendee(marked))
    // Keeps the arrows from moving the text cursor and Enter from submitting a surrounding form,
    // even when nobody is marked.
    if (step || press.key === 'Enter') press.preventDefault()
  }

  return (
    <>
      <TextField
        autoFocus
        aria-label="직원 검색"
        placeholder="이름·초성(ㄴㄷㄹ)·이메일로 검색 (비우면 전체)"
        autoComplete="off"
        enterKeyHint="search"
        role="combobox"
        aria-expanded
        aria-controls={listId}
        aria-activedescendant={marked && listId + marked.user_tag}
        startElement={<Search size={16} />}
        endElement={isSearching && <Spinner />}
        value={typed}
        onChange={(event) => search(event.target.value)}
        onKeyDown={onKeyDown}
      />
      <LoadFailure load={load} />
      <div id={listId} role="listbox" aria-label="직원" className="-mx-2 min-h-0 flex-1 overflow-y-auto">
        {others.map((person) => (
          <AttendeeSearchRow
            key={person.user_tag}
            person={person}
            detail={formatUserLabel(person)}
            isAdded={existingKeys.has(person.user_tag)}
            option={{ id: listId + person.user_tag, isMarked: person === marked }}
            onAdd={add}
          />
        ))}
        {people.length >= mostColleagues && (
          <p className="py-3 text-center text-muted text-small">{mostColleagues}명까지 표시됩니다. 나머지는 이름으로 검색하세요.</p>
        )}
        {!isSearching && !load.error && others.length === 0 && (
          <p className="py-10 text-center text-muted">{query ? '검색 결과가 없습니다' : '표시할 직원이 없습니다'}</p>
        )}
      </div>
    </>
  )
}
