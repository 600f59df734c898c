/*
 * Renders who a member is and the facts held about them, as controls where the viewer may change
 * them and as plain text elsewhere. Each control turns a choice into a write from member-writes
 * and passes it to the shared write function, while isBusy disables them all until it has
 * finished. No choice is kept locally: the values come from the member passed in, so a control
 * shows a new value once a new member comes down.
 */
import { Award, Crown } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatDateNumeric } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { accountTypeLabels, assignableAccountTypes, choosableStatuses, labelOf, memberStatusLabel, userKindLabel } from '../iam/labels'
import type { IamMemberDetail } from '../iam/records'
import type { Writes } from '../iam/use-writes'
import { KeyText, MemberStatusBadge, PositionBadge } from '../pieces/badges'
import { changeAccountType, changeGrade, changeStatus, offboard, reinstate } from './member-writes'

interface MemberProps {
  member: IamMemberDetail['member']
  writes: Writes
}

interface StoredChoiceProps {
  label: string
  value: string
  /**
   * May lack the current value; the component adds it, so callers pass just what can be chosen.
   */
  offered: readonly string[]
  nameOf(value: string): string
  disabled: boolean
  className?: string
  onChoose(value: string): unknown
}

/** Always shows what the server holds, as a last entry where that is not on offer. */
function StoredChoice({ label, value, offered, nameOf, onChoose, ...select }: StoredChoiceProps) {
  // A Set keeps the first place of each entry, so a value on offer is not listed twice or moved.
  // Offered '' and 사원, a stored 사원 leaves two entries, while a stored 매니저 is added as a third.
  // Without it the select would have no option matching its value.
  const values = [...new Set([...offered, value])]
  return (
    <SelectField {...select} actsAtOnce aria-label={label} value={value} onChange={(event) => onChoose(event.target.value)}>
      {optionsOf(values.map((choice) => [choice, nameOf(choice)]))}
    </SelectField>
  )
}

/**
 * Without the right the status is not shown here at all, not even as text.
 */
export function MemberIdentity({ member, mayDeactivate, writes }: MemberProps & { mayDeactivate: boolean }) {
  return (
    <div className="flex flex-wrap items-center justify-between gap-2">
      <p className="flex min-w-0 flex-wrap items-baseline gap-x-1.5 text-muted text-small">
        <KeyText>{member.user_tag}</KeyText>
        {member.email && <span>{member.email}</span>}
        <span>· {userKindLabel(member.user_kind)}</span>
      </p>
      {mayDeactivate && (
        <div className="flex items-center gap-2">
          <StatusControls member={member} writes={writes} />
        </div>
      )}
    </div>
  )
}

function StatusControls({ member, writes: { write, isBusy } }: MemberProps) {
  // A departed member gets no status choice: the way back offered here is reinstatement, which is
  // a call of its own and not a status patch. The date is left out when departed_at is undefined.
  if (member.status === 'departed') {
    return (
      <>
        <span className="text-muted">
          <MemberStatusBadge status="departed" />
          {member.departed_at !== undefined && ` · ${formatDateNumeric(new Date(member.departed_at))}`}
        </span>
        <Button disabled={isBusy} onClick={() => void write(reinstate(member))}>
          재입사
        </Button>
      </>
    )
  }
  // Choosing a status sends it without a question, whereas 퇴사 처리 carries one, since it also ends
  // leads and device connections.
  return (
    <>
      <span className="text-muted text-small">상태</span>
      <StoredChoice
        label="상태"
        value={member.status}
        offered={choosableStatuses}
        nameOf={memberStatusLabel}
        disabled={isBusy}
        onChoose={(status) => write(changeStatus(member, status))}
      />
      <Button variant="plain-danger" disabled={isBusy} onClick={() => void write(offboard(member))}>
        퇴사 처리
      </Button>
    </>
  )
}

/**
 * An empty grade is a real choice, the one that clears it, and needs a name both in the select and
 * in the read-only text.
 */
const gradeName = (grade: string) => grade || '미지정'
const accountTypeName = (type: string) => labelOf(accountTypeLabels, type)
const hrFeedHint = 'Kestrom(경영관리) 인사카드 연동 회원 — 직급·입사일·재직상태는 Kestrom에서 관리되며 10분마다 자동 반영됩니다.'

export function MemberFacts({
  member,
  grades,
  mayEdit,
  writes: { write, isBusy },
}: MemberProps & { grades: readonly string[]; mayEdit: boolean }) {
  // A member with an employee_ref has the grade as text even for a viewer who may edit, because
  // the HR feed sets it; the account type stays editable. With the reference B7 and the right
  // members.edit, the one select left is 계정 유형. The position is never editable here and points to
  // its own tab instead.
  return (
    <div>
      <dl className="grid grid-cols-3 gap-3 rounded-8 border border-line p-3 narrow:grid-cols-1">
        <Fact icon={<Award size={14} />} label="직급">
          {mayEdit && !member.employee_ref ? (
            <StoredChoice
              label="직급"
              className="w-full"
              value={member.grade}
              offered={['', ...grades]}
              nameOf={gradeName}
              disabled={isBusy}
              onChoose={(grade) => write(changeGrade(member, grade))}
            />
          ) : (
            <span>{gradeName(member.grade)}</span>
          )}
          {member.employee_ref && (
            <Tag tone="indigo" className="max-w-full whitespace-normal!" {...tooltip(hrFeedHint)}>
              🔗 Kestrom 관리 · 사번 {member.employee_ref}
            </Tag>
          )}
        </Fact>
        <Fact icon={<Crown size={14} />} label="직책">
          <PositionBadge position={member.position} label={member.position_label} />
          {member.lead_team_name && <span>· {member.lead_team_name}</span>}
          <span className="text-caption text-muted">(‘직책’ 탭에서 지정)</span>
        </Fact>
        <Fact label="계정 유형">
          {mayEdit ? (
            <StoredChoice
              label="계정 유형"
              className="w-full"
              value={member.account_type}
              offered={assignableAccountTypes}
              nameOf={accountTypeName}
              disabled={isBusy}
              onChoose={(type) => write(changeAccountType(member, type))}
            />
          ) : (
            accountTypeName(member.account_type)
          )}
        </Fact>
      </dl>
      {member.account_type !== 'employee' && (
        <NoticeStrip className="mt-2">비직원 계정 — 필독 확인·서명 등 직원 대상 기능에서 자동 제외됩니다.</NoticeStrip>
      )}
    </div>
  )
}

/**
 * Makes one dt and dd pair, wrapped in a div as HTML allows inside a dl; it must therefore stand
 * directly in the list.
 */
function Fact({ icon, label, children }: { icon?: ReactNode; label: string; children: ReactNode }) {
  return (
    <div className="min-w-0">
      <dt className="mb-1 flex items-center gap-1 font-medium text-small text-soft">
        {icon}
        {label}
      </dt>
      <dd className="flex min-h-8 flex-wrap items-center gap-x-1.5 text-ink">{children}</dd>
    </div>
  )
}
