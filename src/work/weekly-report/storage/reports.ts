import { oneAtATime } from '~/foundation/async/pacing/one-at-a-time'
import { endDraft, readDraft, writeDraft } from '~/foundation/drafts/drafts'
import type { PluginContext } from '~/foundation/plugins/context'
import { listOf } from '~/platform/bridge/json-fields'
import { type ReportDraft, readReportDraft, readWeeklyReport, type WeeklyReport } from '../model/report'

const draftPrefix = 'draft:'
const reportPrefix = 'report:'
const tagOrder = new Intl.Collator()

const sharedReportKey = (userTag: string, period: string) => `${reportPrefix}${userTag}:${period}`

const unsavedKey = (period: string) => `weekly-report:${period}`
/** What was typed in any window and is not saved yet. */
export const readUnsavedDraft = (period: string): ReportDraft | undefined => readReportDraft(readDraft(unsavedKey(period)))

const storedDraft = ({ period, sections, updated_at, based_on }: ReportDraft): ReportDraft => ({ period, sections, updated_at, based_on })

/** Keeps what is typed until it is saved: a window that closes waits for no store. */
export const keepUnsavedDraft = (draft: ReportDraft): void => writeDraft(unsavedKey(draft.period), storedDraft(draft))

/** Fails unless the draft can be read back: a browser whose disk is full refuses it without a word. */
export async function saveReportDraft(ctx: PluginContext, draft: ReportDraft): Promise<void> {
  const key = draftPrefix + draft.period
  await ctx.storage.kv.set(key, storedDraft(draft))
  const saved = readReportDraft(await ctx.storage.kv.get(key))
  if (saved?.updated_at !== draft.updated_at) throw new Error('The device has not kept the draft')
  if (readUnsavedDraft(draft.period)?.updated_at === draft.updated_at) endDraft(unsavedKey(draft.period))
}

export async function loadReportDraft(ctx: PluginContext, period: string): Promise<ReportDraft | null> {
  const saved = readReportDraft(await ctx.storage.kv.get(draftPrefix + period))
  return readUnsavedDraft(period) ?? saved ?? null
}

export async function deleteReportDraft(ctx: PluginContext, period: string): Promise<void> {
  await ctx.storage.kv.delete(draftPrefix + period)
  endDraft(unsavedKey(period))
}

export async function listReportDrafts(ctx: PluginContext): Promise<ReportDraft[]> {
  const entries = await ctx.storage.kv.list(draftPrefix)
  return listOf(readReportDraft)(entries.map(({ value }) => value))
}

/** Without a version: a later submission simply replaces the copy. */
export async function saveSharedReport(ctx: PluginContext, report: WeeklyReport): Promise<void> {
  await ctx.storage.shared?.set(sharedReportKey(report.user_tag, report.period), report)
}

export async function loadSharedReport(ctx: PluginContext, userTag: string, period: string): Promise<WeeklyReport | null> {
  const report = readWeeklyReport((await ctx.storage.shared?.get(sharedReportKey(userTag, period)))?.value)
  // Anybody can write under this key, and a report that names another week or person would be saved and submitted as that.
  return report?.user_tag === userTag && report.period === period ? report : null
}

function newestWeekFirst(one: WeeklyReport, other: WeeklyReport): number {
  if (one.period === other.period) return tagOrder.compare(one.user_tag, other.user_tag)
  return one.period < other.period ? 1 : -1
}

/** Of two entries written at nearly the same moment, the one with the later time may be listed first. */
const overlapMs = 60_000

/** Everybody's submitted reports. They are kept: only the first reading brings them all, each later one what has changed since. */
export function createSharedReports(ctx: PluginContext) {
  /** By key. */
  const held = new Map<string, WeeklyReport>()
  /** By the server's clock; 0 until something was read. */
  let newestAt = 0

  const read = oneAtATime(async () => {
    const since = newestAt ? new Date(newestAt - overlapMs).toISOString() : undefined
    for (const { key, value, updated_at, deleted_at } of (await ctx.storage.shared?.list(since)) ?? []) {
      const report = key.startsWith(reportPrefix) && !deleted_at ? readWeeklyReport(value) : undefined
      if (report) held.set(key, report)
      else held.delete(key)
      newestAt = Math.max(newestAt, Date.parse(updated_at) || 0)
    }
  })

  /** The newest week first. */
  const listUnder = (prefix: string) => [...held].flatMap(([key, report]) => (key.startsWith(prefix) ? report : [])).sort(newestWeekFirst)
  return { read, all: () => listUnder(reportPrefix), ofUser: (userTag: string) => listUnder(sharedReportKey(userTag, '')) }
}
