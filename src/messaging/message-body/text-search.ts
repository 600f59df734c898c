import type { SearchOptions } from '~/foundation/text/markdown'

/** The conversation's search as one text of it sees it. */
export interface TextSearch extends Omit<SearchOptions, 'counterRef'> {
  /** The number of this text's first hit within the conversation. */
  firstHit: number
}

/** Options for one drawing of the text; each counts anew, so that a text drawn again keeps its numbers. */
export function searchOptions(search: TextSearch | undefined): SearchOptions | undefined {
  return search && { ...search, counterRef: { current: search.firstHit } }
}
