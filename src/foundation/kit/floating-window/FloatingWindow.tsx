/*
 * Shows a modal dialog above a dimmed page and lets the pointer move, resize and maximise it. The
 * outer component sets up the layer, the backdrop and the area the window may stand in; the frame
 * inside draws the window from the `rect` that `useWindowPlacement` holds. A press on the title
 * bar or on a handle asks that hook for a `Drag`, which `usePointerDrag` then follows.
 */
import { Maximize2, Minimize2 } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { type Drag, isOnControl, usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { IconButton } from '../buttons/IconButton'
import { classes } from '../classes'
import { Layer } from '../layers/Layer'
import { closeByClickBeside } from '../layers/typed-text'
import { PanelTitleBar } from '../panels/PanelTitleBar'
import { useWindowPlacement } from './use-window-placement'
import { type WindowEdge, type WindowSize, windowMargin } from './window-geometry'

interface FloatingWindowProps {
  /** False while it steps aside with all that it holds. */
  open?: boolean
  title: ReactNode
  /** Stands before the window's buttons. */
  headerExtra?: ReactNode
  /** Also called for Escape and the phone's back button. */
  onClose(): void
  /**
   * Holds back the layer's ways of closing and the click beside the window, and is passed on to
   * the title bar.
   */
  closeDisabled?: boolean
  /**
   * Concerns only the click beside the window; the other ways of closing stay.
   */
  closeOnBackdrop?: boolean
  /** Where place, size and being maximised are remembered. */
  storageKey?: string
  defaultSize?: WindowSize
  children: ReactNode
}

/**
 * In pixels. Kept outside the component, so the default is the same object at every render.
 */
const usualSize = { w: 900, h: 720 }

/**
 * The strips along the edges leave 3 units free at both ends, just what the corner squares take
 * up, so the two don't overlap. `as const` keeps each `edge` a literal that fits `WindowEdge`.
 */
const resizeHandles = [
  { edge: 'n', place: 'inset-x-3 top-0 h-1.5', cursor: 'ns-resize' },
  { edge: 's', place: 'inset-x-3 bottom-0 h-1.5', cursor: 'ns-resize' },
  { edge: 'w', place: 'inset-y-3 left-0 w-1.5', cursor: 'ew-resize' },
  { edge: 'e', place: 'inset-y-3 right-0 w-1.5', cursor: 'ew-resize' },
  { edge: 'nw', place: 'top-0 left-0 size-3', cursor: 'nwse-resize' },
  { edge: 'ne', place: 'top-0 right-0 size-3', cursor: 'nesw-resize' },
  { edge: 'sw', place: 'bottom-0 left-0 size-3', cursor: 'nesw-resize' },
  { edge: 'se', place: 'right-0 bottom-0 size-3', cursor: 'nwse-resize' },
] as const

/** A window for longer work, which can be moved, resized and maximised. Unlike under a `FloatingPanel`, the page behind it rests. */
export function FloatingWindow(props: FloatingWindowProps) {
  const { open = true, onClose, closeDisabled = false, closeOnBackdrop = true, storageKey } = props
  // Undefined while closing is disabled, so neither the layer nor the backdrop has anything to
  // call.
  const close = closeDisabled ? undefined : onClose
  // The area around the frame lets pointer events through, so a press beside the window reaches
  // the backdrop under it; the frame takes them again for itself. `hidden` instead of unmounting
  // keeps the state of the content while the window is not open.
  return (
    <Layer kind="modal" open={open} focus="box" onClose={close}>
      {/* Beside the window and not around it, so that a drag that ends out here is no click on it. */}
      <div
        aria-hidden="true"
        hidden={!open}
        className="fixed inset-0 animate-fade-in bg-backdrop [-webkit-app-region:no-drag]"
        {...closeByClickBeside(() => closeOnBackdrop && close?.())}
      />
      <div hidden={!open} className="pointer-events-none fixed inset-x-0 top-safe-top bottom-safe-bottom">
        <WindowFrame key={storageKey} {...props} />
      </div>
    </Layer>
  )
}

/**
 * A component of its own so that its `key` can start it afresh for another `storageKey`. The
 * children are then mounted anew as well and lose their state.
 */
function WindowFrame({ title, headerExtra, onClose, closeDisabled, storageKey, defaultSize = usualSize, children }: FloatingWindowProps) {
  const titleId = useId()
  const { rect, maximized, toggleMaximized, beginMove, beginResize } = useWindowPlacement(storageKey, defaultSize)
  // Undefined means no drag. Without this check, pressing a button in the title bar would move the
  // window; the double click asks the same, or two quick clicks on a button would also maximise
  // it.
  const move = usePointerDrag((event) => (isOnControl(event) ? undefined : beginMove()))
  // The frame ends `windowMargin` before the right and bottom edges: at x = 100 in an area 600
  // wide, a width of 900 shrinks to 500 minus the margin. Only the display gives way; `rect` keeps
  // its 900.
  return (
    <div
      role="dialog"
      aria-modal="true"
      aria-labelledby={titleId}
      tabIndex={-1}
      className="pointer-events-auto absolute flex animate-fade-in flex-col rounded-12 bg-sheet shadow-4 outline-none"
      style={{
        left: rect.x,
        top: rect.y,
        // A phone is narrower than the smallest window.
        width: `min(${rect.w}px, 100% - ${rect.x + windowMargin}px)`,
        height: `min(${rect.h}px, 100% - ${rect.y + windowMargin}px)`,
      }}
    >
      <PanelTitleBar
        {...move}
        titleId={titleId}
        title={title}
        onClose={onClose}
        closeDisabled={closeDisabled}
        onDoubleClick={(event) => isOnControl(event) || toggleMaximized()}
        className={classes('touch-none', !maximized && 'cursor-move')}
      >
        {headerExtra}
        <IconButton label={maximized ? '이전 크기로' : '최대화'} onClick={toggleMaximized}>
          {maximized ? <Minimize2 /> : <Maximize2 />}
        </IconButton>
      </PanelTitleBar>
      <div className="isolate min-h-0 flex-1 overflow-hidden rounded-b-12">{children}</div>
      {!maximized && resizeHandles.map((handle) => <ResizeHandle key={handle.edge} {...handle} begin={beginResize} />)}
    </div>
  )
}

interface ResizeHandleProps {
  edge: WindowEdge
  place: string
  /**
   * Used twice: as the style of the handle, and passed to `begin` along with the edge.
   */
  cursor: string
  begin(edge: WindowEdge, cursor: string): Drag | undefined
}

/**
 * Each handle calls `usePointerDrag` for itself. A hook can't be called in the frame's loop, as
 * the handles go from eight to none when the window is maximised.
 */
function ResizeHandle({ edge, place, cursor, begin }: ResizeHandleProps) {
  const drag = usePointerDrag(() => begin(edge, cursor))
  // `touch-none` keeps the browser from taking a drag by finger for scrolling.
  return <div {...drag} aria-hidden="true" data-edge={edge} className={classes('absolute touch-none', place)} style={{ cursor }} />
}
