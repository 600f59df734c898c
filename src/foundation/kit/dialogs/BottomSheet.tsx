import type { ComponentProps, CSSProperties, MouseEvent } from 'react'
import { classes } from '../classes'

interface BottomSheetProps extends ComponentProps<'div'> {
  /** A tap beside the sheet. */
  onDismiss(tap: MouseEvent): void
  /** Share of the window's height, in percent. */
  tallest?: number
}

/** What a dialog, menu or popover becomes on the narrow layout. Render it in a modal `Layer`. */
export function BottomSheet({ onDismiss, tallest = 88, className, style, children, ...sheet }: BottomSheetProps) {
  const size: CSSProperties = { maxHeight: `${tallest}%`, ...style }
  return (
    <div className="fixed inset-0 flex flex-col justify-end">
      <div aria-hidden="true" className="absolute inset-0 animate-fade-in bg-backdrop backdrop-blur-[2px]" onClick={onDismiss} />
      <div
        tabIndex={-1}
        {...sheet}
        className={classes(
          'relative flex animate-sheet-in flex-col rounded-t-16 bg-sheet shadow-4 outline-none',
          // Not as padding, which would take the place of the caller's own.
          'after:h-safe-bottom after:shrink-0',
          className,
        )}
        style={size}
      >
        <div aria-hidden="true" className="mx-auto mt-2 mb-1 h-1 w-9 shrink-0 rounded-full bg-line-strong" />
        {children}
      </div>
    </div>
  )
}
