/*
 * Lists who is assigned a role, and lets those with the right revoke an assignment or add one.
 * Revoking and granting both end in a reload of the same list, so the rows come from the server
 * and are not edited locally. Entries that deny the role are listed and marked, but left out of
 * the count.
 */
import { Boxes, User } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Tag } from '~/foundation/kit/marks/Tag'
import { toast } from '~/foundation/toast/toast'
import type { IamGroup } from '../iam/records'
import { iamApi } from '../iam/service'
import { BoundedList, RemoveButton } from '../pieces/BoundedList'
import { EmptyBox, Section } from '../pieces/sections'
import { GrantRoleForm } from './GrantRoleForm'

interface RoleHoldersProps {
  roleSlug: string
  groups: readonly IamGroup[]
  mayAssign: boolean
}

export function RoleHolders({ roleSlug, groups, mayAssign }: RoleHoldersProps) {
  const { data, error, reload } = useLoad({ role_slug: roleSlug }, iamApi.assignments)
  const revoke = useAction(
    async (id: string) => {
      // A refusal throws here, so neither the success message nor the reload follows, and the row
      // stays.
      await iamApi.revokeAssignment(id)
      toast('회수됨', 'success')
      void reload()
    },
    { keyOf: (id) => id },
  )
  // After a failure nothing is known: a count of 0 would tell an administrator that nobody holds the role.
  const grants = error === undefined ? data : undefined
  // Undefined `grants`, while loading or after a failure, gives a title without a number and
  // neither box nor list. An empty list gives 0 and the box. Only `deny` is left out of the count,
  // so an assignment without an effect counts: allow, deny and none make three rows under a 2.
  return (
    <Section title={grants ? `이 역할 보유자 ${grants.filter(({ effect }) => effect !== 'deny').length}` : '이 역할 보유자'}>
      {error !== undefined && <p className="text-rose-700 text-small">보유자를 불러오지 못했습니다.</p>}
      {grants?.length === 0 && <EmptyBox>배정 없음</EmptyBox>}
      {grants && grants.length > 0 && (
        <BoundedList label="보유자 목록" items={grants} itemKey={(grant) => grant.assignment_id}>
          {({ assignment_id, principal_type, principal_id, scope_type, scope_name, effect }) => (
            <>
              {principal_type === 'group' ? <Boxes size={16} className="text-faint" /> : <User size={16} className="text-faint" />}
              <span className="shrink-0 text-muted text-small">{principal_type === 'group' ? '그룹' : '사용자'}</span>
              <span className="truncate text-ink">{principal_id}</span>
              {scope_type === 'team' && <span className="shrink-0 text-muted text-small">({scope_name || '팀'})</span>}
              {effect === 'deny' && <Tag tone="rose">deny</Tag>}
              {mayAssign && <RemoveButton label="회수" onClick={() => revoke.run(assignment_id)} />}
            </>
          )}
        </BoundedList>
      )}
      {mayAssign && <GrantRoleForm roleSlug={roleSlug} groups={groups} onGranted={reload} />}
    </Section>
  )
}
