/*
 * Lays out one snapshot: gauge and radar on top, then dimension bars and metric groups in two
 * cards. The snapshot comes in whole and is only split among the charts, so nothing is loaded or
 * kept here. The columns follow the width of the container, not of the window.
 */
import { SectionCard } from '~/foundation/dashboard/SectionCard'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { wholePercent } from '../metrics'
import type { SingleSnapshot } from '../records'
import { DimensionBars, DimensionRadar } from './dimension-charts'
import { MetricGroups } from './MetricGroups'
import { ScoreGauge } from './ScoreGauge'

/**
 * The comparison is strict: a completeness of 0.4 brings the warning, exactly 0.5 does not.
 */
const enoughData = 0.5

/** One person's month. */
export function SnapshotView({ snapshot }: { snapshot: SingleSnapshot }) {
  // `rank` may be null; the rank and cohort size then drop out together, while the completeness
  // beside them stays.
  const { composite, grade, dimensions, metrics, data_completeness, rank, cohort_size } = snapshot
  const completeness = wholePercent(data_completeness)
  return (
    <div className="@container flex flex-col gap-3">
      <div className="flex flex-wrap items-center @lg:justify-start justify-center gap-x-10">
        <ScoreGauge score={composite} grade={grade} />
        <DimensionRadar dimensions={dimensions} />
      </div>
      {data_completeness < enoughData && (
        <NoticeStrip level="warn">
          데이터 충분도가 {completeness} 로 낮습니다. 측정 가능한 활동 신호가 적어 점수 해석에 주의가 필요합니다.
        </NoticeStrip>
      )}
      <div className="grid @2xl:grid-cols-2 items-start gap-3">
        <SectionCard title="차원 점수">
          <DimensionBars dimensions={dimensions} />
          <p className="mt-3 flex gap-4 border-line border-t pt-2 text-muted text-small">
            {rank !== null && (
              <span>
                전사 순위 <b className="font-bold text-ink">{rank}</b> / {cohort_size}
              </span>
            )}
            <span>데이터 충분도 {completeness}</span>
          </p>
        </SectionCard>
        <SectionCard title="세부 지표">
          <MetricGroups metrics={metrics} />
        </SectionCard>
      </div>
    </div>
  )
}
