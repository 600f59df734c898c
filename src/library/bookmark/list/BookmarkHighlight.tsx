import { HighlightedText } from '~/foundation/text/search-hits'
import { splitBookmarkHighlight } from './highlight'

/** A text with the words of a search marked. */
export function BookmarkHighlight({ text, query }: { text: string; query: string }) {
  return splitBookmarkHighlight(text, query).map((piece, place) => (
    <HighlightedText key={place} text={piece.text} options={{ highlight: piece.marked ? piece.text : undefined }} />
  ))
}
