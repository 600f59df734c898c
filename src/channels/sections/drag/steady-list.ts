import { useState } from 'react'

/** The same list for as long as it holds the same texts: the kit draws every item again for a new one. */
export function useSteadyList(list: readonly string[]): string[] {
  const [steady, setSteady] = useState(() => [...list])
  const isSame = steady.length === list.length && steady.every((text, place) => text === list[place])
  if (!isSame) setSteady([...list])
  return steady
}
