/*
 * Holds the search text, the field for it and the line above the hits. Typing updates the text at
 * once and asks the store after a pause; the hits come back through the store, where the field and
 * the summary read them. The deeper search on the server starts only from its button, with the
 * same text.
 */
import { Search, X } from 'lucide-react'
import { useState } from 'react'
import { useDebouncedCall } from '~/foundation/async/pacing/debounce'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { TextField } from '~/foundation/kit/fields/TextField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { isPop3Account } from '../service'
import { useMailStore } from '../store/mail-store'
import { selectedMailAccount } from '../store/state'

const typingPauseMs = 250
const placeholder = '메일 검색 (제목·보낸이·내용)'

export interface MailSearch {
  text: string
  type(text: string): void
  clear(): void
}

/** The text belongs to the view, the hits to the store: they are still there when mail is opened again. */
export function useMailSearch(): MailSearch {
  const [text, setText] = useState('')
  const runSearch = useMailStore((state) => state.runSearch)
  const clearSearch = useMailStore((state) => state.clearSearch)
  // What is still waiting after `clear` finds an empty text, and asks nothing.
  const searchSoon = useDebouncedCall(() => runSearch(text), typingPauseMs)
  return {
    text,
    type(typed) {
      setText(typed)
      // Hands over no text, because the call reads it when it runs. Keys that follow each other
      // within 250 ms lead to one search.
      searchSoon()
    },
    // Both go at once, without the pause: the text here and the hits in the store.
    clear() {
      setText('')
      clearSearch()
    },
  }
}

interface MailSearchFieldProps {
  search: MailSearch
  clearLabel: string
  autoFocus?: boolean
  className?: string
}

export function MailSearchField({ search, clearLabel, ...field }: MailSearchFieldProps) {
  // Hits can outlast the text, so either of them brings up the clear button. Without it, hits left
  // from an earlier view could not be cleared from an empty field.
  const hasHits = useMailStore((state) => state.searchResults !== null)
  // The button cancels its mouse down, which keeps the focus in the field when it is pressed.
  return (
    <TextField
      {...field}
      aria-label={placeholder}
      placeholder={placeholder}
      autoComplete="off"
      value={search.text}
      onChange={(event) => search.type(event.target.value)}
      startElement={<Search size={16} />}
      endElement={
        (search.text || hasHits) && (
          <IconButton label={clearLabel} size="small" onMouseDown={(event) => event.preventDefault()} onClick={search.clear}>
            <X />
          </IconButton>
        )
      }
    />
  )
}

/** Stands above the hits. */
export function SearchSummary({ text, hitCount }: { text: string; hitCount: number }) {
  const searching = useMailStore((state) => state.searching)
  const hasMore = useMailStore((state) => state.hasMoreHits)
  // After a failure the line stays empty, so that a count of 0 does not pass for an answer. With
  // more hits to come, 50 reads as "50 or more".
  const hasFailed = useMailStore((state) => state.searchFailed)
  const folder = useMailStore((state) => state.selectedFolder)
  // Accounts on POP3 get no button for the server search. For others it waits until no search is
  // running and the text is more than spaces.
  const isPop3 = useMailStore((state) => isPop3Account(selectedMailAccount(state)))
  const runSearch = useMailStore((state) => state.runSearch)
  return (
    <div className="flex h-9 shrink-0 items-center justify-between gap-2 border-line border-b pr-2 pl-5 narrow:h-11">
      <p role="status" className="truncate text-muted text-small">
        {searching ? '검색 중…' : !hasFailed && `검색 결과 ${hitCount}건${hasMore ? ' 이상' : ''}`}
      </p>
      {!isPop3 && (
        <Button
          size="small"
          {...tooltip(`현재 폴더(${folder}) 서버 전체 검색`)}
          disabled={searching || !text.trim()}
          onClick={() => runSearch(text, 'imap')}
        >
          서버에서 깊이 검색
        </Button>
      )}
    </div>
  )
}
