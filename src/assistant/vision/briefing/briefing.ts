/*
 * Builds the morning briefing from the stored items and projects and sends it to the roadmap's
 * channel, at most once a day unless forced. A timer and direct calls share one queue, and a mark
 * in local storage carries the day of the last success from one run to the next. Each run checks
 * the settings, the mark and the clock, then loads, composes and publishes, and sets the mark
 * last. Trouble on the way comes back as an outcome with a reason, not as a rejection.
 */
import { createTurns } from '~/foundation/async/pacing/in-turn'
import { formatHm, toYmd } from '~/foundation/dates/local-days'
import type { PluginContext } from '~/foundation/plugins/context'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { errorMessage } from '~/platform/bridge/errors'
import { listVisionItems } from '../data/items'
import { listVisionProjects } from '../data/projects'
import type { VisionItem, VisionProject } from '../data/records'
import { isActive } from '../data/vocabulary'
import { loadVisionSettings } from '../settings/settings'
import { reportChannel } from './change-post'
import { progressSinceYesterday } from './recent-progress'
import { recommendVisionItems } from './recommend'

/** `reason` says why nothing was sent. */
type BriefingOutcome = { fired: true; reason?: undefined } | { fired: false; reason: string }

/** The day of the last briefing. */
const dayMarkerKey = 'plugin.vision.lastBriefingDate'
/**
 * The due time is matched as a whole minute, so a longer interval could step over it.
 */
const checkIntervalMs = 60_000
const mostLines = 5
const mostRecommended = 5

const localDateKey = (): string => toYmd(new Date())
/**
 * Compared as text with the set time, which is why that has to be in the form "09:00".
 */
const localTimeKey = (): string => formatHm(new Date())
/** "9:00" is none. */
export const isValidBriefingTime = (text: string): boolean => /^([01]\d|2[0-3]):[0-5]\d$/.test(text)

/**
 * Seven lines become the first five and "… +2건"; five or fewer stay as they are.
 */
const firstLines = (lines: string[]) => [
  ...lines.slice(0, mostLines),
  ...(lines.length > mostLines ? [`  · … +${lines.length - mostLines}건`] : []),
]

export function briefingText(day: string, items: readonly VisionItem[], projects: readonly VisionProject[]): string {
  // The id stands in for the name when the project is not in the list.
  const projectName = (id: string) => projects.find((project) => project.id === id)?.name ?? id
  const label = ({ id, title, project_id }: VisionItem) => `[${id}] ${title} (${projectName(project_id)})`
  // Recommendations and blocked items are drawn from active ones, but progress is looked for in
  // the whole list, so an item finished yesterday is still told of.
  const active = items.filter(isActive)
  const blocked = active.filter(({ status }) => status === 'blocked')
  const progressed = progressSinceYesterday(items)
  const recommended = recommendVisionItems({ items }, mostRecommended)
  return [
    `🌅 Vision morning briefing — ${day}`,
    '',
    `📈 어제 진행 (${progressed.length}건)`,
    ...(progressed.length
      ? firstLines(progressed.map(({ id, title, from, to }) => `  · [${id}] ${title} — ${from}% → ${to}%`))
      : ['  · 진행 없음']),
    '',
    `🎯 오늘 추천 (${recommended.length}건)`,
    ...recommended.map(({ item, reason }) => `  · ${label(item)} — ${reason}`),
    '',
    ...(blocked.length ? [`🚧 막힌 곳 (${blocked.length}건)`, ...firstLines(blocked.map((item) => `  · ${label(item)}`)), ''] : []),
    `전체 활성 ${active.length}건 / 완료 ${items.length - active.length}건`,
  ].join('\n')
}

/**
 * The mark is looked at first, so a second check within the set minute says that the day is done.
 * The time must match exactly: at 09:02 a briefing set for 09:01 is no longer due.
 */
function reasonToWait(today: string): string | undefined {
  if (readLocal(dayMarkerKey) === today) return 'already-today'
  return localTimeKey() === loadVisionSettings().briefingTime ? undefined : 'not-time'
}

async function brief(ctx: PluginContext, force: boolean): Promise<BriefingOutcome> {
  const settings = loadVisionSettings()
  if (!settings.briefingEnabled && !force) return { fired: false, reason: 'disabled' }
  // This holds for a forced briefing too.
  if (!isValidBriefingTime(settings.briefingTime)) return { fired: false, reason: 'invalid time' }
  // Taken once, before the loading. If midnight passes meanwhile, title, text and mark still name
  // the same day.
  const today = localDateKey()
  const reason = force ? undefined : reasonToWait(today)
  if (reason) return { fired: false, reason }

  const channel = reportChannel()
  try {
    const [items, projects] = await Promise.all([listVisionItems(ctx), listVisionProjects(ctx)])
    // Thrown inside the `try`, so a missing permission is logged and returned like a failed send.
    if (!ctx.publish) throw new Error('messenger.publish 권한 없음')
    await ctx.publish(channel, { title: `Vision briefing ${today}`, body: briefingText(today, items, projects), priority: 'normal' })
  } catch (failure) {
    const message = errorMessage(failure)
    ctx.log.warn('briefing failed', message)
    return { fired: false, reason: `error: ${message}` }
  }
  // Only after the send has succeeded. Marked earlier, a failure would use up the day.
  writeLocal(dayMarkerKey, today)
  ctx.log.info(`morning briefing fired → #${channel}`)
  return { fired: true }
}

/** One at a time, since each must see the day that the one before it has marked. */
const inTurn = createTurns()

/** Sends the day's briefing when it is due. With `force` it goes out now, and counts as that day's. */
export const fireMorningBriefing = (ctx: PluginContext, force = false): Promise<BriefingOutcome> => inTurn(() => brief(ctx, force))

/** Looks each minute whether the briefing is due; a minute that was missed is not caught up. Gives what stops it. */
export function startBriefingTimer(ctx: PluginContext): () => void {
  const check = () => void fireMorningBriefing(ctx)
  // Without this first check, a start within the due minute could miss it, as the interval first
  // fires a minute later.
  check()
  const timer = setInterval(check, checkIntervalMs)
  return () => clearInterval(timer)
}
