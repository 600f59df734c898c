import { useState } from 'react'
import { useEscape, useShortcuts } from '~/foundation/kit/layers/keys'
import { countHits } from '~/messaging/message-body/text-search'
import type { MessageRecord } from '~/platform/bridge/records'

interface SearchState {
  conversationKey: string
  isOpen: boolean
  query: string
  /** The match the search stands on, counted over the whole list. */
  active: number
}

const closedIn = (conversationKey: string): SearchState => ({ conversationKey, isOpen: false, query: '', active: 0 })

/** The "F" key also while a Korean keyboard gives it another letter. */
const isFindShortcut = (event: KeyboardEvent) =>
  (event.ctrlKey || event.metaKey) && !event.altKey && !event.shiftKey && event.code === 'KeyF'

/** The search within the loaded messages of one conversation; another conversation closes it. */
export function useConversationSearch(conversationKey: string, messages: MessageRecord[]) {
  const [search, setSearch] = useState(() => closedIn(conversationKey))
  if (search.conversationKey !== conversationKey) setSearch(closedIn(conversationKey))
  const { isOpen, active } = search
  const term = search.query.trim() && search.query
  const total = term ? messages.reduce((sum, message) => sum + countHits(message, term), 0) : 0

  const open = () => setSearch({ ...search, isOpen: true })
  const close = () => setSearch(closedIn(conversationKey))

  useShortcuts((event) => {
    if (!isFindShortcut(event)) return
    event.preventDefault()
    open()
  })
  useEscape(isOpen, close)

  return {
    isOpen,
    query: search.query,
    /** What to look for; empty when the query is blank. */
    term,
    total,
    active,
    open,
    close,
    setQuery: (text: string) => setSearch({ ...search, query: text, active: 0 }),
    /** To the next match or the previous one, around the end. */
    move: (step: 1 | -1) => {
      if (total > 0) setSearch({ ...search, active: (active + step + total) % total })
    },
  }
}
