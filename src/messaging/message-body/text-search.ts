import { countMatches, type SearchOptions } from '~/foundation/text/search-hits'
import { messageCard } from '~/platform/bridge/card-records'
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

/** How many hits a message shows: those in its title, and in its text where no card stands in its place. */
export function countHits(message: MessageRecord, term: string): number {
  const inTitle = countMatches(message.title, term)
  const inBody = countMatches(message.body, term)
  return inBody > 0 && !message.deleted_at && !messageCard(message) ? inTitle + inBody : inTitle
}
