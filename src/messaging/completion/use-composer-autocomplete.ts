import { type RefObject, useLayoutEffect, useState } from 'react'
import { useMarkedRow } from '~/foundation/kit/lists/marked-row'
import { usePeopleSearch } from '~/foundation/people-search/use-people-search'
import { type CaretRect, measureCaretRect } from './caret-rect'
import {
  type SuggestedChannel,
  type SuggestedUser,
  type SuggestionItem,
  suggestChannels,
  suggestDeadlines,
  suggestUsers,
} from './suggestions'
import { findTriggerToken, type Trigger, type TriggerToken } from './trigger-token'

export interface AutocompleteState {
  active: boolean
  trigger: Trigger | null
  query: string
  items: SuggestionItem[]
  selectedIndex: number
  /** Where the trigger is rendered. */
  caretRect: CaretRect | null
  loading: boolean
}

interface AutocompleteInput {
  value: string
  caretPos: number
  textareaRef: RefObject<HTMLTextAreaElement | null>
  /** Never fails; nobody is found then. */
  fetchUsers(query: string): Promise<SuggestedUser[]>
  channels: SuggestedChannel[]
}

/** A change within this time replaces the search that was to come. */
const searchDelayMs = 150

/** What can complete the marked word at the caret. */
export function useComposerAutocomplete({ value, caretPos, textareaRef, fetchUsers, channels }: AutocompleteInput) {
  const token = findTriggerToken(value, caretPos)
  const trigger = token?.trigger ?? null
  const query = token?.query ?? ''
  const { people, isSearching: loading } = usePeopleSearch(trigger === '@' ? query : null, { search: fetchUsers, delayMs: searchDelayMs })
  const items = itemsFor(token, people, channels)

  // Selection and Escape hold for one token and query; the next one begins anew.
  const subject = token ? `${token.tokenStart}${token.trigger}${token.query}` : null
  const rowKeys = items.map(({ key }) => `${subject} ${key}`)
  const [selectedIndex, mark] = useMarkedRow(rowKeys)
  const [closed, setClosed] = useState<string | null>(null)
  const active = token !== null && closed !== subject && (loading || items.length > 0)

  const [caretRect, setCaretRect] = useState<CaretRect | null>(null)
  const tokenStart = token?.tokenStart ?? -1
  // biome-ignore lint/correctness/useExhaustiveDependencies: a longer word may have moved to the next line
  useLayoutEffect(() => {
    const field = textareaRef.current
    setCaretRect(field && tokenStart >= 0 ? measureCaretRect(field, tokenStart) : null)
  }, [textareaRef, tokenStart, query])

  const state: AutocompleteState = { active, trigger, query, items, selectedIndex, caretRect, loading }
  return {
    state,
    selectIndex: (selected: number) => mark(rowKeys[selected]),
    close: () => setClosed(subject),
    /** The text with the marked word completed, and where the caret goes. */
    applySelection(item: SuggestionItem): { newValue: string; newCaret: number } | undefined {
      if (!token) return undefined
      const before = `${value.slice(0, token.tokenStart)}${token.trigger}${item.value} `
      return { newValue: before + value.slice(token.tokenEnd), newCaret: before.length }
    },
  }
}

function itemsFor(token: TriggerToken | null, users: SuggestedUser[], channels: SuggestedChannel[]): SuggestionItem[] {
  switch (token?.trigger) {
    case '@':
      return suggestUsers(users)
    case '#':
      return suggestChannels(channels, token.query)
    case '^':
      return suggestDeadlines(token.query)
    default:
      return []
  }
}
