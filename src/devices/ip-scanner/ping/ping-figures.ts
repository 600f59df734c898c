import type { PingResult, PingTick } from '../scanner-service'

/** How many of a hundred pings were lost. */
export const lossPercent = ({ sent, received }: Pick<PingResult, 'sent' | 'received'>): number =>
  sent > 0 ? Math.round(((sent - received) / sent) * 100) : 0

/** The reply time that a full bar stands for. */
export function barScale(ticks: PingTick[]): number {
  const times = ticks.flatMap(({ rtt_ms }) => rtt_ms ?? [])
  return times.length > 0 ? Math.max(...times) : 100
}

export const barHeight = 80

/** In pixels; undefined for a ping without a reply. */
export const replyHeight = ({ alive, rtt_ms }: PingTick, scale: number): number | undefined =>
  alive && rtt_ms !== undefined ? Math.max(2, (rtt_ms / (scale || 1)) * barHeight) : undefined
