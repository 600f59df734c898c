/*
 * Lays out the personal report: the weeks at the side, the sections of the selected week, and a
 * footer with the state of saving. The parts share no props but the session; each reads the pieces
 * of state it needs through hooks. Edits and week changes go back through session.drafting, and
 * the new state then comes down again through the same hooks.
 */
import { TriangleAlert } from 'lucide-react'
import { PageBody } from '~/foundation/kit/page/Page'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { isReportEmpty, type WeeklyReportItem } from '../model/report'
import { type SectionKey, sectionKeys } from '../model/sections'
import { isoWeekId } from '../model/weeks'
import { SideColumn } from '../SideColumn'
import type { ReportSession } from '../session/session'
import { statusMapOf } from '../session/state'
import { useReportError, useReportState } from '../session/use-report-state'
import { AutosaveIndicator } from './AutosaveIndicator'
import { ReportPeriodSidebar } from './ReportPeriodSidebar'
import { ReportSectionEditor } from './ReportSectionEditor'

/** The tab "개인": the recent weeks, and the report of the selected one. */
export function ReportEditor({ session, isCompact }: { session: ReportSession; isCompact: boolean }) {
  const period = useReportState(session, 'period')
  const statusMap = statusMapOf(useReportState(session, 'submittedWeeks'), useReportState(session, 'draftWeeks'))
  // Taken off its object and passed on as a plain function, so selectWeek must work without
  // `this`.
  const { selectWeek } = session.drafting
  // The current week is worked out at the click, not at render, so a page left open over the turn
  // of the week still starts the right one.
  const weeks = <ReportPeriodSidebar selected={period} statusMap={statusMap} onSelect={selectWeek} onNew={() => selectWeek(isoWeekId())} />
  return (
    <SideColumn label="주차" isStrip={isCompact} choices={weeks}>
      <Sections session={session} />
      <Footer session={session} />
    </SideColumn>
  )
}

/**
 * An error takes the place of the sections only while there is no report. Once one is shown, it
 * stays on screen whatever the error is.
 */
function Sections({ session }: { session: ReportSession }) {
  const report = useReportState(session, 'report')
  const error = useReportError(session)
  if (!report) {
    return (
      <PageBody padded={false}>
        {error === undefined ? (
          <Loading />
        ) : (
          <ErrorState title="보고서를 불러오지 못했습니다" description={error} onRetry={session.retry} />
        )}
      </PageBody>
    )
  }
  // The change is a function of the report it is handed, not of the one from this render, so an
  // edit to one section keeps what the others hold by then. The items given replace the whole list
  // of their section.
  const changeSection = (key: SectionKey, items: WeeklyReportItem[]) =>
    session.drafting.changeReport((shown) => ({ ...shown, sections: { ...shown.sections, [key]: items } }))
  return (
    <PageBody className="*:max-w-180">
      {sectionKeys.map((key) => (
        <ReportSectionEditor key={key} sectionKey={key} items={report.sections[key]} onChange={changeSection} />
      ))}
      {isReportEmpty(report) && <p className="text-muted text-small">각 섹션에 한 줄씩 입력하세요. Enter 로 다음 항목 추가.</p>}
    </PageBody>
  )
}

function Footer({ session }: { session: ReportSession }) {
  const isSaving = useReportState(session, 'isSaving')
  const savedAt = useReportState(session, 'savedAt')
  // Shown beside the saving state rather than instead of it, since a submission can fail while the
  // draft is saved.
  const submitError = useReportState(session, 'submitError')
  return (
    <footer className="flex min-h-9 shrink-0 flex-wrap items-center gap-x-3 border-line border-t px-5 py-1 text-muted text-small narrow:px-4">
      <AutosaveIndicator isSaving={isSaving} savedAt={savedAt} />
      {submitError && (
        <span role="alert" className="flex min-w-0 items-center gap-1 text-rose-700">
          <TriangleAlert size={14} className="shrink-0" />
          {submitError}
        </span>
      )}
      <span className="ml-auto narrow:hidden">⌘S 저장 · 입력창 밖에서 ⌘↩ 제출</span>
    </footer>
  )
}
