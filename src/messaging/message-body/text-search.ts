import { countMatches, type SearchOptions } from '~/foundation/text/search-hits'
import { cardTexts, messageCard } from '~/platform/bridge/card-records'
import type { MessageRecord } from '~/platform/bridge/records'

/** The conversation's search as one text of it sees it. */
export interface TextSearch extends Omit<SearchOptions, 'counterRef'> {
  /** The number of this text's first hit within the conversation. */
  firstHit: number
}

/** Options for one render of the text; each counts anew, so that a text rendered again keeps its numbers. */
export function searchOptions(search: TextSearch | undefined): SearchOptions | undefined {
  return search && { ...search, counterRef: { current: search.firstHit } }
}

/** How many hits a message shows: those in its title, and those in its text or one for the card in its place. */
export function countHits(message: MessageRecord, term: string): number {
  const inTitle = countMatches(message.title, term)
  if (message.deleted_at) return inTitle
  const texts = cardTexts(message)
  if (!texts) return inTitle + countMatches(message.body, term)
  return texts.some((text) => countMatches(text, term) > 0) ? inTitle + 1 : inTitle
}

/** Whether the search stands on the message's card, in which no word is marked. */
export const isActiveCard = (message: MessageRecord, search: TextSearch | undefined): boolean =>
  search !== undefined && search.activeIndex === search.firstHit && messageCard(message) !== null
