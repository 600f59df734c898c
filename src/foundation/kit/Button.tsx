import type { ComponentProps } from 'react'
import { classes } from './classes'

const looks = {
  primary: 'bg-accent text-white hover:bg-accent-hover active:bg-accent-press',
  danger: 'bg-rose-600 text-white hover:bg-rose-700',
  secondary: 'border border-accent-line bg-sheet text-accent-ink hover:bg-indigo-50 active:bg-indigo-100',
  /** Text only, for what stands beside the real choice. */
  plain: 'text-soft hover:bg-hover active:bg-press',
  /** Text only: leads to something dangerous that is confirmed elsewhere. */
  'plain-danger': 'text-rose-700 hover:bg-rose-50',
}

export interface ButtonProps extends ComponentProps<'button'> {
  variant?: keyof typeof looks
  /** Disables the button; a spinner is the caller's, before the label. */
  busy?: boolean
}

export function Button({ variant = 'secondary', busy = false, disabled, type = 'button', className, ...button }: ButtonProps) {
  return (
    <button
      {...button}
      type={type}
      disabled={disabled || busy}
      aria-busy={busy || undefined}
      className={classes(
        'inline-flex h-8 shrink-0 items-center justify-center gap-2 whitespace-nowrap rounded-8 px-3 font-semibold text-small',
        'transition-colors disabled:pointer-events-none disabled:opacity-50 narrow:h-11 narrow:px-4 narrow:text-reading',
        looks[variant],
        className,
      )}
    />
  )
}
