/*
 * Plays a series of pings to one host on the world's clock. The first goes out at once and each
 * further one after the interval; every tick is emitted, and the promise resolves with the figures
 * once the count is reached or the series is stopped. The function that ends the running series is
 * the shared state: a new ping calls it first, so the earlier caller still gets its result.
 */
import { officeOf } from '../../../server/company/office'
import type { Desktop } from '../../process/desktop'
import { reachDevice } from '../../process/local-network'

interface PingRequest {
  host: string
  count: number
  intervalMs: number
}

/** One series at a time, as long as it was asked for or until it is stopped. */
export function createPinger(desktop: Desktop, emit: (event: string, payload?: unknown) => void) {
  const { world } = desktop
  let endSeries: (() => void) | undefined

  // An unknown host comes back unchanged. A numeric address thus passes the test in ping, while an
  // unknown name fails it and throws.
  const addressOf = (host: string) => officeOf(world).find(({ hostname }) => hostname === host)?.ip ?? host

  /** No two replies take equally long, and of a slow device every tenth is lost. */
  function replyTime(host: string, seq: number): number | undefined {
    const rtt = reachDevice(desktop, addressOf(host))?.rtt
    if (rtt === undefined || (rtt > 20 && seq % 10 === 0)) return undefined
    // For seq 1 to 5 the factor is 1.2, 1.4, 1.1, 1.3 and 1, then it repeats; an rtt of 10 gives
    // 12, 14, 11, 13 and 10. The outer rounding keeps one decimal.
    return Math.round(10 * rtt * (1 + ((seq * 7) % 5) / 10)) / 10
  }

  return {
    stop: () => endSeries?.(),
    ping({ host, count, intervalMs }: PingRequest) {
      endSeries?.()
      if (!/^[\d.]+$/.test(addressOf(host))) throw new Error(`호스트를 찾을 수 없습니다: ${host}`)
      return new Promise((resolve) => {
        const times: number[] = []
        let sent = 0
        let cancelNext = () => {}
        const end = () => {
          cancelNext()
          endSeries = undefined
          const sum = times.reduce((total, time) => total + time, 0)
          // Without a reply this is false and spreads to nothing, so the result has no avg, min or
          // max instead of NaN and Infinity.
          const figures = times.length > 0 && {
            avg: Math.round((10 * sum) / times.length) / 10,
            min: Math.min(...times),
            max: Math.max(...times),
          }
          resolve({ sent, received: times.length, ...figures })
        }
        const send = () => {
          sent += 1
          const rtt_ms = replyTime(host, sent)
          if (rtt_ms !== undefined) times.push(rtt_ms)
          emit('ping-tick', { seq: sent, alive: rtt_ms !== undefined, rtt_ms })
          if (sent >= count) end()
          else cancelNext = world.at(world.now() + intervalMs, send)
        }
        // Must be set before the first send: with a count of 1, send ends the series at once, and
        // a later assignment would leave a finished series behind as the running one.
        endSeries = end
        send()
      })
    },
  }
}
