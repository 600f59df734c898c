/*
 * Searches colleagues and stores a chosen one as a personal contact. The typed text goes up
 * through onQuery and comes back as query; its trimmed form drives usePeopleSearch, whose result
 * becomes the rows. Adding goes through createContact, and the stored record is handed to onAdded
 * before the user is told.
 */
import { IdCard } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { searchColleagues } from '~/foundation/people-search/search-colleagues'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import type { FoundUser } from '~/platform/bridge/core'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { InitialsCircle } from '../ContactMarks'
import { firstCharacter } from '../display'
import { failsWith, type Notify } from '../notices'
import { createContact } from '../service'

interface StaffDirectoryProps {
  /** Held by the view, so that it outlasts a look at another filter. */
  query: string
  onQuery(query: string): void
  /**
   * Called with the record the server answered, not with the fields that were sent.
   */
  onAdded(stored: ContactRecord): void
  notify: Notify
}

/**
 * Defined outside the component, so that the hook gets the same object on each render.
 */
const staffSearch = { search: searchColleagues, delayMs: 220 }

/** Finds colleagues, to put them into one's own address book. */
export function StaffDirectory({ query, onQuery, onAdded, notify }: StaffDirectoryProps) {
  // A field with nothing but spaces counts as empty and gives null; ' 김 ' asks for '김'.
  const asked = query.trim() || null
  const { people, isSearching, ...load } = usePeopleSearch(asked, staffSearch)
  // Drops the people while a search runs or the field is blank, so that results of an earlier text
  // are neither shown nor added under a new one.
  const found = asked && !isSearching ? people : []
  // Keyed by user_tag, so that only the button of the person being added shows as busy.
  const add = useAction(
    async ({ email, display_name }: FoundUser) => {
      // onAdded and the message come after the await: a failed create skips both and is told
      // through failsWith. An empty display name is stored as null.
      onAdded(await createContact('personal', { email, name: display_name || null, tags: ['직원'] }))
      notify(`${display_name || email} 님을 주소록에 추가했습니다`, 'success')
    },
    { keyOf: (user) => user.user_tag, ...failsWith(notify, '추가 실패: ') },
  )

  return (
    <>
      <SearchField autoFocus placeholder="직원 이름·이메일 검색" value={query} onSearch={onQuery} className="px-4 py-2" />
      {isSearching && <Loading text="검색 중…" />}
      <LoadFailure load={load} />
      {!isSearching && !load.error && found.length === 0 && (
        <EmptyState icon={<IdCard />} title={asked ? '검색 결과가 없습니다' : '사내 직원을 검색해 주소록에 추가하세요'} />
      )}
      {found.length > 0 && (
        <ul aria-label="직원 목록" className="min-h-0 flex-1 overflow-y-auto">
          {found.map((user) => (
            <StaffRow key={user.user_tag} user={user} isAdding={add.busyKeys.includes(user.user_tag)} onAdd={() => add.run(user)} />
          ))}
        </ul>
      )}
    </>
  )
}

/**
 * Without a display name the row shows the user_tag. Without an email the button is disabled,
 * because the contact is created from the email and the name, and the button's title says why.
 */
function StaffRow({ user, isAdding, onAdd }: { user: FoundUser; isAdding: boolean; onAdd(): void }) {
  const name = user.display_name || user.user_tag
  return (
    <li className="flex h-14 items-center gap-3 px-4">
      <InitialsCircle initials={firstCharacter(name)} tint="bg-well text-soft" />
      <div className="min-w-0 flex-1">
        <p className="truncate font-medium text-ink">{name}</p>
        <p className="truncate text-muted text-small">{user.email || '이메일 없음'}</p>
      </div>
      <Button
        variant="secondary"
        size="small"
        title={user.email ? '주소록에 추가' : '이메일이 없어 추가할 수 없습니다'}
        disabled={!user.email}
        busy={isAdding}
        onClick={onAdd}
      >
        추가
      </Button>
    </li>
  )
}
