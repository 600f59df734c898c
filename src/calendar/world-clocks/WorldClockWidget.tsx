/*
 * Shows the world clocks in small and opens the full view on a click. The list comes from the
 * store and the time from a clock that ticks by the minute; both go down to the compact board.
 */
import { Clock } from 'lucide-react'
import { useState } from 'react'
import { useCurrentMinute } from '~/foundation/clocks/clock-tick'
import { Button } from '~/foundation/kit/buttons/Button'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { CompactClockBoard } from './board/CompactClockBoard'
import { useWorldClocks } from './store'

/**
 * Imported dynamically, so that the panel's code can load apart from the widget's.
 */
const WorldClockPanel = onDemand(async () => (await import('./WorldClockPanel')).WorldClockPanel, 'dialog')

const expandLabel = '출장 현황 자세히 보기 · 직원 등록'

interface WorldClockWidgetProps {
  /** Shows the clocks in full; without it the widget opens a panel of its own. */
  onExpand?(): void
}

export function WorldClockWidget({ onExpand }: WorldClockWidgetProps) {
  const clocks = useWorldClocks()
  const now = useCurrentMinute()
  const [isPanelOpen, setIsPanelOpen] = useState(false)
  // With onExpand given, isPanelOpen stays false and the widget's own panel is never rendered.
  const expand = () => (onExpand ? onExpand() : setIsPanelOpen(true))
  // Without clocks there is a plain labelled button. With clocks the whole board is the button, so
  // nothing inside it may be interactive.
  return (
    <>
      {clocks.length === 0 ? (
        <Button variant="plain" size="small" icon={<Clock size={14} />} className="w-full" onClick={expand}>
          출장 현황 / 세계 시계
        </Button>
      ) : (
        <button
          type="button"
          aria-label={expandLabel}
          {...tooltip(expandLabel)}
          onClick={expand}
          className="block max-h-44 w-full overflow-y-auto rounded-6 p-1 text-left transition-colors hover:bg-hover"
        >
          <CompactClockBoard clocks={clocks} now={now} />
        </button>
      )}
      {isPanelOpen && <WorldClockPanel onClose={() => setIsPanelOpen(false)} />}
    </>
  )
}
