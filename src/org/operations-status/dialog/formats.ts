/*
 * Formats the dialog's times, sizes, uptimes and percentages, and writes the line under its title.
 * Missing input has a text of its own, so callers can pass optional fields straight in.
 */
import { formatBytes } from '~/foundation/format/bytes'
import { formatLibraryDate } from '~/foundation/format/time'
import type { SystemStatus } from '~/platform/bridge/tool-records/system-status'

/**
 * A time of 0 counts as missing, and an empty result from formatLibraryDate also ends as '-'.
 */
export function formatStatusTime(time: string | number | undefined): string {
  return (time && formatLibraryDate(time)) || '-'
}

export function formatStatusBytes(bytes: number | undefined): string {
  return formatBytes(bytes, { largest: 'TB', unknown: '-', zero: '0B' })
}

/**
 * Two units at most: 90 000 seconds are 25 hours, so 1 day and 25 % 24 = 1 hour, and the minutes
 * are dropped.
 */
export function formatUptime(seconds: number | undefined): string {
  if (seconds === undefined) return '-'
  const days = Math.floor(seconds / 86_400)
  const hours = Math.floor(seconds / 3600) % 24
  const minutes = Math.floor(seconds / 60) % 60
  if (days > 0) return `${days}일 ${hours}시간`
  return hours > 0 ? `${hours}시간 ${minutes}분` : `${minutes}분`
}

export function formatStatusPercent(percent: number | undefined, decimals = 0): string {
  return percent === undefined ? '-' : `${percent.toFixed(decimals)}%`
}

/** When the report was gathered and, where the server caches it, for how long. */
export function describeReport(report: SystemStatus | undefined): string {
  if (!report) return '아직 확인 전'
  const time = formatStatusTime(report.checked_at)
  const lifetimeMs = report.cache?.ttl_ms
  if (!lifetimeMs) return time
  return `${time} · ${report.served_from_cache ? '캐시' : '신규'} · ${Math.max(1, Math.round(lifetimeMs / 60_000))}분`
}
