import { type ReactNode, useState } from 'react'
import { setThreadWidth, threadWidthDefault, threadWidthMax, threadWidthMin, useThreadWidth } from '~/foundation/kit/panels/panel-widths'
import { classes } from '../classes'
import { useEscape } from '../layers/keys'
import { useFocusReturn } from './focus-return'
import { PanelResizeHandle } from './PanelResizeHandle'

export interface DockedPanelProps {
  /** False while the panel closes. */
  visible: boolean
  onClose(): void
  /** Fills its host, on the narrow layout. */
  fullScreen?: boolean
  /** Floats over the conversation at its right edge instead of standing beside it. */
  overlay?: boolean
  overlayMaxWidth?: number
}

/** A panel at the right edge of the conversation, as wide as the user last made one. Escape closes it. */
export function DockedPanel(props: DockedPanelProps & { label: string; children: ReactNode }) {
  const { visible, onClose, fullScreen = false, overlay = false, overlayMaxWidth = Number.POSITIVE_INFINITY, label, children } = props
  const storedWidth = useThreadWidth()
  const [draggedWidth, setDraggedWidth] = useState<number | null>(null)
  const wantedWidth = draggedWidth ?? storedWidth
  const width = overlay ? Math.min(wantedWidth, overlayMaxWidth) : wantedWidth
  const keepWidth = (chosen: number) => {
    setThreadWidth(chosen)
    setDraggedWidth(null)
  }
  useEscape(visible, onClose)
  const panel = useFocusReturn<HTMLElement>(visible)

  if (fullScreen) {
    return (
      <aside
        ref={panel}
        aria-label={label}
        inert={!visible}
        className={classes('flex h-full flex-col bg-sheet', fading, !visible && 'opacity-0')}
      >
        {children}
      </aside>
    )
  }
  return (
    <aside
      ref={panel}
      aria-label={label}
      inert={!visible}
      className={classes(
        'h-full shrink-0 starting:w-0!',
        overlay ? 'absolute inset-y-0 right-0 z-panel shadow-3' : 'relative',
        draggedWidth === null && 'transition-[width] duration-move ease-move motion-reduce:transition-none',
      )}
      style={{ width: visible ? width : 0 }}
    >
      <div className="h-full overflow-hidden">
        {/* As wide as it will be, so that no text moves while the panel opens. */}
        <div className={classes('flex h-full flex-col border-line border-l bg-sheet', fading, !visible && 'opacity-0')} style={{ width }}>
          {children}
        </div>
      </div>
      {visible && (
        <PanelResizeHandle
          side="left"
          width={wantedWidth}
          min={threadWidthMin}
          max={threadWidthMax}
          onResize={setDraggedWidth}
          onCommit={keepWidth}
          onReset={() => keepWidth(threadWidthDefault)}
        />
      )}
    </aside>
  )
}

const fading = 'transition-opacity duration-move starting:opacity-0'
