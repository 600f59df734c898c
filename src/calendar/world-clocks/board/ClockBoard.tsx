/*
 * Draws the full availability board, with a marker that follows the present until the user drags
 * it elsewhere. The lanes come from useWorldClockLanes; scrubbing changes only the marker and the
 * times at the right, while the line for the present and the count of zones at work stay with now.
 */
import { useState } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import type { WorldClockEntry } from '../clock-list'
import { useWorldClockLanes } from '../zones/lanes'
import { isWorkingHourInZone } from '../zones/zone-time'
import { HourAxis } from './ClockAvailabilityRow'
import { instantAt, positionOf } from './day-axis'
import { LaneRows } from './LaneRows'

/** When each zone is at work during my day. Scrubbing along it tells their local times at any hour. */
export function ClockBoard({ clocks, now }: { clocks: WorldClockEntry[]; now: number }) {
  const day = useWorldClockLanes(clocks, now)
  // In percent of my day, or null to follow the present. 0 is a real position, midnight, so tests
  // must be for null and not for falsiness.
  const [scrubPosition, setScrubPosition] = useState<number | null>(null)
  // Has to stay below the hooks, which must run in the same order on each render.
  if (day.countries.length === 0) {
    return (
      <p className="text-muted text-small">해외 출장 지역·직원을 등록하면 연락 가능 시간대가 표시됩니다. (내 위치: {day.myCity} · 자동)</p>
    )
  }

  const isScrubbed = scrubPosition !== null
  const nowPosition = positionOf(now)
  // Counted at now, even while another time is selected.
  const working = day.countries.filter(({ tz }) => isWorkingHourInZone(tz, now)).length
  // Rows report a fraction, the marker wants percent: a press a quarter of the way along gives
  // 0.25 and is kept as 25, under the axis label 6. The button back to the present sets null
  // again.
  return (
    <div>
      <div className="mb-1 flex min-h-6.5 flex-wrap items-center gap-x-2 text-small narrow:min-h-14 narrow:content-between">
        <h3 className="mr-auto font-semibold text-ink">연락 가능 시간대 (가로=내 시간)</h3>
        {isScrubbed && (
          <Button size="small" onClick={() => setScrubPosition(null)}>
            지금으로
          </Button>
        )}
        <p className="text-muted narrow:w-full">
          내 위치 <b className="font-semibold text-body">{day.myCity}</b> · 지금{' '}
          <b className={working > 0 ? 'font-semibold text-emerald-700' : 'font-semibold'}>{working}곳</b> 가능
        </p>
      </div>
      <HourAxis everyHours={3} caption={isScrubbed ? '선택' : '현재'} />
      <LaneRows
        day={day}
        instant={isScrubbed ? instantAt(scrubPosition, now) : now}
        nowPosition={nowPosition}
        markerPosition={scrubPosition ?? nowPosition}
        onScrub={(fraction) => setScrubPosition(fraction * 100)}
      />
      <p className="mt-2 font-normal text-caption text-muted [&_b]:font-semibold [&_b]:text-soft">
        진한 칸 = 내 근무시간과 겹쳐 <b>연락하기 좋은 때</b> · 연한 칸 = 그쪽만 근무 · 빨간선 = {isScrubbed ? '선택 시각' : '지금'}.{' '}
        <b>타임라인을 클릭·드래그</b>하면 그 시각의 현지 시간이 오른쪽에 표시됩니다.
      </p>
    </div>
  )
}
