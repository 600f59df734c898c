import { classes } from '~/foundation/kit/classes'
import type { PingTick } from '../scanner-service'
import { barHeight, barScale, replyHeight } from './ping-figures'

/** A bar for each ping: the higher, the slower. */
export function PingBars({ ticks }: { ticks: PingTick[] }) {
  const scale = barScale(ticks)
  return (
    <figure>
      <div className="flex items-end gap-px overflow-x-auto border-line border-b" style={{ height: barHeight }}>
        {ticks.map((tick, place) => {
          const height = replyHeight(tick, scale)
          return (
            <div
              key={place}
              title={height === undefined ? `#${tick.seq} 응답 없음` : `#${tick.seq} ${tick.rtt_ms}ms`}
              className={classes('min-w-1.5 flex-1 rounded-t-4', height === undefined ? 'bg-rose-500' : 'bg-accent')}
              style={{ height: height ?? barHeight }}
            />
          )
        })}
      </div>
      <figcaption className="mt-1 text-muted text-small">
        최근 {ticks.length}개 · 최대 {scale}ms
      </figcaption>
    </figure>
  )
}
