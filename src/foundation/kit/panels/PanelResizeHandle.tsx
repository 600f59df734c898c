import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { classes } from '../classes'
import { clamp } from '../layers/place-beside'
import { tooltip } from '../popups/tooltip-layer'

interface PanelResizeHandleProps {
  /** The panel's edge that the handle moves. */
  side: 'left' | 'right'
  /** The panel's width now, from which a drag starts. */
  width: number
  min: number
  max: number
  /** While dragging. */
  onResize(width: number): void
  /** When the handle is let go. */
  onCommit(width: number): void
  onReset(): void
  /** Where it stands within the panel; centred on the edge unless given. */
  className?: string
}

const hint = '드래그하여 폭 조절 · 더블클릭 시 기본값'
const keyStep = 16

/** Changes a panel's width: drag it, or press the arrow keys; a double click or Enter brings back the usual width. */
export function PanelResizeHandle({ side, width, min, max, onResize, onCommit, onReset, className }: PanelResizeHandleProps) {
  const [start, setStart] = useState<{ x: number; width: number } | null>(null)
  const reached = useRef(width)
  useEffect(() => {
    if (start) return lockCursorAndSelection()
  }, [start])

  const widthAfter = (from: number, movedRight: number) => clamp(from + (side === 'right' ? movedRight : -movedRight), min, max)
  const beginDrag = (event: PointerEvent<HTMLElement>) => {
    event.preventDefault()
    event.currentTarget.setPointerCapture(event.pointerId)
    reached.current = width
    setStart({ x: event.clientX, width })
  }
  const drag = (event: PointerEvent) => {
    if (!start) return
    reached.current = widthAfter(start.width, event.clientX - start.x)
    onResize(reached.current)
  }
  // A cancelled drag no longer says where the pointer is.
  const endDrag = () => {
    if (!start) return
    setStart(null)
    onCommit(reached.current)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    const steps: Record<string, number> = { ArrowLeft: -keyStep, ArrowRight: keyStep }
    const step = steps[event.key]
    if (step === undefined && event.key !== 'Enter') return
    event.preventDefault()
    if (step === undefined) onReset()
    else onCommit(widthAfter(width, step))
  }
  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule between paragraphs cannot be moved
    <div
      role="separator"
      tabIndex={0}
      aria-orientation="vertical"
      aria-label={hint}
      aria-valuenow={width}
      aria-valuemin={min}
      aria-valuemax={max}
      {...tooltip(start ? undefined : hint)}
      onPointerDown={beginDrag}
      onPointerMove={drag}
      onPointerUp={endDrag}
      onPointerCancel={endDrag}
      onDoubleClick={onReset}
      onKeyDown={onKeyDown}
      className={classes(
        'absolute inset-y-0 z-10 w-2 cursor-col-resize touch-none [-webkit-app-region:no-drag]',
        'before:absolute before:inset-y-0 before:left-1/2 before:w-px before:-translate-x-1/2 before:transition-colors',
        'hover:before:bg-accent active:before:bg-accent',
        className ?? (side === 'left' ? '-left-1' : '-right-1'),
      )}
    />
  )
}

/** The pointer leaves the narrow handle while dragging; the page then neither changes its cursor nor selects text. */
function lockCursorAndSelection(): () => void {
  const { style } = document.body
  const { cursor, userSelect } = style
  Object.assign(style, { cursor: 'col-resize', userSelect: 'none' })
  return () => void Object.assign(style, { cursor, userSelect })
}
