import { pause } from '~/foundation/async/pacing/pause'
import { type Load, useLoad } from '~/foundation/async/use-load'
import { matchesPersonQuery, type PersonLike } from './person-match'

interface PeopleSearchOptions<Person> {
  /** Asks the server. */
  search(query: string): Promise<Person[]>
  /** So long the text must rest before it is searched for; 0 where people wait for a first list. */
  delayMs?: number
  onFailure?(failure: unknown): void
}

interface PeopleSearch<Person> extends Pick<Load<unknown>, 'error' | 'reload'> {
  /** While a search is under way, and after one that failed, those already known who match the new text. */
  people: Person[]
  isSearching: boolean
}

/**
 * Finds people while somebody types. Only the answer, or failure, to the newest text counts. With null nothing is searched
 * for, and the people last found stay. A failure is no "nobody found": `LoadFailure` or a note shows it.
 */
export function usePeopleSearch<Person extends PersonLike>(
  query: string | null,
  { search, delayMs = 200, onFailure }: PeopleSearchOptions<Person>,
): PeopleSearch<Person> {
  const {
    data: found,
    error,
    reload,
  } = useLoad(
    query,
    async (text, signal) => {
      await pause(delayMs, signal)
      return { query: text, people: await search(text) }
    },
    { keepPrevious: true, onFailure },
  )

  const isFound = query === null || found?.query === query
  const known = found?.people ?? []
  return {
    people: isFound ? known : known.filter((person) => matchesPersonQuery(query, person)),
    isSearching: !isFound && error === undefined,
    error,
    reload,
  }
}
