/*
 * Turns byte counts and durations into short text for the signage screens.
 */
import { formatBytes } from '~/foundation/format/bytes'

/** "512 B", "12 KB", "3.5 MB", "1.25 GB" */
export const formatAssetSize = (bytes: number): string => formatBytes(bytes, { gap: ' ', decimals: [0, 1, 2], zero: '0 B' })

/** "45초", "2분 5초" */
export function formatSeconds(seconds: number): string {
  // Rounded before it is split, so that 59.6 becomes "1분 0초" and not "60초".
  const whole = Math.round(seconds)
  const minutes = Math.floor(whole / 60)
  return minutes > 0 ? `${minutes}분 ${whole % 60}초` : `${whole}초`
}
