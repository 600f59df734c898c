/*
 * Shows the roles assigned to a member and the permissions that result from them. Assigning and
 * revoking go through the shared writes and appear only for a viewer with the right; the
 * permissions are read-only. Neither part alters its own list after a change: both draw what the
 * detail passed in holds.
 */
import { Shield } from 'lucide-react'
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { entryOf } from '~/foundation/store/entry-of'
import type { IamMemberDetail, IamRole } from '../iam/records'
import type { Writes } from '../iam/use-writes'
import { RemoveButton } from '../pieces/BoundedList'
import { EmptyBox, Section } from '../pieces/sections'
import { slugOptions } from '../pieces/slug-options'
import { assignRole, revokeRole } from './member-writes'

interface MemberRolesProps {
  detail: IamMemberDetail
  roles: readonly IamRole[]
  /**
   * Governs both the remove buttons and the row for adding a role; the assignments themselves are
   * listed either way.
   */
  mayAssign: boolean
  writes: Writes
}

/**
 * Revoking goes by assignment_id and not by role, because an assignment also has a scope and an
 * effect, and these tell apart two rows of the same role.
 */
export function MemberRoles({ detail: { member, assignments }, roles, mayAssign, writes: { write, isBusy } }: MemberRolesProps) {
  // Empty means that nothing is chosen, which keeps the button 부여 disabled.
  const [chosen, setChosen] = useState('')
  const assign = async () => {
    // The choice is cleared only when write reports success, so after a refusal the role is still
    // selected and can be sent again.
    if (await write(assignRole(member, chosen))) setChosen('')
  }
  return (
    <Section title="역할">
      {assignments.length === 0 && <EmptyBox>배정된 역할 없음</EmptyBox>}
      <ul className="empty:hidden">
        {assignments.map(({ assignment_id, role_name, role_slug, scope_type, effect }) => (
          <li key={assignment_id} className="has-row-controls -mx-2 flex min-h-8 items-center gap-2 rounded-6 px-2 hover:bg-sunken">
            <Shield size={16} className="text-faint" />
            <span className="truncate text-ink">{role_name || role_slug}</span>
            {scope_type === 'team' && <Tag tone="sky">팀 스코프</Tag>}
            {effect === 'deny' && <Tag tone="rose">deny</Tag>}
            {mayAssign && <RemoveButton label="회수" disabled={isBusy} onClick={() => write(revokeRole(member, assignment_id))} />}
          </li>
        ))}
      </ul>
      {mayAssign && (
        <div className="flex gap-1.5">
          <SelectField aria-label="부여할 역할" className="w-full" value={chosen} onChange={(event) => setChosen(event.target.value)}>
            {slugOptions('역할 선택…', roles)}
          </SelectField>
          <Button variant="primary" disabled={!chosen || isBusy} onClick={() => void assign()}>
            부여
          </Button>
        </div>
      )}
    </Section>
  )
}

export function EffectivePermissions({ effective: { permissions, sources, denies } }: Pick<IamMemberDetail, 'effective'>) {
  // The keys are sorted into a new array by toSorted, which leaves the loaded detail as it was; a
  // plain sort would reorder it during rendering. Denies are listed apart, below the permissions.
  return (
    <Section title={`유효 권한 (${permissions.length}개 · IAM 기준)`}>
      {permissions.length === 0 ? (
        <EmptyBox>권한 없음</EmptyBox>
      ) : (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
        <ul tabIndex={0} className="max-h-48 divide-y divide-well overflow-y-auto rounded-8 border border-line text-small">
          {permissions.toSorted().map((key) => {
            // Names what grants the key, joined as in 'admin, hr'. Without an entry it is
            // undefined, and with an empty one it is '', so the row tests it with || and shows a
            // dash in both cases.
            const from = entryOf(sources, key)?.join(', ')
            return (
              <li key={key} className="flex justify-between gap-3 px-3 py-1">
                <span className="shrink-0 font-mono text-ink">{key}</span>
                <span className="truncate text-muted" {...tooltip(from)}>
                  {from || '—'}
                </span>
              </li>
            )
          })}
        </ul>
      )}
      {denies.length > 0 && <p className="text-rose-700 text-small">deny: {denies.join(', ')}</p>}
      <p className="text-muted text-small">* 대상의 실시간 Keycloak 역할은 로그인 시 합산됩니다(여기엔 IAM 부여분만 표시).</p>
    </Section>
  )
}
