/*
 * Shows the mailbox's size at the foot of the sidebar and lets the user have it calculated again.
 * The first load asks without a refresh, the button with one, and both results land in the same
 * loaded data. The panel's width decides between full labels, short labels and none.
 */
import { HardDrive } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { RefreshButton } from '~/foundation/kit/buttons/RefreshButton'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { mustRead } from '~/platform/bridge/json-fields'
import { type MailUsageReport, readMailUsageReport } from '~/platform/bridge/tool-records/mail'
import { mailApi } from '../service'
import { formatUsageBytes, usageDetails } from './usage'

/**
 * From 168 on, full labels; from 128 to 167, short ones; below that only icon and button remain,
 * with the details in the tooltip.
 */
const fullLabelsMinWidth = 168
const figuresMinWidth = 128

interface MailboxUsagePanelProps {
  accountId: string
  width?: number
}

/** How much the mailbox holds on the mail server, and how much of it the messenger keeps. */
export function MailboxUsagePanel({ accountId, width }: MailboxUsagePanelProps) {
  // Where the platform's bridge offers no usage query, the panel is left out altogether.
  if (!api.mail?.accounts.usage) return null
  // The key starts Usage afresh for each account, so a running or failed recalculation does not
  // carry over to the next one. No width counts as unlimited, which passes both thresholds.
  return <Usage key={accountId} accountId={accountId} width={width ?? Number.POSITIVE_INFINITY} />
}

const fetchUsage = async (accountId: string, refresh: boolean) =>
  mustRead(readMailUsageReport, await mailApi().accounts.usage?.(accountId, refresh))

function Usage({ accountId, width }: Required<MailboxUsagePanelProps>) {
  const usage = useLoad(accountId, (id) => fetchUsage(id, false))
  // The new report replaces the old one only once it has arrived, so the earlier figures stay in
  // view during a recalculation and after a failed one.
  const recalculation = useAction(async () => usage.setData(await fetchUsage(accountId, true)), { inline: true })
  const report = usage.data
  const isLoading = usage.isLoading || recalculation.isBusy
  const hasRoom = width >= figuresMinWidth
  // Seen only while there is no report; a failure of either request asks for another try.
  const withoutReport = usage.error || recalculation.error ? '조회 실패 — 다시 시도' : '—'
  return (
    <section
      aria-label="메일함 용량"
      {...tooltip(report && usageDetails(report))}
      className="shrink-0 border-line border-t py-2 pr-1.5 pl-3.5 text-muted text-small"
    >
      <div className="flex items-center gap-1.5">
        <HardDrive size={14} className="shrink-0 text-faint" />
        <span className="min-w-0 flex-1 truncate font-medium text-soft">{hasRoom && '메일함 용량'}</span>
        <RefreshButton size="small" label="다시 계산" loading={isLoading} onClick={recalculation.run} />
      </div>
      {hasRoom && report && <Figures report={report} isShort={width < fullLabelsMinWidth} />}
      {hasRoom && !report && <p className="truncate">{isLoading ? '계산 중…' : withoutReport}</p>}
    </section>
  )
}

/**
 * An asterisk marks figures reported as stale, a plus sign a server total reported as partial.
 */
function Figures({ report: { origin, stale, local }, isShort }: { report: MailUsageReport; isShort: boolean }) {
  return (
    <dl className="grid grid-cols-[1fr_auto] gap-x-2 whitespace-nowrap pr-1 *:[dd]:text-right *:[dd]:text-soft">
      <dt className="truncate">
        {isShort ? '원본' : '원본 서버'}
        {stale && ' *'}
      </dt>
      <dd>
        {formatUsageBytes(origin.bytes)}
        {origin.partial && '+'}
      </dd>
      <dt className="truncate">{isShort ? '보관' : 'Parlora 보관'}</dt>
      <dd>{formatUsageBytes(local.bytes)}</dd>
    </dl>
  )
}
