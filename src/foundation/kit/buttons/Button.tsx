import type { ComponentProps, MouseEvent, ReactNode } from 'react'
import { classes } from '../classes'
import { useFocusAfterWork } from '../layers/focus'
import { Spinner } from '../states/Spinner'
import { beganElsewhere, useRepeatedClick } from './double-click'

const looks = {
  primary: 'bg-accent text-white enabled:hover:bg-accent-hover enabled:active:bg-accent-press',
  danger: 'bg-rose-600 text-white enabled:hover:bg-rose-700',
  secondary: 'border border-accent-line bg-sheet text-accent-ink enabled:hover:bg-indigo-50 enabled:active:bg-indigo-100',
  /** Approves, in a list whose rows each have one. */
  success: 'border border-emerald-200 bg-emerald-50 text-emerald-700 enabled:hover:bg-emerald-100',
  /** Text only, for what stands beside the real choice. */
  plain: 'text-soft enabled:hover:bg-hover enabled:active:bg-press',
  /** Text only: leads to something dangerous that is confirmed elsewhere. */
  'plain-danger': 'text-rose-700 enabled:hover:bg-rose-50',
  /** Ends something that others still work on, or asks for a second look. */
  warning: 'border border-amber-200 bg-amber-50 text-amber-800 enabled:hover:bg-amber-100',
}

const sizes = {
  normal: 'h-8 gap-2 px-3 text-small narrow:h-11 narrow:px-4 narrow:text-reading',
  /** Inside a row, a card or a toast. */
  small: 'h-6.5 gap-1.5 px-2.5 text-small narrow:h-9',
  /** For the one step that a whole page is about. */
  large: 'h-11 gap-2 px-4 text-reading',
}

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: keyof typeof looks
  size?: keyof typeof sizes
  /** Before the label. */
  icon?: ReactNode
  /** Disables the button, and puts a spinner in the place of its icon. */
  busy?: boolean
}

export function Button({
  variant = 'secondary',
  size = 'normal',
  icon,
  busy = false,
  children,
  disabled,
  type = 'button',
  className,
  onClick,
  ...button
}: ButtonProps) {
  const isOff = disabled || busy
  const isRepeated = useRepeatedClick(isOff)
  const keepFocus = useFocusAfterWork(isOff)
  const press = (event: MouseEvent<HTMLButtonElement>) => {
    keepFocus(event)
    const isStray = [beganElsewhere(event), isRepeated(event)].includes(true)
    if (isStray) event.preventDefault()
    else onClick?.(event)
  }
  return (
    <button
      {...button}
      type={type}
      disabled={isOff}
      aria-busy={busy || undefined}
      onClick={press}
      className={classes(
        'inline-flex shrink-0 items-center justify-center whitespace-nowrap rounded-8 font-semibold',
        'transition-colors disabled:opacity-50',
        sizes[size],
        looks[variant],
        className,
      )}
    >
      {busy ? <Spinner /> : icon}
      {children}
    </button>
  )
}
