/*
 * Shows one kind of leave as a card, with a ring around the remaining days and the granted, used
 * and pending days beside it. BalanceCard takes the figures as given and turns used and granted
 * into a ratio, which ProgressRing draws without knowing about leave.
 */
import type { ReactNode } from 'react'
import { type BalanceKind, formatDays } from '../labels'
import type { LeaveBalance } from '../records'
import { usageRatio } from '../rules'

export function BalanceCard({ kind, balance: { granted, used, remaining, pending } }: { kind: BalanceKind; balance: LeaveBalance }) {
  return (
    <section aria-label={kind.label} className="flex items-center gap-4 rounded-8 border border-line p-3">
      <ProgressRing ratio={usageRatio(used, granted)} size={76} stroke={8} color={kind.color}>
        <span className="text-figure text-ink leading-5">{formatDays(remaining)}</span>
        <span className="text-caption text-muted">잔여</span>
      </ProgressRing>
      <div>
        <h3 className="font-semibold text-ink">{kind.label}</h3>
        <p className="text-small text-soft">
          부여 {formatDays(granted)} · 사용 {formatDays(used)}
        </p>
        {pending > 0 && <p className="text-amber-700 text-small">대기 {formatDays(pending)}일</p>}
      </div>
    </section>
  )
}

interface ProgressRingProps {
  /** From 0 to 1, clockwise from the top. */
  ratio: number
  size: number
  stroke: number
  color: string
  children: ReactNode
}

function ProgressRing({ ratio, size, stroke, color, children }: ProgressRingProps) {
  // The radius leaves room for half the stroke on either side: size 76 and stroke 8 give a centre
  // of 38 and a radius of 34, so the outer edge ends at 38, just inside the box. Both circles
  // share it.
  const circle = { cx: size / 2, cy: size / 2, r: (size - stroke) / 2, fill: 'none', strokeWidth: stroke }
  return (
    <div className="relative shrink-0">
      <svg aria-hidden="true" width={size} height={size} className="-rotate-90">
        <circle {...circle} className="stroke-well" />
        {ratio > 0 && <circle {...circle} stroke={color} strokeLinecap="round" pathLength={1} strokeDasharray={`${ratio} 1`} />}
      </svg>
      <div className="absolute inset-0 flex flex-col items-center justify-center">{children}</div>
    </div>
  )
}
