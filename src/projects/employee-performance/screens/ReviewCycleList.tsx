/*
 * Lists reviews grouped by state, with a filter on the state, and opens one in a drawer for
 * editing. The filter is part of what is loaded, while the grouping is done here on the loaded
 * list. Changes from the editor are written into that list, and both the groups and the drawer
 * read from it, so they move together. A second list, from the last load without a filter, serves
 * only to tell people of the same name apart.
 */
import { useState } from 'react'
import { useLoad } from '~/foundation/async/use-load'
import { FilterSelect } from '~/foundation/kit/page/FilterSelect'
import { shortUserTag } from '~/foundation/people/user-tag'
import { keyedName } from '~/foundation/text/keyed-name'
import { tellApart, withKey } from '~/foundation/text/tell-apart'
import { failureTo, type Notify } from '../notify'
import type { PerformanceIdentity, PerformanceReview } from '../records'
import { ReviewEditor } from '../review/ReviewEditor'
import { reviewRoles, reviewStateLabels, reviewStates, withReview } from '../review/review-states'
import { performanceApi } from '../service'
import { SnapshotView } from '../snapshot/SnapshotView'
import { PerformanceDrawer, PerformanceEmpty, PerformanceFailure, PerformanceLoading, ScreenHeading } from './frame'

/**
 * The first choice stands for no filter; the others follow the order of the states themselves.
 */
const filters = [{ value: '', label: '전체 상태' }, ...reviewStates.map((state) => ({ value: state, label: reviewStateLabels[state] }))]

export function ReviewCycleList({ identity, notify }: { identity: PerformanceIdentity; notify: Notify }) {
  const [state, setState] = useState('')
  /** Of all states, to know namesakes whom a filter hides. */
  const [everyone, setEveryone] = useState<PerformanceReview[]>([])
  const onLoaded = (loaded: PerformanceReview[]) => {
    // A filtered answer holds only part of the reviews and would make hidden namesakes unknown
    // again, so the last full list is kept instead.
    if (!state) setEveryone(loaded)
  }
  const load = useLoad({ state }, performanceApi.reviews, { ...failureTo(notify), onLoaded })
  const { data: reviews = [], isLoading, error, reload, update } = load
  // The current list is added because a review may first turn up under a filter, when the full
  // list doesn't have it yet. A review can therefore be in both.
  const keyOfNamesake = tellApart(
    [...everyone, ...reviews],
    (review) => review.subject_name,
    (review) => shortUserTag(review.subject_tag),
  )
  const [openedId, setOpenedId] = useState<string>()
  // Looked up by id on each render, so the drawer shows the review as last changed and not as it
  // was when clicked. If a new list no longer has it, the drawer goes away.
  const opened = reviews.find(({ id }) => id === openedId)
  // With no review opened there is no tag or period to ask for, and the key is undefined. A
  // snapshot that is missing or can't be loaded is left out of the drawer; the editor doesn't wait
  // for it.
  const { data: snapshot } = useLoad(opened && { tag: opened.subject_tag, period: opened.period }, ({ tag, period }) =>
    performanceApi.snapshot(tag, period),
  )
  // A moved review changes its group at once but stays listed until the next load: filtered by
  // 'draft' and moved to 'goals_set', it appears under the heading of 'goals_set'. The drawer
  // stands outside the cases for loading and failure, so these don't unmount it as long as its
  // review is still in the data.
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
        <PerformanceEmpty title="평가가 없습니다" hint={`${identity.is_hr ? '전사' : '팀'} 탭에서 구성원을 선택해 평가를 생성하세요.`} />
      ) : (
        reviewStates.map((group) => (
          <ReviewGroup
            key={group}
            title={reviewStateLabels[group]}
            reviews={reviews.filter((review) => review.state === group)}
            keyOfNamesake={keyOfNamesake}
            onOpen={setOpenedId}
          />
        ))
      )}
      {opened && (
        <PerformanceDrawer
          title={`${withKey(opened.subject_name, keyOfNamesake(opened))} · ${opened.cycle_id}`}
          onClose={() => setOpenedId(undefined)}
        >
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

interface ReviewGroupProps {
  title: string
  reviews: PerformanceReview[]
  keyOfNamesake(review: PerformanceReview): string
  onOpen(id: string): void
}

function ReviewGroup({ title, reviews, keyOfNamesake, onOpen }: ReviewGroupProps) {
  // A state without reviews gets no heading, so only groups with something in them take up room.
  if (reviews.length === 0) return null
  // A score of 0 is shown, as only null counts as not scored; 86.5 is shown as 87.
  return (
    <section aria-label={title}>
      <h3 className="mb-1.5 font-semibold text-small text-soft">
        {title} <span className="ml-1 font-normal text-muted">{reviews.length}</span>
      </h3>
      <div className="grid @2xl:grid-cols-3 @md:grid-cols-2 gap-2">
        {reviews.map((review) => (
          <button
            key={review.id}
            type="button"
            onClick={() => onOpen(review.id)}
            className="flex min-w-0 items-center gap-2 rounded-8 border border-line-strong px-3 py-2 text-left transition-colors hover:bg-sunken"
          >
            <span className="min-w-0 flex-1">
              <span className="block truncate font-medium text-ink">{keyedName(review.subject_name, keyOfNamesake(review))}</span>
              <span className="text-muted text-small">{review.cycle_id}</span>
            </span>
            {review.overall_score !== null && <span className="font-semibold text-ink">{Math.round(review.overall_score)}점</span>}
          </button>
        ))}
      </div>
    </section>
  )
}
