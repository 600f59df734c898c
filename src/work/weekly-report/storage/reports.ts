import type { PluginContext } from '~/foundation/plugins/context'
import { listOf } from '~/platform/bridge/json-fields'
import { type ReportDraft, readReportDraft, readWeeklyReport, type WeeklyReport } from '../model/report'

const draftPrefix = 'draft:'
const reportPrefix = 'report:'
const tagOrder = new Intl.Collator()

const sharedReportKey = (userTag: string, period: string) => `${reportPrefix}${userTag}:${period}`

export function saveReportDraft(ctx: PluginContext, { period, sections, updated_at }: ReportDraft): Promise<void> {
  return ctx.storage.kv.set(draftPrefix + period, { period, sections, updated_at })
}

export async function loadReportDraft(ctx: PluginContext, period: string): Promise<ReportDraft | null> {
  return readReportDraft(await ctx.storage.kv.get(draftPrefix + period)) ?? null
}

export function deleteReportDraft(ctx: PluginContext, period: string): Promise<void> {
  return ctx.storage.kv.delete(draftPrefix + period)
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

async function listReportsUnder(ctx: PluginContext, prefix: string): Promise<WeeklyReport[]> {
  const entries = (await ctx.storage.shared?.list()) ?? []
  const values = entries.filter(({ key, deleted_at }) => key.startsWith(prefix) && !deleted_at).map(({ value }) => value)
  return listOf(readWeeklyReport)(values).sort(newestWeekFirst)
}

export async function listUserReports(ctx: PluginContext, userTag: string, limit = 24): Promise<WeeklyReport[]> {
  return (await listReportsUnder(ctx, sharedReportKey(userTag, ''))).slice(0, limit)
}

/** Everybody's, the newest week first. */
export const listSharedReports = (ctx: PluginContext): Promise<WeeklyReport[]> => listReportsUnder(ctx, reportPrefix)
