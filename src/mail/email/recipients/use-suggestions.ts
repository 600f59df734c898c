import { useState } from 'react'
import { pause } from '~/foundation/async/pacing/pause'
import { useLoad } from '~/foundation/async/use-load'
import { clamp } from '~/foundation/geometry/clamp'
import { isValidEmail, normalizeEmail } from '~/foundation/text/email-address'
import { type RecipientCandidate, type SuggestionGroup, suggestRecipients, typedAddressGroup } from './suggestions'

const typingPauseMs = 180

async function search({ text, chosen }: { text: string; chosen: string[] }, signal: AbortSignal): Promise<SuggestionGroup[]> {
  if (text.trim()) await pause(typingPauseMs, signal)
  return suggestRecipients(text, new Set(chosen)).catch(() => [])
}

const candidatesOf = (groups: SuggestionGroup[]) => groups.flatMap(({ candidates }) => candidates)
const placeOf = (email: string, rows: RecipientCandidate[]) => rows.findIndex((row) => row.kind === 'contact' && row.email === email)

/** What Enter and Tab do: choose a row, take the text as it stands, or nothing while the rows belong to an earlier text. */
type Acceptance = RecipientCandidate | 'text' | 'wait'

/** The list under a recipient field: what it offers for the typed text, and where its highlight stands. */
export function useSuggestions(text: string, chosen: string[], hasFocus: boolean, restsAtFirst = false) {
  const [isOpen, setOpen] = useState(false)
  const [isResting, setResting] = useState(restsAtFirst)
  /** The key of the row that the user went to: a later answer may put others before it. */
  const [wanted, setWanted] = useState<string>()
  const found = useLoad(hasFocus ? { text, chosen } : null, search, {
    keepPrevious: true,
    onLoaded() {
      if (!isResting) setOpen(true)
    },
  })

  const address = isValidEmail(text) ? normalizeEmail(text) : undefined
  const isChip = address !== undefined && chosen.includes(address)
  const offered = found.data ?? []
  const groups = address && !isChip && placeOf(address, candidatesOf(offered)) < 0 ? [typedAddressGroup(address), ...offered] : offered
  const rows = candidatesOf(groups)
  const isShown = isOpen && hasFocus && rows.length > 0
  const wantedPlace = rows.findIndex(({ key }) => key === wanted)
  const hasMoved = wantedPlace >= 0
  // A whole address means that person and no other, wherever the list has put them.
  const highlighted = hasMoved ? wantedPlace : address ? placeOf(address, rows) : 0
  const highlight = (place: number) => setWanted(rows[place]?.key)

  function acceptance(): Acceptance {
    const row = rows[highlighted]
    if (row && isShown && hasMoved) return row
    if (address) return (isChip ? undefined : rows[placeOf(address, rows)]) ?? 'text'
    if (found.isLoading) return 'wait'
    return row && isShown ? row : 'text'
  }

  return {
    groups,
    rows,
    isShown,
    isSearching: found.isLoading,
    highlighted,
    acceptance,
    highlight,
    moveHighlight: (step: number) => highlight(clamp(highlighted + step, 0, rows.length - 1)),
    resetHighlight: () => setWanted(undefined),
    open() {
      setResting(false)
      setOpen(true)
    },
    close: () => setOpen(false),
    /** Closes the list until `wake` or `open`: once somebody was chosen, it would lie over what is written next. */
    rest() {
      setResting(true)
      setOpen(false)
    },
    /** Lets the next answer open the list. */
    wake: () => setResting(false),
  }
}

export type Suggestions = ReturnType<typeof useSuggestions>
