/*
 * Reads the answers of the status board, from a day's entries to the awards drawn from them, into
 * typed records. Small sets of fields are spread into several records, so that a person or the
 * three texts look the same wherever they occur. Narrow readers are composed into wider ones, and
 * a check of the entries stands before the reader of a whole day. The types at the end follow from
 * the readers and need no upkeep of their own.
 */
import {
  fieldsOf,
  idOf,
  listOf,
  numberOf,
  numberOrNull,
  oneOf,
  optional,
  orElse,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
  textOrNull,
  timeOrNull,
  timeTextOf,
} from '../json-fields'

/** A calendar date in Korea, "2026-03-05". */
export const boardDayOf = (value: unknown) => (typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value) ? timeTextOf(value) : undefined)

/**
 * A person is known by the tag, which has no default here; the name may be null, so whoever shows
 * it needs something to fall back on.
 */
const member = { user_tag: textOf, display_name: textOrNull }
const texts = { today: '', upcoming: '', blockers: '' }

/** One member's day. "auto" is the server's summary of their tasks and calendar, where they wrote nothing. */
const readBoardEntry = recordOf({
  ...member,
  ...texts,
  department: textOrNull,
  department_slug: textOrNull,
  is_lead: false,
  status: orElse(oneOf(['posted', 'auto', 'missing']), 'missing'),
  source: orElse(oneOf(['manual', 'ai-assisted']), 'manual'),
  updated_at: timeOrNull,
  leave: orElse(recordOf({ label: '' }), null),
  important_events: listOf(recordOf({ title: textOf, date: boardDayOf, all_day: false })),
  employment: optional(textOf),
  departed_at: optional(timeTextOf),
})

/** The user's own entry, as far as the composer needs it. */
export const readOwnEntry = recordOf({ ...texts, source: orElse(oneOf(['manual', 'ai-assisted']), 'manual') })

const readDailyAce = recordOf({ ...member, slot_label: '', title: '', reason: '', source: '', decided_at: timeOrNull })

/**
 * The figures are null when absent and not 0, because 0 degrees and a 0 percent chance of rain are
 * real forecasts.
 */
const readWeather = recordOf({ icon: '', label: '', temp_high: numberOrNull, temp_low: numberOrNull, precip_prob: numberOrNull })

/**
 * Weather and message fall back to null one by one, so a day off can still be shown when either
 * can't be read.
 */
const readRestDay = recordOf({
  is_rest: false,
  holiday: textOrNull,
  weekday_label: '',
  weather: orElse(readWeather, null),
  message: orElse(recordOf({ text: '' }), null),
})

/**
 * A day holds these as optional: one sent without counts has none at all, which differs from a day
 * whose counts are all zero.
 */
const readCounts = recordOf({ total: 0, posted: 0, auto: 0, missing: 0, on_leave: 0, departed: 0 })

/**
 * Needs no `optional` or `orElse` where a day uses it, since the defaults are its own, also for
 * the nested `attention`.
 */
const readProjectsSummary = recordOrDefaults({
  year: 0,
  total: 0,
  active: 0,
  by_progress: listOf(recordOf({ value: textOf, count: 0 })),
  attention: recordOrDefaults({ due_soon: 0 }),
})

/**
 * Reached through `readBoardDay`, which first asks that `updates` be an array. An empty array
 * passes and gives a day without entries; with null there the whole answer reads as undefined.
 */
const readDay = recordOf({
  updates: listOf(readBoardEntry),
  departments: listOf(recordOf({ slug: textOf, name: textOf })),
  counts: optional(readCounts),
  worker_of_day: orElse(readDailyAce, null),
  rest_day: optional(readRestDay),
  projects_summary: readProjectsSummary,
  can_manage: false,
})

/** What has no list of entries is no board. */
export const readBoardDay = (value: unknown) => (Array.isArray(fieldsOf(value).updates) ? readDay(value) : undefined)

/**
 * The date must pass `boardDayOf`: "2026-03-05" fits its pattern, while "2026-3-5" or a text with
 * a time after the date gives undefined.
 */
export const readHistoryEntry = recordOf({ ...texts, date: boardDayOf, updated_at: timeOrNull })
export const readHighlights = recordOf({ bullets: listOf(textOf), ai: false, generated_at: '' })
export const readStatusDraft = recordOf({ today: '', upcoming: '', ai: false })
export const readBoardConfig = recordOf({ members: listOf(recordOf({ ...member, department: textOrNull })), excluded_tags: listOf(textOf) })

/**
 * No field has a default, unlike the label and status of a connection, because a pairing is of no
 * use without its address, PIN or expiry.
 */
export const readPairing = recordOf({ pairing_id: idOf, connect_url: textOf, pin: idOf, pin_expires_at: timeTextOf })
export const readConnection = recordOf({ pairing_id: idOf, label: '', status: '', last_used_at: timeOrNull, token_expires_at: timeOrNull })

/**
 * Shared by titles, achievements and leaderboard rows. A word outside the four counts as the first
 * of them, so "platinum" reads as "bronze".
 */
const tier = orElse(oneOf(['bronze', 'silver', 'gold', 'legendary']), 'bronze')

/**
 * `me` is null as a whole when it can't be read, and its `rank` may be null even when it can.
 * `title_seen` falls back to 1 where the other figures fall back to 0.
 */
export const readHallOfFame = recordOf({
  total_picks: 0,
  distinct_titles: 0,
  distinct_aces: 0,
  me: orElse(recordOf({ win_count: 0, best_title: '', rank: numberOrNull }), null),
  titles: listOf(recordOf({ ...member, title: '', reason: '', tier, date: boardDayOf, slot: '', title_seen: 1 })),
  achievements: listOf(
    recordOf({
      key: idOf,
      emoji: '',
      name: '',
      description: '',
      tier,
      unlocked: false,
      progress: 0,
      target: 0,
      holders_count: 0,
      holders_preview: listOf(recordOf(member)),
    }),
  ),
  leaderboard: listOf(recordOf({ ...member, rank: numberOf, tier, latest_title: '', win_count: 0 })),
})

export type StatusBoardDay = Read<typeof readBoardDay>
export type StatusBoardEntry = Read<typeof readBoardEntry>
export type OwnStatusEntry = Read<typeof readOwnEntry>
export type BoardCounts = Read<typeof readCounts>
export type ProjectsSummary = Read<typeof readProjectsSummary>
export type RestDayInfo = Read<typeof readRestDay>
export type RestDayWeather = Read<typeof readWeather>
export type StatusHistoryEntry = Read<typeof readHistoryEntry>
export type BoardHighlights = Read<typeof readHighlights>
export type StatusDraft = Read<typeof readStatusDraft>
export type StatusBoardConfig = Read<typeof readBoardConfig>
export type AssistantPairing = Read<typeof readPairing>
export type AssistantConnection = Read<typeof readConnection>
export type DailyAce = Read<typeof readDailyAce>
export type AceTier = Read<typeof tier>
export type AceHallOfFame = Read<typeof readHallOfFame>
export type AceAward = AceHallOfFame['titles'][number]
export type AceAchievement = AceHallOfFame['achievements'][number]
export type AceLeaderboardEntry = AceHallOfFame['leaderboard'][number]
