import { useEffect, useRef, useState } from 'react'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { FoundPersonRow } from '~/foundation/people-search/FoundPersonRow'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import type { ApprovalReference } from '~/platform/bridge/tool-records/approvals'
import { searchApprovalUsers } from '../service'

interface UserSearchProps {
  placeholder: string
  /** Those who are found but can't be picked. */
  takenTags?: string[]
  onPick(user: ApprovalReference): void
}

/** Finds one colleague after the other: a pick empties the field and leaves the focus in it. */
export function UserSearch({ placeholder, takenTags, onPick }: UserSearchProps) {
  const [text, setText] = useState('')
  const inputRef = useRef<HTMLInputElement>(null)
  const query = text.trim()
  const { people } = usePeopleSearch(query || null, { search: searchApprovalUsers, delayMs: 250 })
  const found = query ? people : []
  const boxRef = useRef<HTMLDivElement>(null)
  // At the foot of the form the results would open below what is seen.
  useEffect(() => {
    if (found.length > 0) boxRef.current?.scrollIntoView({ block: 'nearest' })
  }, [found.length])
  return (
    <div ref={boxRef}>
      <SearchField ref={inputRef} placeholder={placeholder} value={text} onSearch={setText} />
      {found.length > 0 && (
        <div className="mt-1 max-h-52 overflow-y-auto rounded-8 border border-line-strong p-1">
          {found.map((person) => (
            <FoundPersonRow
              key={person.user_tag}
              person={person}
              query={query}
              disabled={takenTags?.includes(person.user_tag)}
              onPick={() => {
                onPick({ tag: person.user_tag, name: person.display_name || person.user_tag })
                setText('')
                inputRef.current?.focus()
              }}
            />
          ))}
        </div>
      )}
    </div>
  )
}
