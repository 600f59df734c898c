/*
 * Cuts a text at the words of a query so that each piece can be drawn marked or plain.
 */
import { escapeRegExp } from '~/foundation/text/escape-reg-exp'
import { searchTerms } from '../store/search'

export function splitBookmarkHighlight(text: string, query: string): { text: string; marked: boolean }[] {
  const terms = searchTerms(query)
  if (terms.length === 0) return [{ text, marked: false }]
  // The capturing group makes split keep the matches: "My React app" with the term "react" gives
  // "My ", "React" and " app". Empty pieces, as from a match at the very start, are filtered out.
  return text
    .split(new RegExp(`(${terms.map(escapeRegExp).join('|')})`, 'i'))
    .filter(Boolean)
    .map((piece) => ({ text: piece, marked: terms.includes(piece.toLowerCase()) }))
}
