/*
 * Sets three figure cards in a grid above a card that lists the caller's rows. It keeps no state:
 * the figures arrive as raw numbers and are formatted here, while the rows arrive as finished
 * elements and go into the `ul` as they are.
 */
import { Activity, Coins } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatKrw, formatKrwCompact, krwNumberFormat } from '~/foundation/dashboard/formats'
import { KpiCard } from '~/foundation/dashboard/KpiCard'
import { SectionCard } from '~/foundation/dashboard/SectionCard'

interface Figure {
  label: string
  /**
   * Unformatted, since the amount card shows the same number twice: compact as its value and in
   * full beneath.
   */
  value: number
}

interface MyWorkProps {
  icon: ReactNode
  count: Figure
  underWay: Figure
  /** In won. */
  amount: Figure
  title: string
  userName: string
  /** `DashboardRow`s. */
  children: ReactNode
}

/** The user's own projects or proposals, below their three figures. */
export function MyWork({ icon, count, underWay, amount, title, userName, children }: MyWorkProps) {
  // The amount card has to stay last: in a narrow container the grid has two columns and its last
  // child spans both.
  return (
    <div className="mx-auto flex max-w-275 flex-col gap-3">
      <div className="grid @2xl:grid-cols-3 grid-cols-2 gap-3 @max-2xl:*:last:col-span-2">
        <KpiCard icon={icon} label={count.label} value={krwNumberFormat.format(count.value)} />
        <KpiCard icon={<Activity size={18} />} label={underWay.label} value={krwNumberFormat.format(underWay.value)} tone="sky" />
        <KpiCard
          icon={<Coins size={18} />}
          label={amount.label}
          value={formatKrwCompact(amount.value)}
          sub={formatKrw(amount.value)}
          tone="emerald"
        />
      </div>
      <SectionCard title={title} subtitle={userName}>
        <ul>{children}</ul>
      </SectionCard>
    </div>
  )
}
