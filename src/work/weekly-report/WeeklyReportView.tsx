/*
 * Puts the weekly report view together around one session, which holds the data, while tab, team
 * and width are kept here. The session is created once, opened after mounting and handed to the
 * header, the editor, the dashboard and the dialogs, which read from it. Writing is saved in three
 * ways from here: the save key, a change of the page's visibility, and closing, which waits for
 * the write. The organisation tab fetches its reports anew each time it is selected.
 */
import { useEffect, useState } from 'react'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { useNarrowerThan } from '~/foundation/kit/page/element-width'
import { Page, PageBody } from '~/foundation/kit/page/Page'
import { ErrorState, ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { PluginContext } from '~/foundation/plugins/context'
import { OrgDashboard } from './dashboard/OrgDashboard'
import { ReportEditor } from './editor/ReportEditor'
import { ReportHeader, type ReportTab } from './header/ReportHeader'
import { ReportDialogs } from './ReportDialogs'
import { createReportSession, type ReportSession } from './session/session'
import { showChannelAction } from './session/submission'
import { useReportState } from './session/use-report-state'

/** With less room the header takes two rows, and the weeks and teams become strips. */
const compactBelow = 760

/**
 * Tells whether Command-Enter was pressed while writing, where it shouldn't open the submit
 * dialog.
 */
const isInField = ({ target }: KeyboardEvent) => target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement

/** By its place too, since a Korean layout reports the key as "ㄴ". */
const isSaveKey = (press: KeyboardEvent) => (press.ctrlKey || press.metaKey) && (press.key.toLowerCase() === 's' || press.code === 'KeyS')

export function WeeklyReportView({ ctx }: { ctx: PluginContext }) {
  // The function form creates the session at mounting and not again at each render; the effects
  // below depend on its staying the same.
  const [session] = useState(() => createReportSession(ctx))
  // What `open` returns is handed to React as the effect's cleanup.
  useEffect(() => session.open(), [session])
  useEffect(() => {
    // A window that is closed, or a phone app that is put away, unmounts nothing.
    const { flush } = session.drafting
    // Fires on hiding and on coming back, and flushes both times. The same function reference is
    // needed to remove the listener.
    document.addEventListener('visibilitychange', flush)
    return () => document.removeEventListener('visibilitychange', flush)
  }, [session])
  const [tab, setTab] = useState<ReportTab>('mine')
  // Kept here and not in `OrgTab`, which unmounts on the other tab, so the chosen team is still
  // there on return.
  const [team, setTeam] = useState<string | null>(null)
  // Measures the header's own box, not the window, so a narrow pane counts as compact on a wide
  // screen.
  const [widthRef, isCompact] = useNarrowerThan(compactBelow)

  useShortcuts((press) => {
    if (isSaveKey(press)) {
      // Keeps the browser from opening its own dialog for saving the page. Saving works inside
      // fields as well, unlike submitting.
      press.preventDefault()
      void session.drafting.saveNow()
    } else if (isCommandEnter(press) && !isInField(press)) {
      press.preventDefault()
      session.openDialog('submit')
    }
  })

  // Under the desktop host the window goes with the tool, and would take an unfinished write along.
  const close = () => void session.drafting.flush().then(ctx.navigation.closePlugin)

  // The tab changes first and the reports follow, so the dashboard can show what is already held
  // in the meantime.
  const selectTab = (next: ReportTab) => {
    setTab(next)
    if (next === 'org') void session.reloadOrgReports()
  }

  // Opens a report only if it is the user's own; for a colleague it gives a notice that points to
  // the channel.
  const openReport = (userTag: string, period: string) => {
    // Read from the store at the press, so this component needn't render again whenever one of
    // these changes.
    const { author, settings, orgReports } = session.store.getState()
    if (userTag === author?.tag) {
      // The week is chosen before the tab changes, so the editor comes up on the right one.
      session.drafting.selectWeek(period)
      setTab('mine')
      return
    }
    const report = orgReports?.find((one) => one.user_tag === userTag && one.period === period)
    // The channel stored with the report comes first, as it may differ from the one in the user's
    // present settings.
    const slug = report?.channel_slug ?? settings?.channelSlug
    if (!report) ctx.notify(`${userTag} 의 ${period} 보고서는 아직 작성되지 않았습니다`)
    else if (slug) ctx.notify(`${userTag} 의 ${period} 보고서는 #${slug} 채널에서 확인하세요`, 'info', showChannelAction(ctx, slug))
  }

  return (
    <Page>
      <div ref={widthRef} className="shrink-0">
        <ReportHeader session={session} tab={tab} team={team} isCompact={isCompact} onSelectTab={selectTab} onClose={close} />
      </div>
      <UnreadParts session={session} />
      <PageBody padded={false}>
        {tab === 'mine' ? (
          <ReportEditor session={session} isCompact={isCompact} />
        ) : (
          <OrgTab session={session} team={team} isCompact={isCompact} onSelectTeam={setTeam} onOpenReport={openReport} />
        )}
      </PageBody>
      <ReportDialogs ctx={ctx} session={session} />
    </Page>
  )
}

/** Says what the header and the week list lack. One strip is enough, since its button asks for everything again. */
function UnreadParts({ session }: { session: ReportSession }) {
  const { settings, weeks } = useReportState(session, 'errors')
  // If both failed, the settings' error is shown, and the text below names the settings to match.
  const error = settings ?? weeks
  if (error === undefined) return null
  return (
    <div className="shrink-0 p-2">
      <ErrorStrip text={`${settings === undefined ? '주차별 상태를' : '설정을'} 불러오지 못했습니다 — ${error}`} onRetry={session.retry} />
    </div>
  )
}

interface OrgTabProps {
  session: ReportSession
  team: string | null
  isCompact: boolean
  onSelectTeam(team: string | null): void
  onOpenReport(userTag: string, period: string): void
}

/**
 * Chooses between error, loading and dashboard, and passes on the remaining props untouched.
 */
function OrgTab({ session, ...dashboard }: OrgTabProps) {
  const reports = useReportState(session, 'orgReports')
  const draftWeeks = useReportState(session, 'draftWeeks')
  const author = useReportState(session, 'author')
  const errors = useReportState(session, 'errors')
  // The author's error goes first, since the dashboard can't be drawn without knowing whose
  // reports are the user's own.
  const error = errors.author ?? errors.orgReports
  if (error !== undefined) return <ErrorState title="조직 보고서를 불러오지 못했습니다" description={error} onRetry={session.retry} />
  // Comes after the error check, because a failed load leaves these empty too and would otherwise
  // seem to load forever.
  if (!reports || !author) return <Loading />
  return <OrgDashboard {...dashboard} reports={reports} draftWeeks={draftWeeks} ownTag={author.tag} ownName={author.name} />
}
