import { type KeyboardEvent, useEffect, useState } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { classes } from '../classes'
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

const keyStep = 16

/** Changes a panel's width: drag it, or press the arrow keys; a double click or Enter brings back the usual width. */
export function PanelResizeHandle({ side, width, min, max, onResize, onCommit, onReset, className }: PanelResizeHandleProps) {
  const hint = useKitTexts().resizeHint
  const [isDragging, setDragging] = useState(false)
  useEffect(() => {
    if (isDragging) return lockCursorAndSelection()
  }, [isDragging])

  const widthAfter = (movedRight: number) => clamp(width + (side === 'right' ? movedRight : -movedRight), min, max)
  const drag = usePointerDrag((event) => {
    event.preventDefault()
    setDragging(true)
    return {
      onMove: ({ x }) => onResize(widthAfter(x)),
      onEnd: ({ x }) => {
        setDragging(false)
        onCommit(widthAfter(x))
      },
    }
  })
  const onKeyDown = (event: KeyboardEvent) => {
    const steps: Record<string, number> = { ArrowLeft: -keyStep, ArrowRight: keyStep }
    const step = steps[event.key]
    if (step === undefined && event.key !== 'Enter') return
    event.preventDefault()
    if (step === undefined) onReset()
    else onCommit(widthAfter(step))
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
      {...tooltip(isDragging ? undefined : hint)}
      {...drag}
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
