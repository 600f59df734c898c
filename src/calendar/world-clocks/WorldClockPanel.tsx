/*
 * Shows the full clock board in a floating panel, with a form for adding clocks below it. Clocks
 * are read from the store and changed through its functions, so no copy is kept here.
 */
import { Clock } from 'lucide-react'
import { useEffect } from 'react'
import { FloatingPanel } from '~/foundation/kit/panels/FloatingPanel'
import { ZoneGroupList } from './board/ZoneGroupList'
import { AddClock } from './pickers/AddClock'
import { refreshWorldClocks, removeWorldClocks, saveWorldClocks, useWorldClocks } from './store'

const title = (
  <>
    <span className="block truncate leading-5">출장 현황 · 세계 시계</span>
    <span className="block truncate font-normal text-caption text-muted">드래그로 이동 · 배경 작업 가능 · 직원 등록 시 메시지·통화</span>
  </>
)

/** Where the company's board of business trips is read and kept. */
export function WorldClockPanel({ onClose }: { onClose(): void }) {
  const clocks = useWorldClocks()
  // Runs once, when the panel opens. void drops the result, which React would otherwise take for a
  // cleanup function.
  useEffect(() => void refreshWorldClocks(), [])
  // Saving takes the whole list, so a new clock is appended to those of this render.
  return (
    <FloatingPanel title={title} icon={<Clock size={16} />} width={580} onClose={onClose}>
      <div className="space-y-3">
        <ZoneGroupList clocks={clocks} onRemove={removeWorldClocks} />
        <AddClock clocks={clocks} onAdd={(clock) => saveWorldClocks([...clocks, clock])} />
        <p className="font-normal text-caption text-muted">
          아바타를 눌러 프로필(메시지·통화)을 엽니다. 타임라인을 클릭·드래그하면 그 시각의 현지 시간이 표시됩니다.
        </p>
      </div>
    </FloatingPanel>
  )
}
