import { textHash } from '~/foundation/text/text-hash'

/** Style classes of one colour. */
interface KeyColor {
  /** A light tint. */
  bg: string
  text: string
  border: string
  /** The strong fill of what is switched on. */
  activeBg: string
  dot: string
}

/** The order decides which key gets which colour, so it stays. */
const palette = [
  { bg: 'bg-indigo-50', text: 'text-indigo-700', border: 'border-indigo-200', activeBg: 'bg-indigo-500', dot: 'bg-indigo-500' },
  { bg: 'bg-sky-50', text: 'text-sky-700', border: 'border-sky-200', activeBg: 'bg-sky-500', dot: 'bg-sky-500' },
  { bg: 'bg-emerald-50', text: 'text-emerald-700', border: 'border-emerald-200', activeBg: 'bg-emerald-500', dot: 'bg-emerald-500' },
  { bg: 'bg-amber-50', text: 'text-amber-700', border: 'border-amber-200', activeBg: 'bg-amber-500', dot: 'bg-amber-500' },
  { bg: 'bg-rose-50', text: 'text-rose-700', border: 'border-rose-200', activeBg: 'bg-rose-500', dot: 'bg-rose-500' },
  { bg: 'bg-violet-50', text: 'text-violet-700', border: 'border-violet-200', activeBg: 'bg-violet-500', dot: 'bg-violet-500' },
  { bg: 'bg-teal-50', text: 'text-teal-700', border: 'border-teal-200', activeBg: 'bg-teal-500', dot: 'bg-teal-500' },
  { bg: 'bg-fuchsia-50', text: 'text-fuchsia-700', border: 'border-fuchsia-200', activeBg: 'bg-fuchsia-500', dot: 'bg-fuchsia-500' },
  { bg: 'bg-cyan-50', text: 'text-cyan-700', border: 'border-cyan-200', activeBg: 'bg-cyan-500', dot: 'bg-cyan-500' },
  { bg: 'bg-orange-50', text: 'text-orange-700', border: 'border-orange-200', activeBg: 'bg-orange-500', dot: 'bg-orange-500' },
] as const satisfies KeyColor[]

/** A colour for a tag or category that is the same in every window and after every start. */
export function colorForKey(key: string): KeyColor {
  return palette[textHash(key) % palette.length] ?? palette[0]
}
