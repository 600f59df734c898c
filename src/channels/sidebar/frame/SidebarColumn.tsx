import { type ReactNode, useState } from 'react'
import { useT } from '~/foundation/i18n/provider'
import { PanelResizeHandle } from '~/foundation/kit/panels/PanelResizeHandle'
import {
  setSidebarWidth,
  sidebarWidthDefault,
  sidebarWidthMax,
  sidebarWidthMin,
  useSidebarWidth,
} from '~/foundation/kit/panels/panel-widths'

/** The sidebar's place at the left edge, as wide as the user wants it, or the whole screen. */
export function SidebarColumn({ fullWidth, children }: { fullWidth: boolean; children: ReactNode }) {
  const t = useT()
  const storedWidth = useSidebarWidth()
  const [draggedWidth, setDraggedWidth] = useState<number | null>(null)
  const width = draggedWidth ?? storedWidth
  const keepWidth = (next: number) => {
    setDraggedWidth(null)
    setSidebarWidth(next)
  }
  return (
    <nav aria-label={t('sidebar.title')} className="relative flex h-full flex-col bg-frame" style={{ width: fullWidth ? '100%' : width }}>
      {children}
      {!fullWidth && (
        <PanelResizeHandle
          side="right"
          width={width}
          min={sidebarWidthMin}
          max={sidebarWidthMax}
          onResize={setDraggedWidth}
          onCommit={keepWidth}
          onReset={() => keepWidth(sidebarWidthDefault)}
        />
      )}
    </nav>
  )
}
