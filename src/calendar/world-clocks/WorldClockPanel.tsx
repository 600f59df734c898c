import { FloatingPanel } from '~/foundation/kit/panels/FloatingPanel'
import { NotYetBuilt } from '~/foundation/on-demand/not-yet-built'

export function WorldClockPanel({ onClose }: { onClose(): void }) {
  return (
    <FloatingPanel onClose={onClose} title="출장 현황 · 세계 시계" width={580}>
      <NotYetBuilt title="출장 현황 · 세계 시계" />
    </FloatingPanel>
  )
}
