/*
 * Shows a report as a card with its title and summary, and its key figures in a row below when it
 * has any.
 */
import { ChartColumn, ExternalLink } from 'lucide-react'
import { CardAction, MessageCard } from '~/foundation/kit/cards/MessageCard'
import type { ReportPayload } from '~/platform/bridge/card-records'

/** A report with its key figures. */
export function ReportCard({ report, onOpen }: { report: ReportPayload; onOpen(): void }) {
  const { title, summary, kpis } = report
  // Two figures may carry the same label, so the place is part of the key. `kpis` has to be a
  // list, even an empty one, as its length is read unchecked.
  return (
    <MessageCard
      icon={<ChartColumn size={18} />}
      title={title}
      detail={summary}
      endElement={<CardAction icon={<ExternalLink size={14} />}>열기</CardAction>}
      tip="리포트 컴포넌트 열기"
      onOpen={onOpen}
    >
      {kpis.length > 0 && (
        <span className="mt-2 flex flex-wrap gap-x-4 gap-y-1 text-small">
          {kpis.map(({ label, value }, place) => (
            <span key={`${place} ${label}`} className="text-soft">
              <span className="font-semibold text-base text-ink">{value}</span> {label}
            </span>
          ))}
        </span>
      )}
    </MessageCard>
  )
}
