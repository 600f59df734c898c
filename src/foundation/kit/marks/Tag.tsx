import type { ComponentProps } from 'react'
import { classes } from '../classes'

/** A light tint, a line around it and dark text. */
export const tagTones = {
  indigo: 'border-indigo-200 bg-indigo-50 text-indigo-700',
  emerald: 'border-emerald-200 bg-emerald-50 text-emerald-700',
  amber: 'border-amber-200 bg-amber-50 text-amber-700',
  rose: 'border-rose-200 bg-rose-50 text-rose-700',
  sky: 'border-sky-200 bg-sky-50 text-sky-700',
  violet: 'border-violet-200 bg-violet-50 text-violet-700',
  slate: 'border-slate-200 bg-slate-100 text-slate-700',
}

const shape = 'inline-flex shrink-0 items-center gap-1 whitespace-nowrap rounded-4 border px-1.5 text-tag'

/** emerald: done · amber: waiting · rose: error, overdue · sky: in progress · violet: approval · indigo: information · slate: draft, unknown */
export type TagTone = keyof typeof tagTones

interface TagProps extends Omit<ComponentProps<'button'>, 'ref'> {
  tone?: TagTone
  /** Classes for fill, edge and text in place of a tone's, for colours that come from elsewhere. */
  colors?: string
}

/** A state or trait in a word, after a 12 px icon if it has one. With `onClick` it is a button, as for the menu that changes the state. */
export function Tag({ tone = 'slate', colors = tagTones[tone], className, ...element }: TagProps) {
  if (!element.onClick) return <span {...element} className={classes(shape, colors, className)} />
  // The fingertip gets more than the small tag.
  const pressable = 'relative transition-[filter] after:absolute after:-inset-1.5 enabled:hover:brightness-96 disabled:opacity-50'
  return <button {...element} type="button" className={classes(shape, colors, pressable, className)} />
}
