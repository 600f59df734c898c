import type { Load } from '~/foundation/async/use-load'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { ProjectDetail } from '~/platform/bridge/tool-records/projects'
import { InfoSection } from '../shared/manage/InfoAside'
import { useProjectsT } from '../texts/use-projects-t'
import { wonOrDash } from './ProjectFinanceCard'

const ledgers = [
  ['sales', 'projects.ledgerSales'],
  ['purchases', 'projects.ledgerPurchases'],
  ['cards', 'projects.ledgerCards'],
] as const

/** The ledgers as the ERP has them now, which may be ahead of the last sync. A failure shows nothing. */
export function ProjectLedgerCard({ detail: { data: detail, isLoading } }: { detail: Load<ProjectDetail> }) {
  const t = useProjectsT()
  if (isLoading) {
    return (
      <p className="flex items-center gap-2 p-4 text-muted text-small">
        <Spinner />
        {t('projects.ledgerLoading')}
      </p>
    )
  }
  if (!detail?.ledgerTotals && !detail?.ledgers) {
    return detail?.ledgersOk === false && <p className="p-4 text-muted text-small">{t('projects.ledgerUnavailable')}</p>
  }

  const rows = ledgers.map(([ledger, label]) => ({
    label,
    total: detail.ledgerTotals?.[ledger] ?? 0,
    n: detail.ledgers?.[ledger].length ?? 0,
  }))
  return (
    <InfoSection title={t('projects.ledger')} note={t('projects.ledgerLive')}>
      {rows.every(({ total, n }) => total === 0 && n === 0) ? (
        <p className="text-muted text-small">{t('projects.ledgerEmpty')}</p>
      ) : (
        <dl>
          {rows.map(({ label, total, n }) => (
            <div key={label} className="flex items-baseline gap-2 py-1">
              <dt className="text-muted">{t(label)}</dt>
              <dd className="flex-1 text-right font-semibold text-ink">{wonOrDash(total)}</dd>
              <dd className="min-w-8 text-right text-muted text-small">{n > 0 && t('projects.ledgerRows', { n })}</dd>
            </div>
          ))}
        </dl>
      )}
    </InfoSection>
  )
}
