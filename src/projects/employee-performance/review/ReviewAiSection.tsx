/*
 * Shows the AI summary of a review, or a hint while there is none. It keeps no state: the editor
 * passes the summary in, and decides through `onGenerate` what has to happen before a new one is
 * requested. Once a summary exists, the same button offers to make it again.
 */
import { Sparkles } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import type { ReviewAiSummary } from '../records'
import { ReviewSection } from './ReviewSection'
import type { ReviewActions } from './use-review-actions'

interface ReviewAiSectionProps {
  summary: ReviewAiSummary | null
  /**
   * When false, the button is left out, but a summary that exists is still shown.
   */
  canGenerate: boolean
  actions: ReviewActions
  /**
   * In the editor this saves the unsaved goals and texts first, and asks for a summary only if all
   * of that was taken.
   */
  onGenerate(): unknown
}

export function ReviewAiSection({ summary, canGenerate, actions, onGenerate }: ReviewAiSectionProps) {
  return (
    <ReviewSection
      title="AI 종합의견"
      actions={
        canGenerate && (
          <Button size="small" icon={<Sparkles size={14} />} busy={actions.isRunning('ai')} disabled={actions.isBusy} onClick={onGenerate}>
            {summary ? '재생성' : '생성'}
          </Button>
        )
      }
    >
      {summary ? (
        <div className="flex max-w-170 flex-col gap-2 text-body">
          <p className="whitespace-pre-wrap">{summary.narrative}</p>
          <ReviewAiSummaryList title="강점" items={summary.strengths} tone="text-emerald-700" />
          <ReviewAiSummaryList title="개선점" items={summary.improvements} tone="text-amber-700" />
          <ReviewAiSummaryList title="코칭 제안" items={summary.coaching} tone="text-sky-700" />
          <p className="text-caption text-muted">model: {summary.model}</p>
        </div>
      ) : (
        <p className="text-muted">아직 생성된 의견이 없습니다. 활동 지표와 목표를 근거로 균형 잡힌 의견을 생성합니다.</p>
      )}
    </ReviewSection>
  )
}

function ReviewAiSummaryList({ title, items, tone }: { title: string; items: readonly string[]; tone: string }) {
  // An empty list drops its heading too. Items are plain texts that may repeat, so the place
  // serves as the key.
  if (items.length === 0) return null
  return (
    <div>
      <h5 className={`font-semibold text-small ${tone}`}>{title}</h5>
      <ul className="list-disc pl-5">
        {items.map((item, place) => (
          <li key={place}>{item}</li>
        ))}
      </ul>
    </div>
  )
}
