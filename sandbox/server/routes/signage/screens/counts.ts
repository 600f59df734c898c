/*
 * Works out the console's figures on displays, releases and plays from the signage records and the
 * time passed in, without changing any record. For a display that reports by itself, the heartbeat
 * and the asset on screen are computed from the clock and an offset made from its id, so the same
 * moment gives the same answer. The others are judged by their last stored report. List and health
 * use the same online test, so their totals agree.
 */
import { timeOf } from '../../../request-fields'
import type { Display, Plays, Signage } from './records'
import { hasNothingToPlay, playableItems, playlistFor } from './resolve'

/**
 * Three heartbeats long: with a report every 30 seconds, two may be missed before a display counts
 * as offline.
 */
const onlineMs = 90_000
const heartbeatMs = 30_000
const itemMs = 10_000

/** Each screen has its own rhythm, so that not all of them report in the same moment. */
const offsetOf = ({ _id }: Display) =>
  [..._id].reduce((sum, char) => ((sum + (char.codePointAt(0) ?? 0)) * 7919) % 1_000_003, 7) % heartbeatMs

function lastReportAt(display: Display, now: number): number {
  // Finds the latest beat of the display's rhythm. With an offset of 5,000 and a time of 100,000,
  // the remainder is 15,000 and the last report was at 85,000. It is less than one heartbeat old,
  // so such a display is always online.
  return display.reportsByItself ? now - ((now + offsetOf(display)) % heartbeatMs) : display.report.at
}

const isOnline = (display: Display, now: number) => now - lastReportAt(display, now) < onlineMs

function shownAsset(signage: Signage, display: Display, now: number) {
  if (!display.reportsByItself) return signage.assets.get(display.report.current_asset_id ?? '')
  const items = playableItems(signage, playlistFor(signage, display, now))
  // Each item gets ten seconds in turn. At 100,000 with an offset of 5,000 the tenth turn is
  // running, and with three items 10 % 3 picks the second. An empty list gives NaN as index, and
  // so no asset.
  return items[Math.floor((now + offsetOf(display)) / itemMs) % items.length]?.asset
}

/** A display as the console gets it. */
export function displayAnswer(signage: Signage, display: Display, now: number) {
  // The raw report and `reportsByItself` are taken out here, so the client gets only the chosen
  // fields under `status`.
  const { report, reportsByItself: _, orientation, ...fields } = display
  const asset = shownAsset(signage, display, now)
  return {
    ...fields,
    orientation: orientation ?? 'landscape',
    online: isOnline(display, now),
    status: {
      app_version: report.app_version ?? undefined,
      last_heartbeat_at: new Date(lastReportAt(display, now)).toISOString(),
      screen_w: report.screen_w,
      screen_h: report.screen_h,
    },
    current_asset: asset && { url: asset.url, thumb_url: asset.thumb_url, type: asset.type },
  }
}

/**
 * Empty texts are dropped because a display may have no region yet, and they would make a blank
 * filter choice.
 */
const distinct = (texts: string[]) => [...new Set(texts.filter(Boolean))].sort((one, other) => one.localeCompare(other, 'ko'))

export function displayList(signage: Signage, now: number) {
  const displays = [...signage.displays.values()]
  const online = displays.filter((display) => isOnline(display, now)).length
  return {
    items: displays.map((display) => displayAnswer(signage, display, now)),
    facets: { tags: distinct(displays.flatMap(({ tags }) => tags)), regions: distinct(displays.map(({ region }) => region)) },
    summary: { total: displays.length, online, offline: displays.length - online },
  }
}

/** Browsers report no release; nothing is to be updated there. */
function isOutdated({ releases, rollout }: Signage, { report, channel, pinned_version }: Display): boolean {
  // A pinned version beats the channel. Without a pin or a rollout version the target is null, and
  // nothing counts as outdated.
  const target = pinned_version ?? (channel === 'canary' ? rollout.canary_version : rollout.stable_version)
  // Any known release other than the target counts, also a newer one: on 1.3.0 with a target of
  // 1.2.0, the display is outdated.
  return target !== null && report.app_version !== null && releases.includes(report.app_version) && report.app_version !== target
}

/**
 * The figures overlap: an offline display can also be outdated or have nothing to play.
 */
export function healthOf(signage: Signage, now: number) {
  const displays = [...signage.displays.values()]
  const offline = displays.filter((display) => !isOnline(display, now))
  return {
    total: displays.length,
    online: displays.length - offline.length,
    offline: offline.length,
    outdated: displays.filter((display) => isOutdated(signage, display)).length,
    unassigned: displays.filter((display) => hasNothingToPlay(signage, display, now)).length,
    offline_displays: offline.map((display) => displayAnswer(signage, display, now)),
  }
}

export function rolloutOf({ displays, rollout }: Signage) {
  const all = [...displays.values()]
  const counts = new Map<string, number>()
  // Displays without a version are skipped, so the distribution can add up to less than
  // `total_displays`.
  for (const { report } of all) if (report.app_version) counts.set(report.app_version, (counts.get(report.app_version) ?? 0) + 1)
  return {
    ...rollout,
    total_displays: all.length,
    canary_displays: all.filter(({ channel }) => channel === 'canary').length,
    version_distribution: [...counts].map(([version, count]) => ({ version, count })).sort((one, other) => other.count - one.count),
  }
}

interface ReportQuery {
  from?: unknown
  to?: unknown
  device_id?: unknown
}

/** What failed to load was on for no second, and was not shown to anybody. */
export function playReport({ plays, assets }: Signage, { from, to, device_id }: ReportQuery) {
  // A missing bound leaves its side open, and both bounds are inclusive.
  const start = timeOf(from) ?? Number.NEGATIVE_INFINITY
  const end = timeOf(to) ?? Number.POSITIVE_INFINITY
  const totals = new Map<string, { plays: number; total_seconds: number }>()
  const counts = (entry: Plays) =>
    entry.seconds > 0 && entry.at >= start && entry.at <= end && (!device_id || entry.device_id === device_id)
  for (const { asset_id, count, seconds } of plays.filter(counts)) {
    const total = totals.get(asset_id) ?? { plays: 0, total_seconds: 0 }
    totals.set(asset_id, { plays: total.plays + count, total_seconds: total.total_seconds + seconds })
  }
  const by_asset = [...totals]
    .map(([asset_id, total]) => {
      // An archived asset is still found here. For one that is gone, the row stays with an empty
      // title, so its plays still count.
      const asset = assets.get(asset_id)
      return { asset_id, title: asset?.title ?? '', type: asset?.type, thumb_url: asset?.thumb_url ?? asset?.url, ...total }
    })
    .sort((one, other) => other.plays - one.plays)
  // Summed from the rows, so the totals always match the table.
  return {
    total_plays: by_asset.reduce((sum, row) => sum + row.plays, 0),
    total_seconds: by_asset.reduce((sum, row) => sum + row.total_seconds, 0),
    by_asset,
  }
}
