import type { CSSProperties } from 'react'

interface AccentPair {
  a: string
  b: string
}

/** The slides take them by turns. */
const deckAccentColours: readonly AccentPair[] = [
  { a: 'rgb(129 140 248)', b: 'rgb(99 102 241)' },
  { a: 'rgb(34 211 238)', b: 'rgb(14 165 233)' },
  { a: 'rgb(167 139 250)', b: 'rgb(139 92 246)' },
  { a: 'rgb(52 211 153)', b: 'rgb(16 185 129)' },
]

/** For the style of a slide, counted from 1; everything on it draws with `--a` and `--b`. */
export function accentStyle(slideNumber: number): CSSProperties & { '--a'?: string; '--b'?: string } {
  const pair = deckAccentColours[(slideNumber - 1) % deckAccentColours.length]
  return { '--a': pair?.a, '--b': pair?.b }
}
