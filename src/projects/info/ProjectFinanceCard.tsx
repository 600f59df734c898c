/*
 * Shows a project's order amount, sales, purchases, profit, profit rate and receivable as a small
 * grid, or nothing when there is no money to speak of. Amounts go through wonOrDash, so a zero
 * reads as a dash, while the rate is formatted as a percentage even at zero.
 */
import { formatKrw, formatPercent } from '~/foundation/dashboard/formats'
import { deltaToneClass } from '~/foundation/dashboard/tones'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { ProjectRecord } from '~/platform/bridge/tool-records/projects'
import { InfoSection } from '../shared/manage/InfoAside'
import { useProjectsT } from '../texts/use-projects-t'

export const wonOrDash = (amount: number) => (amount === 0 ? '—' : formatKrw(amount))

export function ProjectFinanceCard({ project }: { project: ProjectRecord }) {
  const t = useProjectsT()
  const { order_amount, current_sales, current_purchase, current_profit, profit_rate, receivable } = project
  // Profit and its rate are not asked: a project with only those gets no card. The translation
  // hook has to stay above this return, since hooks must run on every render.
  if (!order_amount && !current_sales && !current_purchase && !receivable) return null
  return (
    <InfoSection title={t('projects.finance')}>
      <dl className="grid grid-cols-2 gap-x-3 gap-y-2">
        <Figure label={t('projects.fOrderAmount')} value={wonOrDash(order_amount)} />
        <Figure label={t('projects.fSales')} value={wonOrDash(current_sales)} />
        <Figure label={t('projects.fPurchase')} value={wonOrDash(current_purchase)} />
        <Figure label={t('projects.fProfit')} value={wonOrDash(current_profit)} ink={deltaToneClass(current_profit)} />
        <Figure label={t('projects.fProfitRate')} value={formatPercent(profit_rate)} ink={deltaToneClass(profit_rate)} />
        <Figure label={t('projects.fReceivable')} value={wonOrDash(receivable)} ink={receivable > 0 ? 'text-amber-700' : undefined} />
      </dl>
    </InfoSection>
  )
}

/**
 * The value is cut off where the column is too narrow, so the tooltip carries it in full.
 */
function Figure({ label, value, ink = 'text-ink' }: { label: string; value: string; ink?: string }) {
  return (
    <div className="min-w-0">
      <dt className="text-caption text-muted">{label}</dt>
      <dd {...tooltip(value)} className={classes('truncate font-semibold', ink)}>
        {value}
      </dd>
    </div>
  )
}
