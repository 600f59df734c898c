/*
 * Searches colleagues by name and lets the user toggle them in and out of a list of chosen people.
 * Both the query and the list belong to the parent, so they survive when this part is unmounted;
 * typing and picking go up through callbacks and come back as props. Alongside, the parent is told
 * which typed text has not yet led to a pick.
 */
import { Check } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { classes } from '~/foundation/kit/classes'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { Chip } from '~/foundation/kit/marks/Chip'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { FoundPersonRow } from '~/foundation/people-search/FoundPersonRow'
import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { leftToPick } from '~/foundation/pickers/unpicked'
import type { FoundUser } from '~/platform/bridge/core'

interface PeopleChoiceProps {
  query: string
  onQuery(text: string): void
  /** In the order in which they were chosen. */
  chosen: FoundUser[]
  onChange(people: FoundUser[]): void
  /** Gets what was typed since the last pick: a name that is left there was not picked. */
  onType(text: string): void
}

export function PeopleChoice({ query, onQuery, chosen, onChange, onType }: PeopleChoiceProps) {
  // A query of blanks becomes null below, and the result list is hidden as well.
  const wanted = query.trim()
  const { people, isSearching, ...load } = usePeopleSearch(wanted || null, { search: searchColleagues, delayMs: 250 })
  // People are compared by user_tag, because a new search may bring the same person as another
  // object.
  const isChosen = (person: FoundUser) => chosen.some(({ user_tag }) => user_tag === person.user_tag)
  // Removing keeps the order of the rest and adding appends. With A and B chosen, toggling A gives
  // B, and toggling A again gives B, A.
  const toggle = (person: FoundUser) =>
    onChange(isChosen(person) ? chosen.filter(({ user_tag }) => user_tag !== person.user_tag) : [...chosen, person])
  const search = (text: string) => {
    onQuery(text)
    onType(leftToPick(text, chosen))
  }
  // The query stays in the field after a pick, so the noted text has to be cleared here, or the
  // name just picked would still count as unpicked.
  const pick = (person: FoundUser) => {
    toggle(person)
    onType('')
  }

  return (
    <div className="flex flex-col gap-2 p-1.5">
      <SearchField autoFocus placeholder="이름으로 검색" value={query} onSearch={search} />
      <div className="flex flex-wrap gap-1 empty:hidden">
        {chosen.map((person) => (
          <Chip key={person.user_tag} text={person.display_name || person.user_tag} onRemove={() => toggle(person)} />
        ))}
      </div>
      {isSearching && (
        <p className="flex items-center gap-2 text-muted text-small">
          <Spinner />
          검색 중…
        </p>
      )}
      <LoadFailure load={load} />
      {wanted && (
        <ul>
          {people.map((person) => (
            <li key={person.user_tag} className={classes('rounded-6', isChosen(person) && 'bg-accent-row')}>
              <FoundPersonRow
                person={person}
                query={wanted}
                endElement={isChosen(person) && <Check size={16} role="img" aria-label="선택됨" className="text-accent-ink" />}
                onPick={() => pick(person)}
              />
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
