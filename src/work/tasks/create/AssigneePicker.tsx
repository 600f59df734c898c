/*
 * Lets the user pick a colleague, or themselves, as the one who gets a task. The drop-down's query
 * drives the people search, and the people found become its keyed rows, with the user's own row
 * added at the end. Clicks and Enter both go through choose, which reports the pick, clears the
 * note of typed text and closes the list.
 */
import { User } from 'lucide-react'
import { formatUserLabel } from '~/foundation/people-search/person-match'
import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { DropDown } from '~/foundation/pickers/drop-down/DropDown'
import { DropDownNote, DropDownRow } from '~/foundation/pickers/drop-down/DropDownRow'
import { useDropDownList, useKeyedRows } from '~/foundation/pickers/drop-down/drop-down-list'

interface AssigneePickerProps {
  me: string
  /** None makes a personal memo. */
  assignee: string | undefined
  /**
   * Gets undefined when the user picks their own row.
   */
  onChange(assignee: string | undefined): void
  /** Gets what was typed since the last pick: a name that is left there was not picked. */
  onType(text: string): void
}

/**
 * Stands among user tags as the key of the user's own row, so it must differ from all of them.
 */
const ownRow = 'own row'

export const assigneeLabel = (assignee: string | undefined, me: string): string => assignee ?? `${me} (나)`

export function AssigneePicker({ me, assignee, onChange, onType }: AssigneePickerProps) {
  const dropDown = useDropDownList({ keepsQuery: true, onType })
  // A closed list passes null in place of a query, so nothing is searched for until it opens.
  const { people, isSearching, error } = usePeopleSearch(dropDown.isOpen ? dropDown.query : null, {
    search: searchColleagues,
  })
  // The user's own row comes last for the keyboard, so that Enter after typing takes the best match.
  const list = useKeyedRows(dropDown, people.length > 0 ? [...people.map(({ user_tag }) => user_tag), ownRow] : [])
  // The empty text tells the owner that nothing typed is left unpicked; without it a finished pick
  // would still count as an open search.
  const choose = (tag?: string | null) => {
    onChange(tag ?? undefined)
    onType('')
    list.close()
  }
  // The own row is drawn first but has the last index: with three people found they are 0 to 2 and
  // it is 3. On Enter, people[3] is undefined, which chooses the user. With nobody found, Enter
  // does so only while the query is blank, so an unmatched name never silently becomes the user's
  // own task.
  return (
    <DropDown
      list={list}
      icon={<User />}
      label={assigneeLabel(assignee, me)}
      isEmpty={!assignee}
      searchPlaceholder="사용자 검색 (이름 / 태그)"
      isSearching={isSearching}
      count={people.length + 1}
      onEnter={() => (people.length > 0 || !list.query.trim()) && choose(people[list.highlighted]?.user_tag)}
    >
      <DropDownRow list={list} index={people.length} isChosen={!assignee} onChoose={() => choose()}>
        나에게 ({me})
      </DropDownRow>
      <div className="mx-1.5 my-1 border-line border-t" />
      {people.map((person, index) => (
        <DropDownRow
          key={person.user_tag}
          list={list}
          index={index}
          isChosen={person.user_tag === assignee}
          onChoose={() => choose(person.user_tag)}
        >
          <span className="block truncate">
            {person.display_name || person.user_tag}
            {person.display_name && <span className="ml-1.5 font-normal text-muted text-small">{formatUserLabel(person)}</span>}
          </span>
        </DropDownRow>
      ))}
      {error && <DropDownNote>{error}</DropDownNote>}
      {people.length === 0 && list.query.trim() && !isSearching && !error && <DropDownNote>검색 결과 없음</DropDownNote>}
    </DropDown>
  )
}
