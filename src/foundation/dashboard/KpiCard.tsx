import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { type KpiTone, kpiToneClasses } from './tones'

interface KpiCardProps {
  icon: ReactNode
  label: string
  /** As it is to be read, unit included. */
  value: string
  /** Stands beside the value: how it has changed. */
  trend?: ReactNode
  /** What helps to judge the value. */
  sub?: string
  tone?: KpiTone
  /** Makes the card a button that leads to what it counts. */
  onClick?(): void
}

/** A key figure. */
export function KpiCard({ icon, label, value, trend, sub, tone = 'brand', onClick }: KpiCardProps) {
  const Card = onClick ? 'button' : 'div'
  return (
    <Card
      type={onClick && 'button'}
      onClick={onClick}
      className={classes(
        'flex min-w-0 animate-row-in items-center gap-3 rounded-8 border bg-sheet p-3 text-left [animation-duration:0.2s]',
        // Two cards share a phone's row, which leaves no room for the figure beside the icon.
        'narrow:flex-col narrow:items-stretch narrow:gap-2',
        onClick ? 'border-line-strong transition-colors hover:bg-sunken' : 'border-line',
      )}
    >
      <div className={classes('grid size-9 shrink-0 place-items-center rounded-6', kpiToneClasses[tone] ?? kpiToneClasses.brand)}>
        {icon}
      </div>
      <div className="min-w-0 text-muted text-small">
        <div className="truncate">{label}</div>
        <div className="wrap-anywhere text-figure text-ink">
          {value}
          {trend}
        </div>
        {sub && <div className="truncate">{sub}</div>}
      </div>
    </Card>
  )
}
