import type { ComponentProps } from 'react'
import { classes } from '../classes'

/** A filter or option that is on or off, as high as a field; tinted while it is on. It may open a menu of the filter's values. */
export function ToggleButton({ pressed, className, ...button }: ComponentProps<'button'> & { pressed: boolean }) {
  return (
    <button
      {...button}
      type="button"
      aria-pressed={button['aria-haspopup'] ? undefined : pressed}
      className={classes(
        'inline-flex h-8 shrink-0 items-center gap-1.5 whitespace-nowrap rounded-8 border px-2.5 font-medium text-small transition-colors disabled:opacity-50 narrow:h-9',
        pressed ? 'border-accent-line bg-indigo-50 text-accent-ink' : 'border-line-strong text-soft enabled:hover:bg-hover',
        className,
      )}
    />
  )
}
