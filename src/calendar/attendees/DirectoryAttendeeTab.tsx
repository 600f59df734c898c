import { Search } from 'lucide-react'
import { useState } from 'react'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { formatUserLabel } from '~/foundation/people-search/person-match'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { useAppStore } from '~/foundation/store/app-store'
import { AttendeeSearchRow } from './AttendeeSearchRow'
import type { AttendeeTabProps } from './attendee'

export function DirectoryAttendeeTab({ existingKeys, onAdd }: AttendeeTabProps) {
  const [typed, setTyped] = useState('')
  const myTag = useAppStore((state) => state.settings?.user_tag)
  const query = typed.trim()
  const { people, isSearching } = usePeopleSearch(query, { search: (text) => api.searchUsers(text, 100), delayMs: query ? 200 : 0 })
  const others = people.filter((person) => person.user_tag !== myTag)
  return (
    <>
      <TextField
        autoFocus
        aria-label="직원 검색"
        placeholder="이름·초성(ㄴㄷㄹ)·이메일로 검색 (비우면 전체)"
        autoComplete="off"
        startElement={<Search size={16} />}
        endElement={isSearching && <Spinner />}
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
      />
      <div className="-mx-2 min-h-0 flex-1 overflow-y-auto">
        {others.map((person) => (
          <AttendeeSearchRow
            key={person.user_tag}
            person={person}
            detail={formatUserLabel(person)}
            isAdded={existingKeys.has(person.user_tag)}
            onAdd={onAdd}
          />
        ))}
        {!isSearching && others.length === 0 && (
          <p className="py-10 text-center text-muted">{query ? '검색 결과가 없습니다' : '표시할 직원이 없습니다'}</p>
        )}
      </div>
    </>
  )
}
