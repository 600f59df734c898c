import { pause } from '~/foundation/async/pacing/pause'
import { useLoad } from '~/foundation/async/use-load'
import { matchesPersonQuery, type PersonLike } from './person-match'

interface PeopleSearchOptions<Person> {
  /** Asks the server. */
  search(query: string): Promise<Person[]>
  /** So long the text must rest before it is searched for; 0 where people wait for a first list. */
  delayMs?: number
  /** A failed search finds nobody; this is for saying why. */
  onFailure?(failure: unknown): void
  /** A failed search leaves the people last found instead. */
  keepsFoundOnFailure?: boolean
}

interface PeopleSearch<Person> {
  /** While a search is under way, those already known who match the new text. */
  people: Person[]
  isSearching: boolean
}

/**
 * Finds people while somebody types. Only the answer, or failure, to the newest text counts. With null nothing is searched
 * for, and the people last found stay.
 */
export function usePeopleSearch<Person extends PersonLike>(
  query: string | null,
  { search, delayMs = 200, onFailure, keepsFoundOnFailure }: PeopleSearchOptions<Person>,
): PeopleSearch<Person> {
  const { data: found, error } = useLoad(
    query,
    async (text, signal) => {
      await pause(delayMs, signal)
      const people = await search(text).catch((failure): Person[] => {
        if (!signal.aborted) onFailure?.(failure)
        if (keepsFoundOnFailure) throw failure
        return []
      })
      return { query: text, people }
    },
    { keepPrevious: true },
  )

  const isSearching = query !== null && found?.query !== query && error === undefined
  const known = found?.people ?? []
  return { people: isSearching ? known.filter((person) => matchesPersonQuery(query, person)) : known, isSearching }
}
