/*
 * Lets administrators into the organisation console and switches between its tabs. OrgAdminView
 * loads whoami and then shows the first that applies: a failure with a retry button, a loading
 * state, the console, or a refusal. Console keeps the selected tab and passes the loaded me on to
 * the tabs that work with the user's rights.
 */
import { Boxes, Crown, LayoutDashboard, ScrollText, Shield, TriangleAlert, User, Users } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { Page } from '~/foundation/kit/page/Page'
import { PageTabs } from '~/foundation/kit/page/PageTabs'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { Loading } from '~/foundation/kit/states/Loading'
import { ApiError, errorMessage } from '~/platform/bridge/errors'
import { AuditTab } from './audit/AuditTab'
import { GroupsTab } from './groups/GroupsTab'
import { IamDashboard } from './IamDashboard'
import type { IamWhoami } from './iam/records'
import { iamApi } from './iam/service'
import { LeadershipTab } from './leadership/LeadershipTab'
import { MembersTab } from './members/MembersTab'
import { RolesTab } from './roles/RolesTab'
import { useRoleTicks } from './roles/role-ticks'
import { TeamsTab } from './teams/TeamsTab'

/**
 * The const assertion keeps the keys as literal types, from which TabKey is derived. A tab added
 * here can be selected at once, but shows nothing until Console has a line for its key.
 */
const orgAdminTabs = [
  { key: 'dashboard', label: '대시보드', icon: <LayoutDashboard size={14} /> },
  { key: 'members', label: '회원', icon: <User size={14} /> },
  { key: 'teams', label: '팀', icon: <Users size={14} /> },
  { key: 'leadership', label: '직책', icon: <Crown size={14} /> },
  { key: 'groups', label: '그룹', icon: <Boxes size={14} /> },
  { key: 'roles', label: '역할·권한', icon: <Shield size={14} /> },
  { key: 'audit', label: '감사로그', icon: <ScrollText size={14} /> },
] as const

type TabKey = (typeof orgAdminTabs)[number]['key']

/**
 * A 404 is told as the IAM module being switched off, not as a missing page. Other failures go to
 * errorMessage with a general text.
 */
function whoamiFailureText(failure: unknown): string {
  if (failure instanceof ApiError && failure.status === 404) return 'IAM 모듈이 비활성화되어 있습니다.'
  return errorMessage(failure, '권한 정보를 불러오지 못했습니다.')
}

/** Rights are read once: what the user grants themselves here counts from the next opening. */
export function OrgAdminView() {
  const { data: me, error, reload } = useLoad('whoami', iamApi.whoami, { errorText: whoamiFailureText })
  const warning = <TriangleAlert size={20} />
  // Tested before the data, so an error takes the place of the console even if me is held.
  if (error !== undefined)
    return <EmptyState tone="amber" icon={warning} title={error} action={<Button onClick={reload}>다시 시도</Button>} />
  // With no error, a missing me means the answer is still awaited; the is_admin check below needs
  // it to be there.
  if (!me) return <Loading />
  if (me.is_admin) return <Console me={me} />
  return (
    <EmptyState
      tone="amber"
      icon={warning}
      title="접근 권한이 없습니다"
      description="조직 관리 콘솔은 관리자(menu.org-admin.view)만 사용할 수 있습니다."
    />
  )
}

/**
 * One tab is mounted at a time, so leaving a tab drops the state it holds itself.
 */
function Console({ me }: { me: IamWhoami }) {
  const [tab, setTab] = useState<TabKey>('dashboard')
  // Called here and not in RolesTab, so that what the hook keeps outlives a switch to another tab
  // and back.
  const ticks = useRoleTicks()
  return (
    <Page>
      <PageTabs label="조직 관리" items={orgAdminTabs} selected={tab} onSelect={setTab} />
      {tab === 'dashboard' && <IamDashboard me={me} onSelectTab={setTab} />}
      {tab === 'members' && <MembersTab me={me} />}
      {tab === 'teams' && <TeamsTab me={me} />}
      {tab === 'leadership' && <LeadershipTab me={me} />}
      {tab === 'groups' && <GroupsTab me={me} />}
      {tab === 'roles' && <RolesTab me={me} ticks={ticks} />}
      {tab === 'audit' && <AuditTab />}
    </Page>
  )
}
