import { searchTerms } from '../store/search'

const escapePattern = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')

export function splitBookmarkHighlight(text: string, query: string): { text: string; marked: boolean }[] {
  const terms = searchTerms(query)
  if (terms.length === 0) return [{ text, marked: false }]
  return text
    .split(new RegExp(`(${terms.map(escapePattern).join('|')})`, 'i'))
    .filter(Boolean)
    .map((piece) => ({ text: piece, marked: terms.includes(piece.toLowerCase()) }))
}
