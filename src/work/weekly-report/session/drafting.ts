import { debounce } from '~/foundation/async/pacing/debounce'
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { isSame } from '~/foundation/edits/changed-fields'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { isReportEmpty, newWeeklyReport, type ReportDraft, type WeeklyReport, withDraft, withTypedLines } from '../model/report'
import { perSection } from '../model/sections'
import {
  deleteReportDraft,
  keepUnsavedDraft,
  loadReportDraft,
  loadSharedReport,
  readUnsavedDraft,
  saveReportDraft,
} from '../storage/reports'
import { type ReportStore, withoutWeek, withWeek } from './state'

const autosaveDelayMs = 500

/** One queue for all views, so that a view which opens reads what the one before it wrote as it closed. */
const inTurn = createTurns()

export type Drafting = ReturnType<typeof createDrafting>

/** A draft counts where nothing was submitted since it was begun. Otherwise that is shown, with the lines typed here that it lacks. */
function reportOfWeek(blank: WeeklyReport, copy: WeeklyReport | null, draft: ReportDraft | null): WeeklyReport {
  if (!copy) return draft ? withDraft(blank, draft) : blank
  if (!draft) return copy
  const isNewest = draft.based_on
    ? isSame(draft.based_on, copy.sections)
    : // Written by an earlier release.
      Date.parse(draft.updated_at) > (Date.parse(copy.updated_at) || 0)
  return isNewest ? withDraft({ ...copy, status: 'submitted' }, draft) : withTypedLines(copy, draft)
}

/** The report on screen: loading its week, changing it, and keeping it as a draft on the device. */
export function createDrafting(ctx: PluginContext, { getState, setState }: ReportStore) {
  let unsaved: WeeklyReport | undefined
  let loads = 0
  /** What the weeks opened here had submitted when it was last read or written. */
  const copies = new Map<string, WeeklyReport>()
  const autosave = debounce(() => void flush(), autosaveDelayMs)

  function takeUnsaved(): WeeklyReport | undefined {
    const report = unsaved
    unsaved = undefined
    autosave.cancel()
    return report
  }

  const draftOf = (report: WeeklyReport): ReportDraft => ({
    ...report,
    based_on: copies.get(report.period)?.sections ?? perSection(() => []),
  })

  async function persistDraft(report: WeeklyReport): Promise<void> {
    const isEmpty = isReportEmpty(report)
    setState({ isSaving: true })
    try {
      // An empty draft that stays behind does no harm.
      await inTurn(() => (isEmpty ? deleteReportDraft(ctx, report.period).catch(() => undefined) : saveReportDraft(ctx, draftOf(report))))
      setState(({ draftWeeks }) => ({ draftWeeks: (isEmpty ? withoutWeek : withWeek)(draftWeeks, report.period), savedAt: Date.now() }))
    } catch (failure) {
      ctx.log.warn('draft 저장 실패', failure)
    }
    setState({ isSaving: false })
  }

  /** Writes what waits for the autosave. */
  async function flush(): Promise<void> {
    const report = takeUnsaved()
    if (report) await persistDraft(report)
  }

  function scheduleAutosave(report: WeeklyReport): void {
    unsaved = report
    keepUnsavedDraft(draftOf(report))
    autosave.schedule()
  }

  /** Takes the report off the screen, with its last change on its way to the device, and drops a load that is under way. */
  function putAway(): void {
    void flush()
    loads += 1
    setState({ report: undefined, reportError: undefined })
  }

  function noteSubmitted(period: string, copy: WeeklyReport | null): void {
    if (copy) copies.set(period, copy)
    else copies.delete(period)
  }

  async function loadWeek(): Promise<void> {
    putAway()
    const load = loads
    const { author, period } = getState()
    if (!author) return
    try {
      // Both, or what is written next would take the place of the one that is missing.
      const [copy, draft] = await Promise.all([loadSharedReport(ctx, author.tag, period), inTurn(() => loadReportDraft(ctx, period))])
      if (load !== loads) return
      noteSubmitted(period, copy)
      const report = reportOfWeek(newWeeklyReport(period, author.tag, author.name), copy, draft)
      setState({ report })
      if (readUnsavedDraft(period)) scheduleAutosave(report)
    } catch (failure) {
      ctx.log.warn('report 로딩 실패', failure)
      if (load === loads) setState({ reportError: errorMessage(failure) })
    }
  }

  return {
    flush,
    loadWeek,
    putAway,

    selectWeek(period: string): void {
      if (period === getState().period) return
      setState({ period })
      void loadWeek()
    },

    /** Shows what is typed in another window. */
    followWindows(): void {
      const { report } = getState()
      const typed = report && readUnsavedDraft(report.period)
      if (typed && typed.updated_at > report.updated_at) setState({ report: withDraft(report, typed) })
    },

    /** Does nothing while no report is loaded. */
    changeReport(change: (report: WeeklyReport) => WeeklyReport): void {
      const shown = getState().report
      if (!shown) return
      const report = { ...change(shown), updated_at: new Date().toISOString() }
      setState({ report })
      scheduleAutosave(report)
    },

    /** The save shortcut: writes the report as it is, also an empty one. */
    async saveNow(): Promise<void> {
      const { report } = getState()
      if (!report) return
      takeUnsaved()
      await inTurn(() => saveReportDraft(ctx, draftOf(report))).then(
        () => setState({ savedAt: Date.now() }),
        (failure) => ctx.log.warn('draft 저장 실패', failure),
      )
    },

    /** Whether this is what the week had submitted when it was last read or written here. */
    isKnown: ({ period, updated_at }: WeeklyReport): boolean => copies.get(period)?.updated_at === updated_at,

    /** Shows what another device has submitted meanwhile, with the lines typed here that it lacks. */
    takeOver(copy: WeeklyReport): void {
      const shown = getState().report
      if (shown?.period !== copy.period) return
      const report = withTypedLines(copy, draftOf(shown))
      copies.set(copy.period, copy)
      setState({ report })
      scheduleAutosave(report)
    },

    async endDraft(submitted: WeeklyReport): Promise<void> {
      const { period } = submitted
      copies.set(period, submitted)
      await inTurn(() => deleteReportDraft(ctx, period))
      setState(({ draftWeeks }) => ({ draftWeeks: withoutWeek(draftWeeks, period) }))
    },
  }
}
