/*
 * Loads who the user is, then shows the leave tabs that their rights allow, all for one chosen
 * year. LeaveTabs owns the year and a refresh count, and passes both to the tabs as scope. The
 * poll, the leaveChanged signal, the refresh button and changes made here all raise that count.
 * The request dialog also hangs here and not in a tab, since the header, the calendar and the
 * user's own list can each open it.
 */
import { CalendarDays, ChevronLeft, ChevronRight, Plus, ShieldCheck, User, Users } from 'lucide-react'
import { useState } from 'react'
import { usePolling } from '~/foundation/async/polling'
import { useLoad } from '~/foundation/async/use-load'
import { useSubscription } from '~/foundation/async/use-subscription'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { TabItem } from '~/foundation/kit/tabs/tabs'
import { UnderlinedTabs } from '~/foundation/kit/tabs/UnderlinedTabs'
import type { PluginContext } from '~/foundation/plugins/context'
import { LeaveCalendarTab } from './calendar/LeaveCalendarTab'
import { MyLeaveTab } from './mine/MyLeaveTab'
import { LeaveAdminTab } from './organisation/LeaveAdminTab'
import { LeaveRosterTab } from './organisation/LeaveRosterTab'
import type { LeaveWhoami } from './records'
import { LeaveRequestDialog } from './request/LeaveRequestDialog'
import type { LeaveForm, LeaveFormStart } from './request/leave-form'
import { currentKstYear } from './rules'
import { leaveApi, leaveChanged } from './service'
import { type Notify, useYearLoad } from './use-year-load'

/** No event tells of a colleague's leave. */
const refreshEveryMs = 90_000

/**
 * The chosen key is also the React key of PageBody, and only that tab's component is rendered. A
 * switch therefore mounts the body anew, and what a tab keeps in its own state is gone; whatever
 * must outlast a switch belongs in LeaveTabs.
 */
type Tab = 'calendar' | 'mine' | 'roster' | 'admin'

const everybodysTabs: TabItem<Tab>[] = [
  { key: 'calendar', label: '달력', icon: <CalendarDays size={14} /> },
  { key: 'mine', label: '내 휴가', icon: <User size={14} /> },
  { key: 'roster', label: '명단·통계', icon: <Users size={14} /> },
]
const adminTab: TabItem<Tab> = { key: 'admin', label: '승인·관리', icon: <ShieldCheck size={14} /> }

export function LeaveManagementView({ ctx }: { ctx: PluginContext }) {
  const { data: me, error, reload } = useLoad('whoami', leaveApi.whoami)
  // Data is tested before the error, so the tabs stay up for as long as there is an answer to
  // show.
  if (me) return <LeaveTabs me={me} notify={ctx.notify} />
  return <Page>{error === undefined ? <Loading /> : <ErrorState title={`불러오지 못했습니다: ${error}`} onRetry={reload} />}</Page>
}

function LeaveTabs({ me, notify }: { me: LeaveWhoami; notify: Notify }) {
  const [tab, setTab] = useState<Tab>('calendar')
  // The function is passed, not called, so React runs it for the first render only. A view left
  // open over New Year stays on its year until someone changes it.
  const [year, setYear] = useState(currentKstYear)
  const [refreshCount, setRefreshCount] = useState(0)
  // Counts presses of the button alone, whereas refreshCount also rises with polls and signals.
  // The admin tab gets both, and can so tell a wish of the user from a refresh in the background.
  const [refreshPresses, setRefreshPresses] = useState(0)
  const [dialog, setDialog] = useState<LeaveFormStart | null>(null)
  /** The last plan that a form has saved or found changed, until the list has loaded again. */
  const [newest, setNewest] = useState<{ id: string; form: LeaveForm }>()
  const scope = { year, refreshCount }
  // Counts up from the latest state and not from the value of some render, so a poll and a signal
  // that arrive together, or through an older closure, are both counted.
  const refresh = () => setRefreshCount((count) => count + 1)
  usePolling(refresh, refreshEveryMs)
  useSubscription(leaveChanged.listen, refresh)
  // For changes made in this view: it tells the other listeners and loads again here. What is
  // heard through leaveChanged goes to refresh alone, so that hearing a change never sends
  // another.
  const onChanged = () => {
    leaveChanged.send()
    refresh()
  }

  // The hook runs for everybody, as hooks must not be conditional; someone who can't approve gets
  // an empty list without a request.
  const pending = useYearLoad(scope, async (year) => (me.can_approve ? leaveApi.requests('pending', year) : []))
  // After a failure the badge shows 0 even if an earlier list is still at hand, so that it doesn't
  // call attention to an outdated number.
  const count = pending.error === undefined ? (pending.data?.length ?? 0) : 0
  // Either right brings the admin tab. With can_admin alone the count stays 0 and the tab draws no
  // attention.
  const tabs = me.can_approve || me.can_admin ? [...everybodysTabs, { ...adminTab, count, attention: count > 0 }] : everybodysTabs
  const requestNew = me.can_request ? () => setDialog({}) : undefined

  return (
    <Page>
      <div className="flex shrink-0 flex-wrap-reverse items-start gap-x-3 px-5 shadow-[inset_0_-1px_var(--color-line)] narrow:px-4">
        <UnderlinedTabs label="연차·휴가" items={tabs} selected={tab} onSelect={setTab} className="grow" />
        <div className="flex items-center gap-0.5 pb-1.5 narrow:w-full narrow:pb-0">
          <IconButton label="이전 연도" onClick={() => setYear(year - 1)}>
            <ChevronLeft />
          </IconButton>
          <span className="font-semibold text-ink">{year}년</span>
          <IconButton label="다음 연도" onClick={() => setYear(year + 1)}>
            <ChevronRight />
          </IconButton>
          <RefreshButton
            loading={false}
            className="ml-auto"
            onClick={() => {
              // Raised together with refreshCount in refresh, so a press reloads the other tabs
              // just as a poll does.
              setRefreshPresses(refreshPresses + 1)
              refresh()
            }}
          />
          {requestNew && (
            <Button variant="primary" icon={<Plus size={14} />} className="ml-1" onClick={requestNew}>
              휴가 신청
            </Button>
          )}
        </div>
      </div>
      <PageBody key={tab}>
        {tab === 'calendar' && (
          <LeaveCalendarTab {...scope} me={me} onRequest={me.can_request ? (start, end) => setDialog({ start, end }) : undefined} />
        )}
        {tab === 'mine' && (
          <MyLeaveTab
            {...scope}
            notify={notify}
            onNew={requestNew}
            onEdit={(edited) => setDialog({ edited, newest: newest?.id === edited.id ? newest.form : undefined })}
            onLoaded={() => setNewest(undefined)}
            onChanged={onChanged}
          />
        )}
        {tab === 'roster' && <LeaveRosterTab {...scope} notify={notify} />}
        {tab === 'admin' && <LeaveAdminTab {...scope} refreshPresses={refreshPresses} me={me} notify={notify} onChanged={onChanged} />}
      </PageBody>
      {dialog && (
        <LeaveRequestDialog
          {...dialog}
          year={year}
          notify={notify}
          onClose={() => setDialog(null)}
          onNewest={(id, form) => {
            // The id is kept with the form because onEdit hands the form on only for the same
            // request: after a save of "a", opening "b" gets undefined. The refresh makes the list
            // load, and its onLoaded then clears this.
            setNewest({ id, form })
            refresh()
          }}
          onSaved={(leaveYear) => {
            setDialog(null)
            // Under another year what was just asked for would look lost.
            setYear(leaveYear)
            // Comes with the change of year, so the tabs load for the year of the leave: a scope
            // of year 2025 and count 3 becomes 2026 and 4.
            onChanged()
          }}
        />
      )}
    </Page>
  )
}
