import type { ReactNode } from 'react'
import { HighlightedText } from '~/foundation/text/search-hits'

/** The text with every occurrence of the search marked, in whatever case. */
export function highlightMatches(text: string, query: string): ReactNode {
  return <HighlightedText text={text} options={{ highlight: query.trim() }} />
}

/** Marks the first occurrence only, for the narrow rows of the timeline. */
export function highlightFirstMatch(text: string, query: string): ReactNode {
  const term = query.trim()
  const place = text.toLowerCase().indexOf(term.toLowerCase())
  if (!term || place < 0) return text
  const end = place + term.length
  return (
    <>
      {highlightMatches(text.slice(0, end), term)}
      {text.slice(end)}
    </>
  )
}
