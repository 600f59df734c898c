import type { ReactNode } from 'react'
import { findJamoMatchRange } from './hangul'

/** The text in three pieces around its first match; nothing when it has none. */
export function splitHighlight(text: string, query: string): { pre: string; hit: string; post: string } | undefined {
  const range = findJamoMatchRange(text, query)
  if (!range) return undefined
  const characters = [...text.normalize('NFC')]
  const piece = (from: number, to?: number) => characters.slice(from, to).join('')
  return { pre: piece(0, range[0]), hit: piece(...range), post: piece(range[1]) }
}

/** A name with the part marked that the search found. */
export function highlightMatch({ text, query }: { text: string; query: string }): ReactNode {
  const split = splitHighlight(text, query)
  if (!split) return text
  return (
    <>
      {split.pre}
      <mark className="rounded-[3px] bg-amber-100 px-px text-indigo-950">{split.hit}</mark>
      {split.post}
    </>
  )
}
