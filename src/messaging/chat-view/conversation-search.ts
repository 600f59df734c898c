import { useRef, useState } from 'react'
import { useEscape, useShortcuts } from '~/foundation/kit/layers/keys'
import { countHits } from '~/messaging/message-body/text-search'
import type { MessageRecord } from '~/platform/bridge/records'

/** One match: the how manyth of its message. */
interface Match {
  id: string
  place: number
}

interface SearchState {
  conversationKey: string
  isOpen: boolean
  query: string
  /** The match the search stands on. It stays that when an older page brings others before it. */
  active: Match | undefined
}

const closedIn = (conversationKey: string): SearchState => ({ conversationKey, isOpen: false, query: '', active: undefined })

const matchesIn = (messages: MessageRecord[], term: string): Match[] =>
  term ? messages.flatMap((message) => Array.from({ length: countHits(message, term) }, (_, place) => ({ id: message.id, place }))) : []

/** The "F" key also while a Korean keyboard gives it another letter. */
const isFindShortcut = (event: KeyboardEvent) =>
  (event.ctrlKey || event.metaKey) && !event.altKey && !event.shiftKey && event.code === 'KeyF'

/** The search within the loaded messages of one conversation; another conversation closes it. */
export function useConversationSearch(conversationKey: string, messages: MessageRecord[]) {
  const [search, setSearch] = useState(() => closedIn(conversationKey))
  const field = useRef<HTMLInputElement>(null)
  const { isOpen, query } = search
  // Phones add a blank behind a word.
  const term = query.trim()
  const matches = matchesIn(messages, term)
  const total = matches.length
  const active = matches.findIndex(({ id, place }) => id === search.active?.id && place === search.active.place)
  if (search.conversationKey !== conversationKey) setSearch(closedIn(conversationKey))
  // The first ones may come only with a later page.
  else if (!search.active && matches[0]) setSearch({ ...search, active: matches[0] })

  const open = () => setSearch({ ...search, isOpen: true })
  const close = () => setSearch(closedIn(conversationKey))

  useShortcuts((event) => {
    if (!isFindShortcut(event)) return
    event.preventDefault()
    open()
    // One that is open already lost the focus.
    field.current?.focus()
    field.current?.select()
  })
  useEscape(isOpen, close)

  return {
    field,
    isOpen,
    query,
    /** What to look for; empty when the query is blank. */
    term,
    total,
    /** The number of the match the search stands on, counted over the whole list; -1 when that is gone. */
    active,
    open,
    close,
    setQuery: (text: string) => setSearch({ ...search, query: text, active: undefined }),
    /** To the next match or the previous one, around the end. */
    move: (step: 1 | -1) => {
      const from = active < 0 && step < 0 ? 0 : active
      if (total > 0) setSearch({ ...search, active: matches[(from + step + total) % total] })
    },
  }
}
