import { createSelectorStore } from '~/foundation/store/selector-store'
import type { WeeklyReport } from '../model/report'
import { isoWeekId } from '../model/weeks'
import { defaultWeeklySettings, type WeeklyReportSettings } from '../storage/settings'

export interface Author {
  tag: string
  name: string
  /** The host did not say who is signed in: the tag is a stand-in, good for drafts and for nothing that others see. */
  isStandIn: boolean
}

export type ReportDialog = 'submit' | 'settings' | 'import' | 'ai'
export type WeekStatus = 'submitted' | 'draft' | 'none'

export interface ReportState {
  /** Undefined until the host has answered. */
  author: Author | undefined
  settings: WeeklyReportSettings
  /** The selected week. */
  period: string
  /** Undefined while the week loads. */
  report: WeeklyReport | undefined
  /** The week's stored draft could not be read, so nothing may be written over it. */
  isDraftUnread: boolean
  isSaving: boolean
  /** When the last save ended. */
  savedAt: number | undefined
  submittedWeeks: readonly string[]
  /** The weeks with a draft on this device, submitted or not. */
  draftWeeks: readonly string[]
  /** Everybody's submitted reports, the newest week first. Undefined until they were asked for once. */
  orgReports: WeeklyReport[] | undefined
  dialog: ReportDialog | undefined
  isSubmitting: boolean
  submitError: string | undefined
}

export type ReportStore = ReturnType<typeof createReportStore>

export const createReportStore = () =>
  createSelectorStore<ReportState>(() => ({
    author: undefined,
    settings: defaultWeeklySettings,
    period: isoWeekId(),
    report: undefined,
    isDraftUnread: false,
    isSaving: false,
    savedAt: undefined,
    submittedWeeks: [],
    draftWeeks: [],
    orgReports: undefined,
    dialog: undefined,
    isSubmitting: false,
    submitError: undefined,
  }))

export function statusMapOf(submittedWeeks: readonly string[], draftWeeks: readonly string[]): ReadonlyMap<string, WeekStatus> {
  const statuses = new Map<string, WeekStatus>(draftWeeks.map((week) => [week, 'draft']))
  for (const week of submittedWeeks) statuses.set(week, 'submitted')
  return statuses
}

export const withoutWeek = (weeks: readonly string[], week: string) => weeks.filter((other) => other !== week)
export const withWeek = (weeks: readonly string[], week: string) => (weeks.includes(week) ? weeks : [...weeks, week])

export async function readAuthor(): Promise<Author> {
  const settings = await api.getSettings().catch(() => undefined)
  const tag = settings?.user_tag
  return { tag: tag || 'me', name: settings?.display_name || tag || '나', isStandIn: !tag }
}
