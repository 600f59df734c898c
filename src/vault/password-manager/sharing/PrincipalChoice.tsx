/*
 * Offers two lists for picking who gets access: users found by a typed search, and roles loaded as
 * a whole. Both hand a pick to the same callback as a finished Principal, so the caller needs to
 * know nothing of user or role records. Neither keeps the choice; the share form holds it and
 * shows a list only while nothing is chosen.
 */
import { useState } from 'react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { VaultUserRow } from '../../secrets/VaultUserRow'
import { listVaultRoles, searchVaultUsers } from '../../service'
import type { Principal } from './grant'

interface ChoiceProps {
  onChoose(principal: Principal): void
}

const listLook = 'max-h-44 overflow-y-auto'

/**
 * With needsVault set, each row also receives the reason why a user without a vault cannot be
 * chosen. The label falls back to user_tag when display_name is empty, so a chosen user has a name
 * to show.
 */
export function UserChoice({ needsVault, onChoose }: ChoiceProps & { needsVault: boolean }) {
  const [query, setQuery] = useState('')
  // What is left in load feeds LoadFailure. An empty list says "no results" only once the search
  // has ended without an error.
  const { people, isSearching, ...load } = usePeopleSearch(query, { search: searchVaultUsers })
  return (
    <div>
      <SearchField autoFocus placeholder="사용자 검색 (이름·아이디·이메일)" value={query} onSearch={setQuery} />
      <div className={`mt-1 ${listLook}`}>
        {people.map((user) => (
          <VaultUserRow
            key={user.user_tag}
            user={user}
            query={query}
            needsVault={needsVault ? '이 사용자는 비밀번호 금고를 아직 설정하지 않아 공유할 수 없습니다' : undefined}
            onPick={() =>
              onChoose({ principalType: 'user', principalId: user.user_tag, principalLabel: user.display_name || user.user_tag })
            }
          />
        ))}
        <LoadFailure load={load} />
        {people.length === 0 && !isSearching && !load.error && <p className="py-3 text-center text-muted text-small">결과 없음</p>}
      </div>
    </div>
  )
}

export function RoleChoice({ onChoose }: ChoiceProps) {
  // Until data arrives, and also when there are no roles, the list simply stays empty.
  const roles = useLoad('vault-roles', listVaultRoles)
  return (
    <div className={listLook}>
      <LoadFailure load={roles} />
      {roles.data?.map(({ id, label }) => (
        <ListRow
          key={id}
          title={
            <>
              {label} <span className="text-muted text-small">{id}</span>
            </>
          }
          onClick={() => onChoose({ principalType: 'role', principalId: id, principalLabel: label })}
        />
      ))}
    </div>
  )
}
