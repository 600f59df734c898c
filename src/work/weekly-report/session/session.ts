import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import type { PluginContext } from '~/foundation/plugins/context'
import { listReportDrafts, listSharedReports, listUserReports } from '../storage/reports'
import { lacksChannelOrTeam, loadWeeklySettings, saveWeeklySettings, type WeeklyReportSettings } from '../storage/settings'
import { createDrafting } from './drafting'
import { createReportStore, type ReportDialog, readAuthor } from './state'
import { createSubmission } from './submission'

const firstSettingsDelayMs = 400

export type ReportSession = ReturnType<typeof createReportSession>

/** A list that cannot be read marks no week. */
const weeksOf = async (listing: Promise<{ period: string }[]>) => (await listing.catch(() => [])).map(({ period }) => period)

/** Everything that one opening of the tool holds and does, outside React. */
export function createReportSession(ctx: PluginContext) {
  const store = createReportStore()
  const { getState, setState } = store
  const drafting = createDrafting(ctx, store)
  let isOpen = false
  let settingsTimer: ReturnType<typeof setTimeout> | undefined

  const reloadOrgReports = oneAtATime(async () => {
    if (!isOpen) return
    const reports = await listSharedReports(ctx).catch((failure) => void ctx.log.warn('조직 보고서 로딩 실패', failure))
    setState(({ orgReports }) => ({ orgReports: reports ?? orgReports ?? [] }))
  })

  const reloadStatusMap = oneAtATime(async () => {
    const { author } = getState()
    if (!author || !isOpen) return
    const submittedWeeks = await weeksOf(listUserReports(ctx, author.tag))
    setState({ submittedWeeks, draftWeeks: await weeksOf(listReportDrafts(ctx)) })
  })

  const followSharedStore = oneAtATime(async () => {
    await reloadOrgReports()
    await reloadStatusMap()
  })

  async function identify(): Promise<void> {
    const author = await readAuthor()
    const known = getState().author
    if (!isOpen || (author.tag === known?.tag && author.name === known.name)) return
    setState({ author })
    void reloadStatusMap()
    void drafting.loadWeek()
  }

  async function startUp(): Promise<void> {
    await identify()
    const settings = await loadWeeklySettings(ctx)
    if (!isOpen) return
    setState({ settings })
    if (!lacksChannelOrTeam(settings)) return
    clearTimeout(settingsTimer)
    settingsTimer = setTimeout(() => setState(({ dialog }) => ({ dialog: dialog ?? 'settings' })), firstSettingsDelayMs)
  }

  return {
    store,
    drafting,
    reloadOrgReports,
    submitReport: createSubmission(ctx, store, { drafting, identify, onSubmitted: () => void reloadOrgReports() }),
    openDialog: (dialog: ReportDialog) => setState({ dialog }),
    closeDialog: () => setState({ dialog: undefined }),

    async saveSettings(settings: WeeklyReportSettings): Promise<void> {
      await saveWeeklySettings(ctx, settings)
      setState({ settings })
    },

    /** What an AI draft was made from is offered again the next time. */
    rememberGithubChoice(githubRepos: string[], githubUsername: string): void {
      const settings = { ...getState().settings, githubRepos, githubUsername }
      setState({ settings })
      saveWeeklySettings(ctx, settings).catch((failure) => ctx.log.warn('설정 저장 실패', failure))
    },

    /** Answers with the way to close it. */
    open(): () => void {
      isOpen = true
      void startUp()
      const unsubscribe = ctx.storage.shared?.onChange(() => void followSharedStore())
      return () => {
        isOpen = false
        unsubscribe?.()
        clearTimeout(settingsTimer)
        drafting.putAway()
        setState({ author: undefined })
      }
    },
  }
}
