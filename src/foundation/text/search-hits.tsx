import type { ReactNode } from 'react'

export interface SearchOptions {
  /** The search term; without one nothing is marked. */
  highlight?: string
  /** The number of the hit that the search stands on. */
  activeIndex?: number
  /** Holds the number of the next hit. The text functions advance it, so hits are numbered in reading order. */
  counterRef?: { current: number }
  /** Called with the element of the active hit once it is on screen. */
  registerActiveEl?: (element: HTMLElement) => void
}

function hitPositions(text: string, term: string): number[] {
  const found: number[] = []
  const within = text.toLowerCase()
  const sought = term.toLowerCase()
  for (let at = within.indexOf(sought); at >= 0; at = within.indexOf(sought, at + sought.length)) found.push(at)
  return found
}

/** How many hits the term has in the text, ignoring case; hits never overlap. */
export function countMatches(text: string | null | undefined, term: string | null | undefined): number {
  return text && term ? hitPositions(text, term).length : 0
}

/** A stretch of plain text with its search hits marked. Its first hit has the counter's number; the counter stays as it is. */
export function HighlightedText({ text, options }: { text: string; options: SearchOptions }) {
  const { highlight, activeIndex, counterRef, registerActiveEl } = options
  if (!highlight) return text
  const parts: ReactNode[] = []
  let end = 0
  hitPositions(text, highlight).forEach((start, index) => {
    const isActive = counterRef !== undefined && counterRef.current + index === activeIndex
    parts.push(text.slice(end, start))
    end = start + highlight.length
    parts.push(
      <mark
        key={start}
        ref={isActive && registerActiveEl ? (element) => void (element && registerActiveEl(element)) : undefined}
        className={
          isActive ? 'rounded-[3px] bg-amber-300 text-indigo-950 ring-2 ring-amber-500' : 'rounded-[3px] bg-amber-100 text-indigo-950'
        }
      >
        {text.slice(start, end)}
      </mark>,
    )
  })
  parts.push(text.slice(end))
  return parts
}
