import type { ReactNode } from 'react'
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

export const tagShape = 'inline-flex shrink-0 items-center gap-1 whitespace-nowrap rounded-4 border px-1.5 text-tag'

/** emerald: done · amber: waiting · rose: error, overdue · sky: in progress · violet: approval · indigo: information · slate: draft, unknown */
export type TagTone = keyof typeof tagTones

export function Tag({ tone = 'slate', children }: { tone?: TagTone; children: ReactNode }) {
  return <span className={classes(tagShape, tagTones[tone])}>{children}</span>
}
