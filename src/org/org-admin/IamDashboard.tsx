/*
 * Shows member counts by status, the roles, and the rights of the signed-in user. Counts and roles
 * are loaded separately, each with its own LoadFailure, so one can fail while the other is shown.
 * The user's own rights arrive ready in me and need no request here. The card for all members asks
 * the parent to switch to the members tab.
 */
import { MailPlus, Shield, UserCheck, Users, UserX } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { EmptyNote } from '~/foundation/dashboard/EmptyNote'
import { KpiCard } from '~/foundation/dashboard/KpiCard'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { LabelValueRow } from '~/foundation/kit/lists/LabelValueRow'
import { InlineCode } from '~/foundation/kit/marks/InlineCode'
import { Tag } from '~/foundation/kit/marks/Tag'
import { PageBody } from '~/foundation/kit/page/Page'
import type { IamRole, IamWhoami } from './iam/records'
import { grantsEverything } from './iam/rights'
import { iamApi } from './iam/service'

const mostKeysShown = 16

/**
 * Only total is read, so the limit of 1 keeps the list that comes with it short. Without a status
 * the total is taken as the count of all members.
 */
const countMembers = async (status?: string) => (await iamApi.members({ status, limit: 1 })).total

/**
 * The five counts are requested at once, and one failing request fails them all, as Promise.all
 * rejects with the first. Suspended and deactivated members are added up for one card: 2 and 3
 * make a resting of 5.
 */
async function countByStatus() {
  // The order must match the names in the destructuring below, because Promise.all returns its
  // results in the order of its input.
  const statuses = [undefined, 'active', 'invited', 'suspended', 'deactivated']
  const [all = 0, active = 0, invited = 0, suspended = 0, deactivated = 0] = await Promise.all(statuses.map(countMembers))
  return { all, active, invited, resting: suspended + deactivated }
}

interface IamDashboardProps {
  me: IamWhoami
  onSelectTab(key: 'members'): void
}

export function IamDashboard({ me, onSelectTab }: IamDashboardProps) {
  const members = useLoad('members', countByStatus)
  const roles = useLoad('roles', iamApi.roles)
  // Until the counts arrive the default parameter gives '0'. With an error each card shows a dash,
  // whatever data is held, so that a failed load does not pass for a count.
  const figure = (count = 0) => (members.error === undefined ? String(count) : '—')
  return (
    <PageBody>
      <LoadFailure load={members} />
      <div className="grid @2xl:grid-cols-4 grid-cols-2 gap-3">
        <KpiCard icon={<Users size={18} />} label="전체 회원" value={figure(members.data?.all)} onClick={() => onSelectTab('members')} />
        <KpiCard icon={<UserCheck size={18} />} label="활성" value={figure(members.data?.active)} tone="emerald" />
        <KpiCard icon={<MailPlus size={18} />} label="초대 중" value={figure(members.data?.invited)} tone="sky" />
        <KpiCard icon={<UserX size={18} />} label="정지·비활성" value={figure(members.data?.resting)} tone="rose" />
      </div>
      <div className="grid @2xl:grid-cols-2 gap-3">
        <RolesCard load={roles} />
        <MyRightsCard me={me} />
      </div>
    </PageBody>
  )
}

/**
 * The subtitle is the number of roles once they are there, '…' during a load without data, and
 * absent when that load has ended without any. The empty note needs an array of length 0, so it
 * stays away while roles is undefined. A role that grants everything shows '전권' instead of its
 * number of permissions.
 */
function RolesCard({ load }: { load: Load<IamRole[]> }) {
  const roles = load.data
  return (
    <SectionCard title="역할" subtitle={roles ? `${roles.length}개` : load.isLoading ? '…' : undefined}>
      <LoadFailure load={load} />
      {roles?.length === 0 && <EmptyNote text="역할 없음" />}
      <ul>
        {roles?.map((role) => (
          <li key={role.id} className="flex h-8 items-center gap-2">
            <Shield size={16} className="text-faint" />
            <span className="truncate text-ink">{role.name}</span>
            {role.system && <Tag>시스템</Tag>}
            <span className="ml-auto shrink-0 text-muted text-small">
              {grantsEverything(role) ? '전권' : `${role.permissions.length}개 권한`}
            </span>
          </li>
        ))}
      </ul>
    </SectionCard>
  )
}

/**
 * The || operator also catches empty strings: an entry with an empty name shows its slug, and an
 * empty list, which joins to an empty string, shows the dash.
 */
const namesOf = (entries: IamWhoami['teams']) => entries.map(({ name, slug }) => name || slug).join(', ') || '—'

function MyRightsCard({ me }: { me: IamWhoami }) {
  // Zero or negative when all the keys fit. With 20 keys it is 4, giving 16 chips and '+4'; with
  // 16 keys it is 0 and no chip is added.
  const further = me.permissions.length - mostKeysShown
  // A super user gets one chip in place of the list. The chip texts double as React keys, so the
  // permissions must not repeat.
  const chips = me.is_super ? ['* 전체 권한'] : [...me.permissions.slice(0, mostKeysShown), ...(further > 0 ? [`+${further}`] : [])]
  return (
    <SectionCard title="내 권한" subtitle={me.is_super ? '전권(super)' : `${me.permissions.length}개`}>
      <dl>
        <LabelValueRow label="계정">
          {me.display_name} · {me.user_kind}
        </LabelValueRow>
        <LabelValueRow label="소속 팀">{namesOf(me.teams)}</LabelValueRow>
        <LabelValueRow label="소속 그룹">{namesOf(me.groups)}</LabelValueRow>
      </dl>
      <div className="mt-3 flex flex-wrap gap-1.5 text-small">
        {chips.map((chip) => (
          <InlineCode key={chip}>{chip}</InlineCode>
        ))}
      </div>
    </SectionCard>
  )
}
