/*
 * Finds a colleague by what is typed and hands the picked one to the caller. The trimmed text goes
 * to usePeopleSearch, which gets the search function and a delay; what it finds is filtered before
 * it becomes rows. A pick does not close the dialog: the caller has to take it away, as AddClock
 * does by moving on to the zone step.
 */
import { Search } from 'lucide-react'
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { TextField } from '~/foundation/kit/fields/TextField'
import { Spinner } from '~/foundation/kit/states/Spinner'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { FoundPersonRow } from '~/foundation/people-search/FoundPersonRow'
import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { useAppStore } from '~/foundation/store/app-store'
import type { FoundUser } from '~/platform/bridge/core'

/**
 * An empty query is answered here with an empty list, without a search. It stands outside the
 * component, so that each render passes the same function.
 */
const search = async (query: string) => (query ? searchColleagues(query) : [])

interface ClockUserPickerDialogProps {
  title?: string
  description?: string
  placeholder?: string
  /** The signed-in user is left out anyway. */
  excludedTags: string[]
  onPick(user: FoundUser): void
  onClose(): void
}

export function ClockUserPickerDialog(props: ClockUserPickerDialogProps) {
  const { title = '사용자 선택', description, placeholder = '이름·초성(ㄴㄷㄹ)·이메일로 검색', excludedTags, onPick, onClose } = props
  // Undefined while there are no settings; then the filter below leaves nobody out as oneself.
  const myTag = useAppStore((state) => state.settings?.user_tag)
  const [text, setText] = useState('')
  // Spaces alone count as nothing typed, while the field itself keeps them.
  const query = text.trim()
  // Typing waits 200 ms before a search; clearing the field takes effect without a wait.
  const found = usePeopleSearch(query, { search, delayMs: query ? 200 : 0 })
  const isSearching = query !== '' && found.isSearching
  // Tested by the query first, so that people from an earlier search don't stay listed under an
  // emptied field. If the filter removes all that was found, the dialog says that there are no
  // results.
  const people = query ? found.people.filter(({ user_tag }) => user_tag !== myTag && !excludedTags.includes(user_tag)) : []
  return (
    <Modal open size="sm" fromTop icon={<Search size={18} />} title={title} description={description} onClose={onClose}>
      <TextField
        autoFocus
        autoComplete="off"
        enterKeyHint="search"
        aria-label={placeholder}
        placeholder={placeholder}
        value={text}
        onChange={(event) => setText(event.target.value)}
        endElement={isSearching && <Spinner />}
      />
      <div className="mt-2 h-60 overflow-y-auto">
        {people.map((user) => (
          <ClockUserPickRow key={user.user_tag} user={user} query={query} onPick={onPick} />
        ))}
        {query && <LoadFailure load={found} />}
        {people.length === 0 && !isSearching && !(query && found.error) && (
          <p className="py-10 text-center text-muted">{query ? '검색 결과가 없습니다' : '이름이나 이메일을 입력해 검색하세요'}</p>
        )}
      </div>
    </Modal>
  )
}

/**
 * A component of its own because the name comes from a hook, which can't be called inside the map
 * over a list of changing length. Only the row gets the looked-up name: onPick passes the user as
 * found, so a new clock is labelled from that one.
 */
function ClockUserPickRow({ user, query, onPick }: { user: FoundUser; query: string; onPick(user: FoundUser): void }) {
  const name = useDisplayName(user.user_tag, user.display_name)
  return (
    <FoundPersonRow
      person={{ ...user, display_name: name }}
      query={query}
      avatar={<ProfileAvatar tag={user.user_tag} display={user.display_name} sizeClass="size-8" clickable={false} />}
      onPick={() => onPick(user)}
    />
  )
}
