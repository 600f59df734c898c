/*
 * Shows what stands in for content when there is none, while it loads and when loading fails, and
 * the skeleton rows for a first start. Nothing here holds state or loads data, so each specimen
 * keeps showing its one state.
 */
import { ListChecks, Plus } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { ErrorState, ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { Skeleton } from '~/foundation/kit/states/Skeleton'
import { Section, Specimen } from '../Specimen'

/**
 * Handler for both retry buttons. Pressing them changes nothing, so the error strip and the error
 * page stay in view.
 */
const nothing = () => {}

/** Every list and page has all three. */
export function StatesSection() {
  // The full-page states sit in boxes of a fixed height, since they have no page around them here
  // to give them one. The strip stands outside the box because it belongs above content. The
  // letters mapped over at the end serve only as React keys for three equal skeleton rows; each
  // row is a round shape beside two bars, a quarter and two thirds of the width.
  return (
    <Section id="states" title="Empty, loading, error">
      <Specimen name="EmptyState" note="At most one secondary button.">
        <div className="h-60">
          <EmptyState
            icon={<ListChecks size={20} />}
            title="받은 일이 없습니다"
            description="누군가 일을 맡기면 여기에 표시됩니다."
            action={
              <Button>
                <Plus size={14} />새 할일
              </Button>
            }
          />
        </div>
      </Specimen>
      <Specimen name="Loading" note="Shows nothing for 180 ms. Old content stays while new loads.">
        <div className="h-60">
          <Loading />
        </div>
      </Specimen>
      <Specimen name="ErrorState" note="For a page. A list or form keeps what is still valid and gets an ErrorStrip above it.">
        <ErrorStrip text="할일을 불러오지 못했습니다 — 서버에 연결할 수 없습니다" onRetry={nothing} />
        <div className="h-60">
          <ErrorState
            title="대시보드를 불러오지 못했어요"
            description="서버에 연결하지 못했어요. 잠시 후 다시 시도해 주세요."
            onRetry={nothing}
          />
        </div>
      </Specimen>
      <Specimen name="Skeleton" note="Only for the start of the app and of a dashboard. Size and radius are the caller's.">
        {['a', 'b', 'c'].map((key) => (
          <div key={key} className="mb-4 flex items-center gap-3">
            <Skeleton className="size-9 rounded-full" />
            <div className="flex-1 space-y-2">
              <Skeleton className="h-2.5 w-1/4 rounded-6" />
              <Skeleton className="h-2.5 w-2/3 rounded-6" />
            </div>
          </div>
        ))}
      </Specimen>
    </Section>
  )
}
