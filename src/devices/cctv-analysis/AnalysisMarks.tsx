import { Check, Minus, ScanSearch, TriangleAlert } from 'lucide-react'
import { EmptyState } from '~/foundation/kit/states/EmptyState'

/** Whether the stream is what the encoder was set to. */
export function MatchMark({ match }: { match: string }) {
  if (match === 'ok') return <Check size={16} strokeWidth={2.5} role="img" aria-label="일치" className="text-emerald-600" />
  if (match === 'warn') return <TriangleAlert size={16} role="img" aria-label="차이 있음" className="text-amber-600" />
  return <Minus size={16} role="img" aria-label="비교 없음" className="text-faint" />
}

export function LabelValue({ label, value }: { label: string; value: string }) {
  return (
    <div className="flex gap-1.5">
      <dt className="text-muted">{label}</dt>
      <dd className="font-medium text-ink">{value}</dd>
    </div>
  )
}

export function AnalysisEmptyState({ text }: { text: string }) {
  return <EmptyState icon={<ScanSearch size={20} />} title={text} />
}
