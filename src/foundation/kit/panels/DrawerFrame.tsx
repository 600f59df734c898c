import type { ReactNode } from 'react'
import { Layer } from '../layers/Layer'
import { closeByClickBeside } from '../layers/typed-text'
import { DrawerTitlebarStrip } from './DrawerTitlebarStrip'

export interface DrawerFrameProps {
  onClose(): void
  /** The accessible name, or the id of the element that holds it. */
  label?: string
  labelledBy?: string
  width?: number
  /** As a CSS length; by default 92 % of the window. */
  maxWidth?: string
  closeOnEsc?: boolean
  /** The `FloatingPanel`s that are open stay above it. */
  beneathWindows?: boolean
  /** A `PanelResizeHandle` for its left edge. */
  resizeHandle?: ReactNode
  children: ReactNode
}

/** Backdrop and sheet of a `SideDrawer`, for a panel that brings its own header. Open while mounted. */
export function DrawerFrame({
  onClose,
  closeOnEsc,
  beneathWindows,
  label,
  labelledBy,
  width = 420,
  maxWidth = '92%',
  resizeHandle,
  children,
}: DrawerFrameProps) {
  return (
    <Layer kind="modal" beneathWindows={beneathWindows} onClose={onClose} closeOnEsc={closeOnEsc}>
      <div className="fixed inset-0 flex justify-end overflow-clip">
        <div aria-hidden="true" className="absolute inset-0 animate-fade-in bg-press" {...closeByClickBeside(onClose)} />
        <div
          role="dialog"
          aria-modal="true"
          aria-label={label}
          aria-labelledby={labelledBy}
          tabIndex={-1}
          className="relative flex h-full animate-drawer-in flex-col bg-sheet pt-safe-top pb-safe-bottom shadow-3 outline-none"
          style={{ width, maxWidth }}
        >
          <DrawerTitlebarStrip />
          {children}
          {resizeHandle}
        </div>
      </div>
    </Layer>
  )
}
