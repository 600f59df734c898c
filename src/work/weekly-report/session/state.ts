import { createSelectorStore } from '~/foundation/store/selector-store'
import type { WeeklyReport } from '../model/report'
import { isoWeekId } from '../model/weeks'
import type { WeeklyReportSettings } from '../storage/settings'

interface Author {
  tag: string
  name: string
  /** The host did not say who is signed in: the tag is a stand-in, good for drafts and for nothing that others see. */
  isStandIn: boolean
}

/** What is read as the tool opens, apart from the selected week's report. */
export const reportParts = ['author', 'settings', 'weeks', 'orgReports'] as const
export type ReportPart = (typeof reportParts)[number]

export type ReportDialog = 'submit' | 'settings' | 'import' | 'ai'
export type WeekStatus = 'submitted' | 'draft' | 'none'

export interface ReportState {
  /** Undefined until the host has answered. */
  author: Author | undefined
  /** Undefined until they were read: nobody's missing settings may be written over theirs. */
  settings: WeeklyReportSettings | undefined
  /** The selected week. */
  period: string
  /** Undefined while the week loads, and when it could not be read: an empty one would be written over it. */
  report: WeeklyReport | undefined
  /** Why the selected week could not be read. */
  reportError: string | undefined
  /** Why these are not there yet. What was read once stays when it can't be read again. */
  errors: { [Part in ReportPart]?: string }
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
    settings: undefined,
    period: isoWeekId(),
    report: undefined,
    reportError: undefined,
    errors: {},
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
  const { user_tag: tag, display_name: name } = await api.getSettings()
  return { tag: tag || 'me', name: name || tag || '나', isStandIn: !tag }
}
