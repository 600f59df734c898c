/*
 * Shows one member's snapshot in a drawer, with that member's reviews below it and a button to
 * create another. The reviews are loaded by the member's tag and then kept up to date locally: a
 * created review and every change reported by an editor are written into the loaded list through
 * update, without a new request. The snapshot comes in as a prop and isn't loaded again.
 */
import { Plus } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { failureTo, type Notify } from '../notify'
import { halfYearLabel } from '../periods'
import type { PerformanceIdentity, PerformanceSnapshot } from '../records'
import { ReviewEditor } from '../review/ReviewEditor'
import { reviewRoles, withReview } from '../review/review-states'
import { performanceApi } from '../service'
import { SnapshotView } from '../snapshot/SnapshotView'
import { PerformanceDrawer, ScreenHeading } from './frame'

interface MemberDrawerProps {
  member: PerformanceSnapshot
  /** The month that a new review is made for. */
  period: string
  identity: PerformanceIdentity
  notify: Notify
  onClose(): void
}

export function MemberDrawer({ member, period, identity, notify, onClose }: MemberDrawerProps) {
  const subject_tag = member.user_tag
  const reviews = useLoad(subject_tag, () => performanceApi.reviews({ subject_tag }))
  const { update } = reviews
  const create = useAction(async () => {
    // The cycle is derived from the month passed in as period, not from the member's own snapshot.
    // If this call fails, the list stays as it is and no success is announced.
    const created = await performanceApi.createReview({ subject_tag, cycle_id: halfYearLabel(period), period })
    // An entry with the same id is dropped before the answer goes in front, so the server may
    // answer with a review already listed without causing a double React key: [a, b] answered with
    // b becomes [b, a].
    update((listed) => [created, ...listed.filter(({ id }) => id !== created.id)])
    notify('평가 생성됨', 'success')
  }, failureTo(notify))
  // Until the reviews have arrived data is undefined, so neither the note about having none nor a
  // list appears.
  return (
    <PerformanceDrawer title={`${member.display_name} · ${member.period}`} onClose={onClose}>
      <SnapshotView snapshot={member} />
      <ScreenHeading title="평가">
        <Button icon={<Plus size={14} />} onClick={() => create.run()}>
          평가 생성
        </Button>
      </ScreenHeading>
      <LoadFailure load={reviews} />
      {reviews.data?.length === 0 && <p className="text-muted">생성된 평가가 없습니다.</p>}
      {reviews.data?.map((review) => (
        <div key={review.id} className="rounded-8 border border-line p-3">
          <ReviewEditor
            review={review}
            roles={reviewRoles(identity, subject_tag)}
            reviewTextEnabled={identity.review_text_enabled}
            onChanged={(changed) => update((listed) => withReview(listed, changed))}
            notify={notify}
          />
        </div>
      ))}
    </PerformanceDrawer>
  )
}
