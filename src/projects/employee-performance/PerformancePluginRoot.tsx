/*
 * Asks who the user is and offers the performance screens that go with the role, under tabs. Until
 * the identity has arrived there is only a loading or failure page, so the screens below are
 * rendered with the role known. The chosen tab is local state, and the screens share one `notify`
 * that passes messages to the plugin context.
 */
import { ChartColumn, ClipboardCheck, UserRound, UsersRound } from 'lucide-react'
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { Tag } from '~/foundation/kit/marks/Tag'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { PageTabs } from '~/foundation/kit/page/PageTabs'
import type { TabItem } from '~/foundation/kit/tabs/tabs'
import type { PluginContext } from '~/foundation/plugins/context'
import type { Notify } from './notify'
import type { PerformanceIdentity } from './records'
import { PerformanceFailure, PerformanceLoading } from './screens/frame'
import { MyPerformance } from './screens/MyPerformance'
import { PerformanceAnalytics } from './screens/PerformanceAnalytics'
import { ReviewCycleList } from './screens/ReviewCycleList'
import { TeamPerformance } from './screens/TeamPerformance'
import { performanceApi } from './service'

type Tab = 'me' | 'team' | 'reviews' | 'analytics'

/**
 * HR does not have to manage anybody to get the team and review tabs, but analytics takes `is_hr`
 * alone: a manager outside HR gets `me`, `team` and `reviews`. `me` is offered to everyone, so the
 * tab selected at the start is in the list for each role.
 */
function tabsFor({ is_manager, is_hr }: PerformanceIdentity): TabItem<Tab>[] {
  const tabs: (TabItem<Tab> & { isOffered: boolean })[] = [
    { key: 'me', label: '내 성과', icon: <UserRound size={14} />, isOffered: true },
    { key: 'team', label: is_hr ? '전사' : '팀', icon: <UsersRound size={14} />, isOffered: is_manager || is_hr },
    { key: 'reviews', label: '평가', icon: <ClipboardCheck size={14} />, isOffered: is_manager || is_hr },
    { key: 'analytics', label: '분석', icon: <ChartColumn size={14} />, isOffered: is_hr },
  ]
  return tabs.filter(({ isOffered }) => isOffered)
}

export function PerformancePluginRoot({ ctx }: { ctx: PluginContext }) {
  const { data: identity, error, reload } = useLoad('whoami', performanceApi.whoami)
  const [tab, setTab] = useState<Tab>('me')
  // A message sent without a kind goes out as `info`.
  const notify: Notify = (text, kind = 'info') => ctx.notify(text, kind)

  // Comes before the check of the identity, which is missing after a first failure too; the other
  // way round, the loading page would hide the error and its retry.
  if (error !== undefined) return <PerformanceFailure error={error} onRetry={reload} />
  if (!identity)
    return (
      <Page>
        <PerformanceLoading label="권한 확인 중…" />
      </Page>
    )
  // Somebody who is both HR and manager gets only the HR tag. The body is keyed by the tab, so
  // each change mounts its screen afresh and drops the state of the one before.
  return (
    <Page>
      <PageTabs label="성과 화면" items={tabsFor(identity)} selected={tab} onSelect={setTab}>
        <span className="flex h-7 items-center">
          {identity.is_hr ? <Tag tone="violet">HR</Tag> : identity.is_manager && <Tag tone="sky">관리자</Tag>}
        </span>
      </PageTabs>
      <PageBody key={tab}>
        {tab === 'me' && <MyPerformance notify={notify} />}
        {tab === 'team' && <TeamPerformance identity={identity} notify={notify} />}
        {tab === 'reviews' && <ReviewCycleList identity={identity} notify={notify} />}
        {tab === 'analytics' && <PerformanceAnalytics notify={notify} />}
      </PageBody>
    </Page>
  )
}
