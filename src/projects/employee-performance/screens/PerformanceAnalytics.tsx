/*
 * Lets the viewer step through the company's monthly figures, create missing profiles and have a
 * month computed. useMonth holds the month and its figures, while two separate actions do the work
 * on the server. Computing changes what is on screen, so it ends with a reload; creating profiles
 * only reports its counts.
 */
import { Calculator, UserRoundPlus } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { failureTo, type Notify } from '../notify'
import { currentPeriod } from '../periods'
import { performanceApi } from '../service'
import { CompanyStats } from './CompanyStats'
import { PerformanceEmpty, PerformanceFailure, PerformanceLoading, ScreenHeading } from './frame'
import { MonthStepper } from './MonthStepper'
import { useMonth } from './use-month'

/**
 * The month asked for travels with its figures, so the reply itself tells which month it belongs
 * to.
 */
const loadStats = async (period: string) => ({ period, stats: await performanceApi.stats(period) })

export function PerformanceAnalytics({ notify }: { notify: Notify }) {
  const { period, stepTo, shown, isLoading, failure, reload } = useMonth(currentPeriod, loadStats, notify)
  const seed = useAction(async () => {
    const { created, total } = await performanceApi.bootstrapProfiles()
    notify(`프로필 ${created}명 생성(총 ${total})`, 'success')
  }, failureTo(notify))
  // The run is keyed by the month on screen. While either action is busy the other's button is
  // disabled, so the two can't be started side by side from here.
  const compute = useAction(
    async () => {
      const { cohort_size } = await performanceApi.compute(period)
      notify(`성과 계산 완료 — ${cohort_size}명`, 'success')
      // Waiting for the reload keeps the action going until the new figures have been fetched. The
      // success notice comes before it, as the computing is done by then, however the reload ends.
      await reload()
    },
    { keyOf: () => period, ...failureTo(notify) },
  )

  // The order of the cases matters: a failure must be told before the empty state, which would
  // otherwise claim that there are no snapshots. A total of 0 counts as empty too, which keeps
  // CompanyStats from dividing by it.
  return (
    <>
      <ScreenHeading title="전사 분석">
        <MonthStepper period={period} onChange={stepTo} />
        <div className="flex gap-2">
          <Button icon={<UserRoundPlus size={14} />} busy={seed.isBusy} disabled={compute.isBusy} onClick={() => seed.run()}>
            프로필 시드
          </Button>
          <Button
            variant="primary"
            icon={<Calculator size={14} />}
            busy={compute.isBusy}
            disabled={seed.isBusy}
            onClick={() => compute.run()}
          >
            성과 계산
          </Button>
        </div>
      </ScreenHeading>
      {isLoading ? (
        <PerformanceLoading />
      ) : failure !== undefined ? (
        <PerformanceFailure error={failure} onRetry={reload} />
      ) : shown && shown.stats.total > 0 ? (
        <CompanyStats stats={shown.stats} />
      ) : (
        <PerformanceEmpty title={`${period} 스냅샷이 없습니다`} hint="‘성과 계산’ 으로 이 기간의 전사 스냅샷을 생성하세요." />
      )}
    </>
  )
}
