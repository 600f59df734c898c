/*
 * Turns a WebRTC stats report into one measurement of a link. `entriesOf` flattens the report, and
 * `measureLink` adds up the bytes, collects the values for reception, picture and round trip, and
 * derives rates from the growth since the last totals. Nothing is kept here: the caller passes the
 * returned totals back as `before` the next time.
 */
import { type Fields, fieldsOf, numberOf } from '~/platform/bridge/json-fields'

/** One measurement of a connection; what could not be measured is left out. */
export interface LinkStats {
  send_kbps?: number
  recv_kbps?: number
  fps?: number
  width?: number
  height?: number
  jitter_ms?: number
  /**
   * Percent of lost and received packets together.
   */
  loss_pct?: number
  rtt_ms?: number
}

/** Bytes so far, and when they were counted. */
interface LinkTotals {
  sent: number
  received: number
  /**
   * In milliseconds, on the same clock for both measurements that are compared.
   */
  at: number
}

export function entriesOf(report: RTCStatsReport): Fields[] {
  const entries: Fields[] = []
  report.forEach((entry: unknown) => void entries.push(fieldsOf(entry)))
  return entries
}

export function measureLink(entries: Fields[], before: LinkTotals, at: number): { stats: LinkStats; totals: LinkTotals } {
  const stats: LinkStats = {}
  // Sound and picture are added together, so the rates are those of the whole link.
  const totals: LinkTotals = { sent: 0, received: 0, at }
  for (const entry of entries) {
    if (entry.type === 'outbound-rtp') totals.sent += numberOf(entry.bytesSent) ?? 0
    if (entry.type === 'inbound-rtp') {
      totals.received += numberOf(entry.bytesReceived) ?? 0
      // Values are merged entry by entry; where two entries carry the same one, the later wins.
      Object.assign(stats, receptionOf(entry))
    }
    if (entry.kind === 'video' && (entry.type === 'outbound-rtp' || entry.type === 'inbound-rtp')) Object.assign(stats, pictureOf(entry))
    if (entry.type === 'candidate-pair' && entry.state === 'succeeded') {
      Object.assign(stats, known({ rtt_ms: inMs(entry.currentRoundTripTime) }))
    }
  }
  const seconds = (at - before.at) / 1000
  // Two measurements at the same moment give no rate, and both fields stay out. Otherwise 250,000
  // more bytes in 2 seconds are 250,000 * 8 / 1000 / 2 = 1000 kbps.
  if (seconds > 0) {
    stats.send_kbps = ((totals.sent - before.sent) * 8) / 1000 / seconds
    stats.recv_kbps = ((totals.received - before.received) * 8) / 1000 / seconds
  }
  return { stats, totals }
}

const pictureOf = (entry: Fields): LinkStats =>
  known({ fps: numberOf(entry.framesPerSecond), width: numberOf(entry.frameWidth), height: numberOf(entry.frameHeight) })

function receptionOf(entry: Fields): LinkStats {
  const lost = numberOf(entry.packetsLost)
  const received = numberOf(entry.packetsReceived)
  const sum = (lost ?? 0) + (received ?? 0)
  // Without both counters, or before the first packet, the loss is unknown and not 0. With 2 lost
  // and 98 received it is 2 percent.
  const isCounted = lost !== undefined && received !== undefined && sum > 0
  return known({ jitter_ms: inMs(entry.jitter), loss_pct: isCounted ? (lost / sum) * 100 : undefined })
}

function inMs(seconds: unknown): number | undefined {
  // This number hides the helper `known` inside the function.
  const known = numberOf(seconds)
  return known === undefined ? undefined : known * 1000
}

/** A later entry that lacks a value leaves the earlier one standing. */
const known = (stats: LinkStats): LinkStats => Object.fromEntries(Object.entries(stats).filter(([, value]) => value !== undefined))
