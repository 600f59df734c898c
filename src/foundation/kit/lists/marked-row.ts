import { useState } from 'react'

/**
 * Which row of a searched list the keys act on: its place, and how to mark another by its key. A later answer can reorder the
 * list, and Enter must still take what was marked. The first row is marked at the beginning, after `mark(undefined)`, which a
 * new search calls for, and once the marked one has gone.
 */
export function useMarkedRow(keys: readonly string[]): [place: number, mark: (key: string | undefined) => void] {
  const [marked, mark] = useState<string>()
  const place = Math.max(keys.indexOf(marked ?? ''), 0)
  if (keys[place] !== marked) mark(keys[place])
  return [place, mark]
}
