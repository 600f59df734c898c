import { ChevronsLeftRight } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { usePointerDrag } from '~/foundation/geometry/pointer-drag'
import { classes } from '~/foundation/kit/classes'
import { useCenteredHandleOffset } from '~/foundation/kit/panels/centered-handle'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useIsCoarsePointer } from '~/foundation/window/viewport'

interface PaneSplitterProps {
  /** Names what is resized. */
  label: string
  /** The width of the pane at its left. */
  value: number
  /** The owner clamps and keeps the sum. A drag always counts from the width it began with. */
  apply(base: number, offset: number): void
  reset(): void
}

const keyStep = 16
const largeKeyStep = 40

/** The grip between two panes: drag it or press the arrow keys; a double click, Enter or Space resets it. */
export function PaneSplitter({ label, value, apply, reset }: PaneSplitterProps) {
  const [isDragging, setIsDragging] = useState(false)
  const [grip, gripTop] = useCenteredHandleOffset<HTMLSpanElement>()
  const isCoarse = useIsCoarsePointer()

  const drag = usePointerDrag((event) => {
    event.preventDefault()
    setIsDragging(true)
    return { onMove: ({ x }) => apply(value, x), onEnd: () => setIsDragging(false) }
  })

  function onKeyDown(event: KeyboardEvent) {
    const step = event.shiftKey ? largeKeyStep : keyStep
    if (event.key === 'Enter' || event.key === ' ') reset()
    else if (event.key === 'ArrowLeft') apply(value, -step)
    else if (event.key === 'ArrowRight') apply(value, step)
    else return
    event.preventDefault()
  }

  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule between paragraphs cannot be moved
    <div
      role="separator"
      tabIndex={0}
      aria-label={label}
      aria-orientation="vertical"
      aria-valuemin={0}
      aria-valuenow={value}
      {...tooltip(isDragging ? undefined : `드래그해서 ${label} · 더블클릭으로 초기화`)}
      {...drag}
      onDoubleClick={reset}
      onKeyDown={onKeyDown}
      className={classes(
        'group/splitter relative z-10 flex w-2 shrink-0 cursor-col-resize touch-none justify-center -outline-offset-2',
        isCoarse && 'before:absolute before:-inset-x-2.5 before:inset-y-0',
      )}
    >
      <span className={classes('w-px transition-colors', isDragging ? 'bg-accent' : 'bg-line group-hover/splitter:bg-accent')} />
      <span
        ref={grip}
        style={{ top: gripTop ?? '50%' }}
        className="absolute grid size-4 -translate-y-1/2 place-items-center rounded-full border border-line bg-sheet text-faint group-hover/splitter:border-accent group-hover/splitter:text-accent"
      >
        <ChevronsLeftRight size={10} />
      </span>
    </div>
  )
}
