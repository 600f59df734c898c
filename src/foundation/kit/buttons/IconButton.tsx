import type { ComponentProps } from 'react'
import { classes } from '../classes'
import { tooltip } from '../popups/tooltip-layer'
import { beganElsewhere } from './double-click'

const sizes = {
  small: 'size-6 *:[svg]:size-4 narrow:size-9',
  normal: 'size-7.5 *:[svg]:size-4.5 narrow:size-10 narrow:*:[svg]:size-5',
  composer: 'size-8 *:[svg]:size-4.5 narrow:size-10 narrow:*:[svg]:size-5',
}

export interface IconButtonProps extends ComponentProps<'button'> {
  /** Tooltip and accessible name. */
  label: string
  /** Small for tools on messages and toasts. */
  size?: keyof typeof sizes
  /** For a button that switches something on: whether it is on. */
  active?: boolean
  /** Closes one of a stack: a second click at the same place means the next. */
  stacked?: boolean
}

/** A frameless button for one icon, given as its child; the icon takes the size that belongs to the button. */
export function IconButton({
  label,
  size = 'normal',
  active,
  stacked = false,
  type = 'button',
  className,
  onClick,
  ...button
}: IconButtonProps) {
  return (
    <button
      aria-label={label}
      aria-pressed={active}
      {...tooltip(label)}
      {...button}
      type={type}
      onClick={(event) => (beganElsewhere(event) && !stacked) || onClick?.(event)}
      className={classes(
        'relative inline-grid shrink-0 place-items-center rounded-6 transition-colors disabled:opacity-50',
        sizes[size],
        active ? 'bg-accent-tint text-accent-ink' : 'text-soft enabled:hover:bg-hover enabled:active:bg-press',
        className,
      )}
    />
  )
}
