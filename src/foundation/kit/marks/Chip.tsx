import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '../classes'
import { tooltip } from '../popups/tooltip-layer'

interface ChipProps {
  text: string
  /** A dot, icon or avatar before the text. */
  startElement?: ReactNode
  /** A size or count after the text. */
  endElement?: ReactNode
  /** Its tooltip. */
  hint?: string
  onRemove(): void
  /** The remove button's accessible name. */
  removeLabel?: string
  /** The remove button's tooltip. */
  removeHint?: string
  disabled?: boolean
  /** Classes for fill and text, in place of the indigo tint. */
  colors?: string
}

/** One of several things that were entered or picked, with the button that takes it away again. */
export function Chip(props: ChipProps) {
  const {
    text,
    startElement,
    endElement,
    hint,
    onRemove,
    removeLabel,
    removeHint,
    disabled,
    colors = 'bg-indigo-50 text-indigo-700',
  } = props
  return (
    <span
      {...tooltip(hint)}
      className={classes('inline-flex h-6 min-w-0 max-w-full items-center gap-1.5 rounded-6 pl-2 text-small narrow:h-8', colors)}
    >
      {startElement}
      <span className="truncate">{text}</span>
      {endElement}
      <button
        type="button"
        aria-label={removeLabel ?? `${text} 제거`}
        {...tooltip(removeHint)}
        disabled={disabled}
        onClick={onRemove}
        // Enter presses this button, and is not meant for the field around it.
        onKeyDown={(event) => event.key === 'Enter' && event.stopPropagation()}
        className="pointer-events-auto relative -ml-1 grid size-6 shrink-0 place-items-center rounded-6 enabled:hover:bg-hover narrow:size-8"
      >
        <X size={12} />
      </button>
    </span>
  )
}
