import { createTurns } from '~/foundation/async/pacing/in-turn'
import { mergeFields } from '~/foundation/edits/merge'
import type { PluginContext, PluginSyncStore } from '~/foundation/plugins/context'
import { sameUserGuard } from '~/foundation/store/user-change'
import { listOf, oneOf, orElse, type Read, recordOrDefaults, textOf } from '~/platform/bridge/json-fields'

export const deadlineWeekdays = ['월요일', '화요일', '수요일', '목요일', '금요일']
export const deadlineHours = Array.from({ length: 24 }, (_, hour) => hour)

const readSettings = recordOrDefaults({
  /** The channel that receives submissions. */
  channelSlug: '',
  team: '',
  /** Days after the week's Monday. */
  deadlineDayOffset: orElse<number, number>(oneOf([...deadlineWeekdays.keys()]), 2),
  deadlineHour: orElse<number, number>(oneOf(deadlineHours), 18),
  /** Mentioned as cc. */
  notifyTags: listOf(textOf),
  /** The teams whose reports the user gathers. */
  isManagerOf: listOf(textOf),
  githubRepos: listOf(textOf),
  githubUsername: '',
})

export type WeeklyReportSettings = Read<typeof readSettings>

export const defaultWeeklySettings: WeeklyReportSettings = readSettings({})

export const lacksChannelOrTeam = ({ channelSlug, team }: WeeklyReportSettings): boolean => !channelSlug.trim() || !team.trim()

/** The addresses in a text box of repositories, one per line. */
export const repositoryLines = (text: string): string[] => text.split('\n').flatMap((line) => line.trim() || [])

const settingsKey = 'settings'
/** While the device holds changes that the server has not got: the settings without them. */
const unsyncedKey = 'settings-unsynced'

/** Counts saves, so that work begun before one can tell that it is stale. */
let revision = 0
const onDevice = createTurns()
const toServer = createTurns()

/** Puts this device's changes into what the server has, where another device may have changed something else. */
async function push(ctx: PluginContext, sync: PluginSyncStore, record: unknown, isCurrent: () => boolean): Promise<unknown> {
  const { kv } = ctx.storage
  const merged = await toServer(async () => {
    const [before, theirs] = await Promise.all([kv.get(unsyncedKey), sync.get(settingsKey)])
    if (!isCurrent()) return
    const settings = theirs ? mergeFields(readSettings(before), readSettings(record), readSettings(theirs.value)) : record
    await sync.set(settingsKey, settings)
    return settings
  })
  await onDevice(async () => {
    if (!merged || !isCurrent()) return
    await kv.set(settingsKey, merged)
    await kv.delete(unsyncedKey)
  })
  return merged
}

async function pull(ctx: PluginContext, sync: PluginSyncStore, isCurrent: () => boolean): Promise<unknown> {
  const value = (await sync.get(settingsKey))?.value
  await onDevice(async () => value && isCurrent() && ctx.storage.kv.set(settingsKey, value))
  return value
}

async function synchronise(ctx: PluginContext, sync: PluginSyncStore, record: unknown, isCurrent: () => boolean): Promise<void> {
  if (await ctx.storage.kv.get(unsyncedKey)) await push(ctx, sync, record, isCurrent)
  else await pull(ctx, sync, isCurrent)
}

function untilNextSave(): () => boolean {
  const began = revision
  const isSameUser = sameUserGuard()
  return () => revision === began && isSameUser()
}

/** The next load makes up for it. */
const leaveForLater = () => undefined

/**
 * The device's settings. What the server holds is fetched in the background, and counts from the next load on. Only a device
 * without any waits for it, and fails with it: asked for settings that there are already, the user would write over them.
 */
export async function loadWeeklySettings(ctx: PluginContext): Promise<WeeklyReportSettings> {
  const { kv, sync } = ctx.storage
  const isCurrent = untilNextSave()
  const onThisDevice = () => onDevice(() => kv.get(settingsKey))
  const record = await onThisDevice()
  if (record) {
    if (sync) void synchronise(ctx, sync, record, isCurrent).catch(leaveForLater)
    return readSettings(record)
  }
  const pulled = sync && (await pull(ctx, sync, isCurrent))
  // They may have been saved here meanwhile, and a device that keeps nothing has only what came.
  return readSettings((await onThisDevice()) ?? pulled)
}

/** Saves what differs from the settings that were opened, and gives them all. Fails only when the device cannot keep them. */
export async function saveWeeklySettings(
  ctx: PluginContext,
  opened: WeeklyReportSettings,
  edited: WeeklyReportSettings,
): Promise<WeeklyReportSettings> {
  const { kv, sync } = ctx.storage
  revision += 1
  const isCurrent = untilNextSave()
  const settings = await onDevice(async () => {
    const held = await kv.get(settingsKey)
    const before = held ? readSettings(held) : opened
    const merged = mergeFields(opened, edited, before)
    // Before the server is asked: the window may close while that is under way.
    if (sync && !(await kv.get(unsyncedKey))) await kv.set(unsyncedKey, before)
    await kv.set(settingsKey, merged)
    return merged
  })
  const merged = sync && (await push(ctx, sync, settings, isCurrent).catch(leaveForLater))
  return merged ? readSettings(merged) : settings
}
