/*
 * Shows the viewer's own performance for one month: the snapshot with its trend, and the review of
 * that month if there is one. useMonth supplies the reply that holds all three, and stepping the
 * month goes through it. A review changed in the editor is put back into that same reply, so the
 * screen follows without loading again. The viewer acts here as the subject only, whatever other
 * roles they have.
 */
import { useLoad } from '~/foundation/async/use-load'
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import type { Notify } from '../notify'
import type { PerformanceReview, TrendPoint } from '../records'
import { ReviewEditor } from '../review/ReviewEditor'
import { subjectOnly } from '../review/review-states'
import { performanceApi } from '../service'
import { TrendDelta } from '../snapshot/marks'
import { ScoreTrend } from '../snapshot/ScoreTrend'
import { SnapshotView } from '../snapshot/SnapshotView'
import { PerformanceEmpty, PerformanceFailure, PerformanceLoading, ScreenHeading } from './frame'
import { MonthStepper } from './MonthStepper'
import { useMonth } from './use-month'

export function MyPerformance({ notify }: { notify: Notify }) {
  const { period, stepTo, shown, setShown, isLoading, failure, reload } = useMonth('', performanceApi.me, notify)
  // Needed only for the switch on review texts. Until the answer is there, or if it fails, the
  // texts count as enabled and the rest of the screen works without it.
  const { data: identity } = useLoad('whoami', performanceApi.whoami)
  // An answer may come in after the month was changed. It is taken only if the reply on screen
  // holds the review with the same id; otherwise that reply stays untouched.
  const replaceReview = (review: PerformanceReview) => setShown((reply) => (reply?.review?.id === review.id ? { ...reply, review } : reply))

  // The loading state takes over only while there is nothing to show. With a reply on screen the
  // editor stays mounted during a further load.
  if (isLoading && !shown) return <PerformanceLoading />
  if (failure !== undefined) return <PerformanceFailure error={failure} onRetry={reload} />
  return (
    <>
      <ScreenHeading title="내 성과">
        <MonthStepper period={period} onChange={stepTo} />
      </ScreenHeading>
      {shown?.snapshot ? (
        <>
          <SnapshotView snapshot={shown.snapshot} />
          <TrendCard trend={shown.trend} delta={shown.snapshot.trend_delta} />
        </>
      ) : (
        <PerformanceEmpty
          title="아직 계산된 성과가 없습니다"
          hint="이 기간의 활동 스냅샷이 아직 생성되지 않았습니다. HR이 성과를 계산하거나, 스케줄러가 주기적으로 자동 계산합니다."
        />
      )}
      {shown?.review && (
        <SectionCard title="내 평가">
          <ReviewEditor
            review={shown.review}
            roles={subjectOnly}
            reviewTextEnabled={identity?.review_text_enabled ?? true}
            onChanged={replaceReview}
            notify={notify}
          />
        </SectionCard>
      )}
    </>
  )
}

function TrendCard({ trend, delta }: { trend: readonly TrendPoint[]; delta: number | null }) {
  // Only null means that there is nothing to compare with; a delta of 0 is still shown.
  return (
    <SectionCard title="종합점수 추세" subtitle={delta === null ? undefined : '직전 기간 대비'}>
      <div className="flex flex-wrap items-center gap-x-6 gap-y-2">
        <ScoreTrend trend={trend} />
        {delta !== null && (
          <p className="text-muted text-small">
            전월 대비 <TrendDelta delta={delta} />
          </p>
        )}
      </div>
    </SectionCard>
  )
}
