/*
 * Joins the store, drafting and submission into one session that lives from `open` until the
 * function it returns is called. Opening asks for the author first; a new author sets off the week
 * marks and the selected report, and the settings follow even if the author could not be read. The
 * four parts are read through `reading`, which keeps their errors apart in the store, so one
 * failure leaves the others alone and `retry` can repeat just that part. Changes in the shared
 * store pass through `followSharedStore`, which holds them to one reload at a time.
 */
import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { subscribeToDrafts } from '~/foundation/drafts/drafts'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { createSharedReports, listReportDrafts } from '../storage/reports'
import {
  defaultWeeklySettings,
  lacksChannelOrTeam,
  loadWeeklySettings,
  saveWeeklySettings,
  type WeeklyReportSettings,
} from '../storage/settings'
import { createDrafting } from './drafting'
import { createReportStore, type ReportDialog, type ReportPart, readAuthor, reportParts } from './state'
import { createSubmission } from './submission'

const firstSettingsDelayMs = 400

const partNames: Record<ReportPart, string> = {
  author: '사용자 정보',
  settings: '설정',
  weeks: '주차별 상태',
  orgReports: '조직 보고서',
}

export type ReportSession = ReturnType<typeof createReportSession>

const weeksOf = (reports: { period: string }[]) => reports.map(({ period }) => period)

/** Everything that one opening of the tool holds and does, outside React. */
export function createReportSession(ctx: PluginContext) {
  const store = createReportStore()
  const { getState, setState } = store
  const drafting = createDrafting(ctx, store)
  let isOpen = false
  let settingsTimer: ReturnType<typeof setTimeout> | undefined

  const partsRead = new Set<ReportPart>()

  /** A way to read the part. It reports its own failure: on the screen, unless that has an earlier answer to show. */
  const reading = (part: ReportPart, read: () => Promise<void>) => async (): Promise<void> => {
    if (!isOpen) return
    // Merges into the latest errors, because parts are read at the same time and must not wipe out
    // each other's entry.
    const tell = (error: string | undefined) => setState(({ errors }) => ({ errors: { ...errors, [part]: error } }))
    // Cleared before the read, so a second `retry` does not start a part that is already being
    // read again.
    tell(undefined)
    try {
      await read()
      partsRead.add(part)
    } catch (failure) {
      // The failure ends here and is not thrown on; that is why `identify().then(loadSettings)`
      // goes on without an author.
      ctx.log.warn(`${partNames[part]} 로딩 실패`, failure)
      if (!partsRead.has(part)) tell(errorMessage(failure))
    }
  }

  const sharedReports = createSharedReports(ctx)

  const showOrgReports = (read: () => Promise<void>) =>
    reading('orgReports', async () => {
      // If this throws, the list already in the store stays.
      await read()
      setState({ orgReports: sharedReports.all() })
    })()

  async function showWeeks(read: () => Promise<void>): Promise<void> {
    const { author } = getState()
    if (!author) return
    await reading('weeks', async () => {
      // Set before the shared read, so the draft marks appear even when that read fails.
      setState({ draftWeeks: weeksOf(await listReportDrafts(ctx)) })
      await read()
      setState({ submittedWeeks: weeksOf(sharedReports.ofUser(author.tag)) })
    })()
  }

  const reloadOrgReports = () => showOrgReports(sharedReports.read)
  const reloadStatusMap = () => showWeeks(sharedReports.read)

  /** One answer serves both. */
  const followSharedStore = oneAtATime(async () => {
    let answer: Promise<void> | undefined
    const readOnce = () => {
      // Keeps the promise, not its result: a second caller joins a pending read, and a failed one
      // fails for both parts without a second request.
      answer ??= sharedReports.read()
      return answer
    }
    await showOrgReports(readOnce)
    await showWeeks(readOnce)
  })

  const identify = reading('author', async () => {
    const author = await readAuthor()
    const known = getState().author
    // The session may have closed during the wait. The same tag and name mean nothing to reload; a
    // changed name alone is enough to go on.
    if (!isOpen || (author.tag === known?.tag && author.name === known.name)) return
    // Must come before the reloads, since `showWeeks` takes the author from the store and gives up
    // without one.
    setState({ author })
    void reloadStatusMap()
    void drafting.loadWeek()
  })

  const loadSettings = reading('settings', async () => {
    const settings = await loadWeeklySettings(ctx)
    // Past this point a timer may be set, and closing has already cleared its own.
    if (!isOpen) return
    setState({ settings })
    if (!lacksChannelOrTeam(settings)) return
    clearTimeout(settingsTimer)
    // A dialog opened within the 400 ms stays; `settings` fills in only when none is open.
    settingsTimer = setTimeout(() => setState(({ dialog }) => ({ dialog: dialog ?? 'settings' })), firstSettingsDelayMs)
  })

  const readers: Record<ReportPart, () => Promise<void>> = {
    author: identify,
    settings: loadSettings,
    weeks: reloadStatusMap,
    orgReports: reloadOrgReports,
  }

  return {
    store,
    drafting,
    reloadOrgReports,
    submitReport: createSubmission(ctx, store, { drafting, identify, onSubmitted: () => void reloadOrgReports() }),
    /** Each dialog shows or changes the settings, and all but theirs the report. */
    openDialog(dialog: ReportDialog): void {
      const { settings, report } = getState()
      if (settings && (report || dialog === 'settings')) setState({ dialog })
    },
    closeDialog: () => setState({ dialog: undefined }),

    async saveSettings(settings: WeeklyReportSettings): Promise<void> {
      // The store takes what the save answers with. If the save fails, the caller gets the error
      // and the store keeps the old settings.
      const saved = await saveWeeklySettings(ctx, getState().settings ?? defaultWeeklySettings, settings)
      setState({ settings: saved })
    },

    /** What an AI draft was made from is offered again the next time. */
    rememberGithubChoice(githubRepos: string[], githubUsername: string): void {
      const held = getState().settings
      if (!held) return
      const settings = { ...held, githubRepos, githubUsername }
      // Shown before it is saved; a failed save is only logged, and the choice still holds in this
      // session.
      setState({ settings })
      saveWeeklySettings(ctx, held, settings).catch((failure) => ctx.log.warn('설정 저장 실패', failure))
    },

    /** Reads again whatever could not be read. */
    retry(): void {
      const { errors, reportError } = getState()
      for (const part of reportParts) if (errors[part] !== undefined) void readers[part]()
      if (reportError !== undefined) void drafting.loadWeek()
    },

    /** Answers with the way to close it. */
    open(): () => void {
      // Must precede `identify`, because `reading` does nothing while the session is closed.
      isOpen = true
      void identify().then(loadSettings)
      const unsubscribe = ctx.storage.shared?.onChange(() => void followSharedStore())
      const stopFollowing = subscribeToDrafts(drafting.followWindows)
      return () => {
        isOpen = false
        unsubscribe?.()
        stopFollowing()
        clearTimeout(settingsTimer)
        drafting.putAway()
        // Without this, reopening as the same user would look unchanged to `identify`, and neither
        // the week nor its marks would be read again.
        setState({ author: undefined })
      }
    },
  }
}
