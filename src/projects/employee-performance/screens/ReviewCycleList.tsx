import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { failureTo, type Notify } from '../notify'
import type { PerformanceIdentity, PerformanceReview } from '../records'
import { ReviewEditor } from '../review/ReviewEditor'
import { reviewRoles, reviewStateLabels, reviewStates, withReview } from '../review/review-states'
import { performanceApi } from '../service'
import { SnapshotView } from '../snapshot/SnapshotView'
import { PerformanceDrawer, PerformanceEmpty, PerformanceFailure, PerformanceLoading, ScreenHeading } from './frame'

const filters = [{ value: '', label: '전체 상태' }, ...reviewStates.map((state) => ({ value: state, label: reviewStateLabels[state] }))]

export function ReviewCycleList({ identity, notify }: { identity: PerformanceIdentity; notify: Notify }) {
  const [state, setState] = useState('')
  const { data: reviews = [], isLoading, error, reload, update } = useLoad({ state }, performanceApi.reviews, failureTo(notify))
  const [openedId, setOpenedId] = useState<string>()
  const opened = reviews.find(({ id }) => id === openedId)
  const { data: snapshot } = useLoad(opened && { tag: opened.subject_tag, period: opened.period }, ({ tag, period }) =>
    performanceApi.snapshot(tag, period),
  )
  return (
    <>
      <ScreenHeading title="평가 사이클" count={`${reviews.length}건`}>
        <FilterSelect label="상태" options={filters} value={state} onChange={setState} />
      </ScreenHeading>
      {isLoading ? (
        <PerformanceLoading />
      ) : error !== undefined ? (
        <PerformanceFailure error={error} onRetry={reload} />
      ) : reviews.length === 0 ? (
        <PerformanceEmpty title="평가가 없습니다" hint="팀 탭에서 구성원을 선택해 평가를 생성하세요." />
      ) : (
        reviewStates.map((group) => (
          <ReviewGroup
            key={group}
            title={reviewStateLabels[group]}
            reviews={reviews.filter((review) => review.state === group)}
            onOpen={setOpenedId}
          />
        ))
      )}
      {opened && (
        <PerformanceDrawer title={`${opened.subject_name} · ${opened.cycle_id}`} onClose={() => setOpenedId(undefined)}>
          {snapshot && <SnapshotView snapshot={snapshot} />}
          <ReviewEditor
            review={opened}
            roles={reviewRoles(identity, opened.subject_tag)}
            reviewTextEnabled={identity.review_text_enabled}
            onChanged={(changed) => update((listed) => withReview(listed, changed))}
            notify={notify}
          />
        </PerformanceDrawer>
      )}
    </>
  )
}

function ReviewGroup({ title, reviews, onOpen }: { title: string; reviews: PerformanceReview[]; onOpen(id: string): void }) {
  if (reviews.length === 0) return null
  return (
    <section aria-label={title}>
      <h3 className="mb-1.5 font-semibold text-small text-soft">
        {title} <span className="ml-1 font-normal text-muted">{reviews.length}</span>
      </h3>
      <div className="grid @2xl:grid-cols-3 @md:grid-cols-2 gap-2">
        {reviews.map(({ id, subject_name, cycle_id, overall_score }) => (
          <button
            key={id}
            type="button"
            onClick={() => onOpen(id)}
            className="flex min-w-0 items-center gap-2 rounded-8 border border-line-strong px-3 py-2 text-left transition-colors hover:bg-sunken"
          >
            <span className="min-w-0 flex-1">
              <span className="block truncate font-medium text-ink">{subject_name}</span>
              <span className="text-muted text-small">{cycle_id}</span>
            </span>
            {overall_score !== null && <span className="font-semibold text-ink">{Math.round(overall_score)}점</span>}
          </button>
        ))}
      </div>
    </section>
  )
}
