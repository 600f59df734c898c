/*
 * Turns display records into the short texts on the cards, with a fallback wherever a time or a
 * name is missing.
 */
import type { SignageAssignment, SignageDisplay } from '../records'

export interface Named {
  _id: string
  name: string
}

/** "45초 전", "12분 전", "3시간 전", "2일 전"; each step rounds what the one before gave. */
export function formatHeartbeatAge(time: string | null | undefined, now = Date.now()): string {
  if (!time) return '기록 없음'
  // A heartbeat stamped ahead of this clock counts as 0 seconds old instead of negative.
  const seconds = Math.max(0, Math.round((now - Date.parse(time)) / 1000))
  if (seconds < 60) return `${seconds}초 전`
  // 3570 seconds give 59.5, rounded to 60 minutes; that fails the next test and reads "1시간 전".
  const minutes = Math.round(seconds / 60)
  if (minutes < 60) return `${minutes}분 전`
  const hours = Math.round(minutes / 60)
  return hours < 24 ? `${hours}시간 전` : `${Math.round(hours / 24)}일 전`
}

/**
 * An id that is not in its list yields the general word for its kind.
 */
export function assignmentLabel({ kind, playlist_id, schedule_id }: SignageAssignment, playlists: Named[], schedules: Named[]): string {
  if (kind === 'playlist') return playlists.find(({ _id }) => _id === playlist_id)?.name ?? '플레이리스트'
  if (kind === 'schedule') return schedules.find(({ _id }) => _id === schedule_id)?.name ?? '스케줄'
  return '미배정'
}

export const placeOf = ({ region, location }: Pick<SignageDisplay, 'region' | 'location'>): string =>
  [region, location].filter(Boolean).join(' · ')
