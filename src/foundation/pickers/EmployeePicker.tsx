/*
 * A drop-down field for choosing one colleague or several, with the value held by the caller.
 * `useDropDownList` holds the open state and the query, which `usePeopleSearch` turns into people;
 * their tags in turn key the rows, so that the highlight can stay with a person when the results
 * change. A click on a row and Enter both end in `pick`, while removing a chip goes to `choose`
 * directly. Names of chosen people come from the results or from the profile store, and missing
 * profiles are requested.
 */
import { User } from 'lucide-react'
import { useEffect } from 'react'
import { toggled } from '~/foundation/kit/choices/toggled'
import { Chip } from '~/foundation/kit/marks/Chip'
import { requestProfiles, usePeopleFields } from '~/foundation/people/profiles'
import type { PersonLike } from '~/foundation/people-search/person-match'
import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { entryOf } from '~/foundation/store/entry-of'
import { DropDown } from './drop-down/DropDown'
import { ChosenDot, DropDownNote, DropDownRow } from './drop-down/DropDownRow'
import { useDropDownList, useKeyedRows } from './drop-down/drop-down-list'
import { leftToPick } from './unpicked'

interface CommonProps {
  placeholder?: string
  className?: string
  disabled?: boolean
  /** Gets what was typed since the last pick: a name that is left there was not picked. */
  onType?(text: string): void
}

interface SingleProps extends CommonProps {
  isMulti?: false
  /** The user tag of who is chosen. */
  value: string | null | undefined
  onChange(tag: string): void
}

interface MultiProps extends CommonProps {
  isMulti: true
  value: string | readonly string[] | null | undefined
  onChange(tags: string[]): void
}

/** Chooses one or several colleagues, who are searched for on the server. */
export function EmployeePicker(props: SingleProps | MultiProps) {
  const { isMulti = false, placeholder, className, disabled, onType } = props
  // `chosen` and `personOf` are declared further down, so this callback may run only after the
  // render has got past them, as it does on typing.
  const dropDown = useDropDownList({ onType: (text) => onType?.(leftToPick(text, chosen.map(personOf))) })
  // A closed list passes null in place of a query. The empty query of a fresh opening is searched
  // for without delay, typed text after 200 ms.
  const { people, isSearching, error } = usePeopleSearch(dropDown.isOpen ? dropDown.query : null, {
    search: searchColleagues,
    delayMs: dropDown.query ? 200 : 0,
  })
  const list = useKeyedRows(
    dropDown,
    people.map(({ user_tag }) => user_tag),
  )
  // Brings each form of the value to an array of tags: null and '' give [], 'kim' gives ['kim'],
  // and an array keeps its order but loses empty entries.
  const chosen = [props.value ?? []].flat().filter(Boolean)
  const personOf = usePeople(chosen, people)
  const nameOf = (tag: string) => personOf(tag).display_name || `@${tag}`

  const choose = (tag: string) => {
    // Tests `props.isMulti`, not the variable taken from it, because that is what tells TypeScript
    // which `onChange` it has.
    if (props.isMulti) {
      props.onChange(toggled(chosen, tag))
    } else {
      props.onChange(tag)
      list.close()
    }
  }
  // Choosing from the list also reports the typed text as used up. Chips call `choose` instead,
  // since removing somebody says nothing about what is being typed.
  const pick = (tag: string) => {
    choose(tag)
    onType?.('')
  }
  const onEnter = () => {
    // With no rows there is nobody at the highlighted place, and Enter does nothing.
    const person = people[list.highlighted]
    if (person) pick(person.user_tag)
  }

  return (
    <DropDown
      list={list}
      icon={<User />}
      label={chosen.map(nameOf).join(', ') || placeholder || (isMulti ? '사원(들)을 선택하세요' : '사원을 선택하세요')}
      isEmpty={chosen.length === 0}
      chips={isMulti && chosen.length > 0 && <Chips tags={chosen} nameOf={nameOf} disabled={disabled} onRemove={choose} />}
      searchPlaceholder="사원 이름 또는 아이디 검색..."
      isSearching={isSearching}
      count={people.length}
      onEnter={onEnter}
      disabled={disabled}
      className={className}
      listClassName="max-h-45"
    >
      {people.map((person, index) => {
        // The checkbox in the row merely mirrors this. It is read-only and out of the tab order;
        // the click is handled by the row around it.
        const isChosen = chosen.includes(person.user_tag)
        return (
          <DropDownRow
            key={person.user_tag}
            list={list}
            index={index}
            isChosen={isChosen}
            icon={isMulti && <input type="checkbox" className="checkbox block" checked={isChosen} readOnly tabIndex={-1} />}
            endElement={!isMulti && isChosen && <ChosenDot />}
            onChoose={() => pick(person.user_tag)}
          >
            <Person person={person} />
          </DropDownRow>
        )
      })}
      {error && <DropDownNote>{error}</DropDownNote>}
      {people.length === 0 && !isSearching && !error && <DropDownNote>검색 결과가 없습니다.</DropDownNote>}
    </DropDown>
  )
}

/** Those chosen: as found, or as known otherwise, since they are often not among those searched for next. */
function usePeople(tags: string[], found: readonly PersonLike[]): (tag: string) => PersonLike {
  const profiles = usePeopleFields((state) => state.profiles)
  // Joined to one string because `tags` is a new array on each render: the effect compares strings
  // by value, so it runs again only when the set of unknown tags changes. An empty string means
  // that none is missing.
  const unknown = tags.filter((tag) => !entryOf(profiles, tag)).join('\n')
  useEffect(() => {
    if (unknown) requestProfiles(unknown.split('\n'))
  }, [unknown])
  return (tag) => found.find((person) => person.user_tag === tag) ?? entryOf(profiles, tag) ?? { user_tag: tag }
}

interface ChipsProps {
  tags: string[]
  nameOf(tag: string): string
  disabled?: boolean
  onRemove(tag: string): void
}

function Chips({ tags, nameOf, disabled, onRemove }: ChipsProps) {
  // Lets clicks between the chips through to the button that fills the field beneath them.
  return (
    <span className="pointer-events-none flex min-w-0 flex-1 flex-wrap gap-1">
      {tags.map((tag) => (
        <Chip key={tag} text={nameOf(tag)} disabled={disabled} onRemove={() => onRemove(tag)} />
      ))}
    </span>
  )
}

function Person({ person }: { person: PersonLike }) {
  // The avatar shows the first two characters of this, split by code point so that no surrogate
  // pair is cut: '김민수' gives '김민', and 'kim' gives 'KI'.
  const name = person.display_name || person.user_tag || ''
  return (
    <span className="flex items-center gap-2">
      <span aria-hidden="true" className="grid size-7 shrink-0 place-items-center rounded-full bg-avatar text-avatar-ink text-micro">
        {[...name.trim()].slice(0, 2).join('').toUpperCase()}
      </span>
      <span className="min-w-0 leading-4">
        <span className="block truncate">
          {name} <span className="font-normal text-muted text-small">(@{person.user_tag})</span>
        </span>
        {person.email && <span className="block truncate font-normal text-caption text-muted">{person.email}</span>}
      </span>
    </span>
  )
}
