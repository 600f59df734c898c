import { useEffect, useEffectEvent, useState } from 'react'
import { matchesPersonQuery, type PersonLike } from './person-match'

interface PeopleSearchOptions<Person> {
  /** Asks the server. */
  search(query: string): Promise<Person[]>
  /** So long the text must rest before it is searched for; 0 where people wait for a first list. */
  delayMs?: number
  /** A failed search finds nobody; this is for saying why. */
  onFailure?(failure: unknown): void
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
  { search, delayMs = 200, onFailure }: PeopleSearchOptions<Person>,
): PeopleSearch<Person> {
  const [found, setFound] = useState<{ query: string; people: Person[] }>()
  const ask = useEffectEvent(search)
  const fail = useEffectEvent((failure: unknown) => onFailure?.(failure))

  useEffect(() => {
    if (query === null) return
    let isNewest = true
    const settle = (people: Person[]) => {
      if (isNewest) setFound({ query, people })
    }
    const timer = setTimeout(() => {
      ask(query).then(settle, (failure) => {
        if (isNewest) fail(failure)
        settle([])
      })
    }, delayMs)
    return () => {
      isNewest = false
      clearTimeout(timer)
    }
  }, [query, delayMs])

  const isSearching = query !== null && found?.query !== query
  const known = found?.people ?? []
  return { people: isSearching ? known.filter((person) => matchesPersonQuery(query, person)) : known, isSearching }
}
