/*
 * Works out what a display plays at a given moment. A source is chosen first, a schedule is then
 * narrowed to one playlist by its active rule, and the items that cannot be shown are dropped
 * before the player gets the rest. All of it is computed afresh from the Signage and `now`, so a
 * change at the console or a passing hour takes effect at the next request. Only the date
 * formatters are kept between calls. Record order matters, since the later of two equal priorities
 * wins.
 */
import { createHash } from 'node:crypto'
import type { SignageAssignment, SignagePlayerItem, SignageSchedule, SignageScheduleRule } from '~/signage/digital-signage/records'
import type { Asset, Campaign, Display, Playlist, Signage } from './records'

/**
 * Formatters are costly to build and depend on the zone alone, so one per zone is kept.
 */
const clocks = new Map<string, Intl.DateTimeFormat>()

function clockOf(timeZone: string): Intl.DateTimeFormat {
  const known = clocks.get(timeZone)
  if (known) return known
  // With `hour12: false` midnight reads as 24.
  const clock = new Intl.DateTimeFormat('en-US', { timeZone, weekday: 'short', hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })
  clocks.set(timeZone, clock)
  return clock
}

/**
 * The positions are the day numbers that rules use, with Sunday as 0. The names must match the
 * 'en-US' short weekdays of the formatter.
 */
const weekdays = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat']
const workdays = [1, 2, 3, 4, 5]

/** The weekday and "HH:MM" that the schedule's own clock shows. */
function wallClock(timeZone: string, now: number): { day: number; time: string } {
  const parts = Object.fromEntries(
    clockOf(timeZone)
      .formatToParts(now)
      .map(({ type, value }) => [type, value]),
  )
  return { day: weekdays.indexOf(parts.weekday ?? ''), time: `${parts.hour}:${parts.minute}` }
}

/** Of overlapping rules the one of highest priority, among equals the newest. A rule's end is no longer part of it. */
export function activeRule({ rules, timezone }: SignageSchedule, now: number): SignageScheduleRule | undefined {
  const { day, time } = wallClock(timezone ?? 'Asia/Seoul', now)
  // The end is exclusive, and an empty end lasts to midnight because every "HH:MM" sorts before
  // "24:00". With rules 08:30-17:30 at priority 0 and 12:30-13:30 at priority 10, 12:45 on a
  // workday matches both and takes the second; 13:30 is back to the first.
  return highest(
    rules.filter(({ days, start, end }) => (days.length > 0 ? days : workdays).includes(day) && start <= time && time < (end || '24:00')),
  )
}

/** The last of equals is the newest. */
function highest<Ranked extends { priority: number }>(ranked: Ranked[]): Ranked | undefined {
  // The strict comparison lets a later equal replace the earlier: of two priorities of 100 the
  // second stays. An empty list gives undefined.
  return ranked.reduce<Ranked | undefined>((best, next) => (best && best.priority > next.priority ? best : next), undefined)
}

export function statusOf({ enabled, start_at, end_at }: Campaign, now: number): 'active' | 'scheduled' | 'ended' | 'disabled' {
  // Being switched off outweighs the dates. A campaign is active from exactly start_at and ended
  // at exactly end_at; a missing date leaves that side open.
  if (!enabled) return 'disabled'
  if (end_at && Date.parse(end_at) <= now) return 'ended'
  return start_at && Date.parse(start_at) > now ? 'scheduled' : 'active'
}

function reaches({ target }: Campaign, display: Display): boolean {
  // One shared tag is enough, and an empty list reaches no display.
  if (target.kind === 'tags') return target.tags.some((tag) => display.tags.includes(tag))
  if (target.kind === 'groups') return display.group_id !== null && target.group_ids.includes(display.group_id)
  return target.kind === 'all' || target.display_ids.includes(display._id)
}

/** A campaign, else what the display itself is assigned, else what its group is. */
function sourceOf(signage: Signage, display: Display, now: number): { playlist: string } | { schedule: SignageSchedule } | undefined {
  // Candidates are filtered before they are ranked, so a campaign that is over, lost its playlist
  // or misses this display cannot hide one of lower priority.
  const campaign = highest(
    [...signage.campaigns.values()].filter(
      (candidate) => statusOf(candidate, now) === 'active' && signage.playlists.has(candidate.playlist_id) && reaches(candidate, display),
    ),
  )
  if (campaign) return { playlist: campaign.playlist_id }
  const group = signage.groups.get(display.group_id ?? '')
  // An assignment of kind 'none', or one whose playlist or schedule is gone, gives undefined and
  // so lets the group's take over.
  return assigned(signage, display.assignment) ?? (group && assigned(signage, group.assignment))
}

function assigned(signage: Signage, { kind, playlist_id, schedule_id }: SignageAssignment) {
  if (kind === 'playlist' && playlist_id && signage.playlists.has(playlist_id)) return { playlist: playlist_id }
  const schedule = kind === 'schedule' && signage.schedules.get(schedule_id ?? '')
  return schedule ? { schedule } : undefined
}

/**
 * Goes by the source alone; which rule is active and which items are playable are not looked at.
 */
export const hasNothingToPlay = (signage: Signage, display: Display, now: number) => sourceOf(signage, display, now) === undefined

export function playlistFor(signage: Signage, display: Display, now: number): Playlist | undefined {
  const source = sourceOf(signage, display, now)
  if (!source) return undefined
  // The default steps in when no rule is active at this moment.
  const id = 'playlist' in source ? source.playlist : (activeRule(source.schedule, now)?.playlist_id ?? source.schedule.default_playlist_id)
  return signage.playlists.get(id ?? '')
}

/** What is switched on and still in the library. */
export function playableItems(signage: Signage, playlist: Playlist | undefined): { asset: Asset; dwell_sec: number }[] {
  // Unplayable items are only passed over, not removed, so they return in their old place once
  // switched on again.
  return (playlist?.items ?? []).flatMap(({ asset_id, dwell_sec, enabled }) => {
    const asset = signage.assets.get(asset_id)
    return enabled && asset && !asset.archived ? [{ asset, dwell_sec }] : []
  })
}

/** What a player gets. The revision changes with anything in it. */
export function playerPlaylist(signage: Signage, display: Display | undefined, now: number) {
  const playlist = display && playlistFor(signage, display, now)
  const items = playableItems(signage, playlist).map(
    ({ asset, dwell_sec }): SignagePlayerItem => ({
      asset_id: asset._id,
      type: asset.type,
      url: asset.url,
      dwell_sec,
      duration_sec: asset.duration_sec,
    }),
  )
  // The time is left out on purpose of the hash: equal content gives an equal revision at any
  // hour. Adding a field here, or reordering them, changes every revision.
  const content = {
    playlist_id: playlist?._id ?? null,
    display: display ? { name: display.name, orientation: display.orientation ?? undefined } : null,
    items,
    empty: items.length === 0,
  }
  return { revision: createHash('sha256').update(JSON.stringify(content)).digest('hex').slice(0, 16), ...content }
}
