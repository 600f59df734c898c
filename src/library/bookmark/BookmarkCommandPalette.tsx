/*
 * Finds bookmarks while the user types and opens one by keyboard or mouse. Typed text is trimmed
 * and debounced into a query, whose results are split into the user's own and the others, then
 * joined again into one list that a single index moves through. Focus can stay in the input, since
 * the selected row is only pointed to by its id. Enter may come before its results do: it is then
 * remembered and carried out once they have loaded. Choosing a bookmark hands it to the caller and
 * closes the palette.
 */
import { ArrowUpDown, Bookmark, CornerDownLeft, Search, Users } from 'lucide-react'
import { useEffect, useEffectEvent, useId, useState } from 'react'
import { useDebounced } from '~/foundation/async/pacing/debounce'
import { useLoad } from '~/foundation/async/use-load'
import { clamp } from '~/foundation/geometry/clamp'
import { classes } from '~/foundation/kit/classes'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import type { PluginContext } from '~/foundation/plugins/context'
import { arrowStep } from './keys'
import { BookmarkHighlight } from './list/BookmarkHighlight'
import { type BookmarkRecord, isMine } from './store/records'
import { searchBookmarks } from './store/search'

const mostResults = 20
const typingPauseMs = 120
const placeholder = '북마크 검색 — 제목 / URL / 태그…'

interface PaletteProps {
  context: PluginContext
  onOpen(bookmark: BookmarkRecord): unknown
  onClose(): void
}

/** A search by keyboard over the user's own and the shared bookmarks at once. Open while mounted. */
export function BookmarkCommandPalette(props: PaletteProps) {
  // The state lives in the body, so text and selection begin anew each time the palette is
  // mounted.
  return (
    <Modal open onClose={props.onClose} label="북마크 검색" size={640} fromTop showCloseButton={false} bodyClassName="flex flex-col p-0!">
      <PaletteBody {...props} />
    </Modal>
  )
}

/**
 * Each result lands in exactly one section, since the second test is the negation of the first.
 * Empty sections are dropped, so no heading stands alone.
 */
function sectionsOf(results: BookmarkRecord[]) {
  return [
    { label: '내 북마크', Icon: Bookmark, bookmarks: results.filter(isMine) },
    { label: '공유 인벤토리', Icon: Users, bookmarks: results.filter((bookmark) => !isMine(bookmark)) },
  ].filter(({ bookmarks }) => bookmarks.length > 0)
}

function PaletteBody({ context, onOpen, onClose }: PaletteProps) {
  const listId = useId()
  const [typed, setTyped] = useState('')
  /** Enter was pressed behind the text, before its results were there. */
  const [isEntered, setEntered] = useState(false)
  const [selectedIndex, select] = useState(0)
  const query = useDebounced(typed.trim(), typingPauseMs)
  const search = useLoad(query, (text) => searchBookmarks(context, text, undefined, mostResults), {
    keepPrevious: true,
    // An index kept from the former results could point at another bookmark, or past the end of a
    // shorter list.
    onLoaded: () => select(0),
  })
  /** Until then the results are still those of an earlier text, which nobody means by Enter. */
  const isFound = query === typed.trim() && !search.isLoading && search.error === undefined
  const sections = sectionsOf(search.data ?? [])
  // Joined in the order shown, not in the order found, so arrows move down the screen. With two
  // own and three shared results, the first shared one has index 2.
  const results = sections.flatMap(({ bookmarks }) => bookmarks)
  const selected = results[selectedIndex]
  const selectedId = selected && `${listId}-${selectedIndex}`

  // The row is only marked as active and gets no focus, so the browser would not scroll to it by
  // itself.
  useEffect(() => {
    if (selectedId) document.getElementById(selectedId)?.scrollIntoView({ block: 'nearest' })
  }, [selectedId])

  function choose(bookmark: BookmarkRecord) {
    // The result isn't waited for: the palette closes at once, whatever becomes of the opening.
    onOpen(bookmark)
    onClose()
  }
  // An effect event sees the results of the latest render without being a dependency, so new
  // results alone don't run the effect below.
  const chooseFirst = useEffectEvent(() => results[0] && choose(results[0]))
  useEffect(() => {
    if (isEntered && isFound) chooseFirst()
  }, [isEntered, isFound])

  useShortcuts((event) => {
    const step = arrowStep(event)
    if (!step && !isEnter(event)) return
    event.preventDefault()
    // Enter too early is kept for later, unless the field is blank; an arrow key withdraws it. For
    // "doc" and Enter within 120 ms, the query is still the earlier text, so `isEntered` is set,
    // and the first result opens once those for "doc" are there.
    if (!isFound) return setEntered(!step && typed.trim() !== '')
    if (!selected) return
    // Stops at both ends instead of wrapping: with three results, a step of 1 from index 2 stays
    // at 2.
    if (step) select(clamp(selectedIndex + step, 0, results.length - 1))
    else choose(selected)
  })

  return (
    <>
      <div className="flex h-12 shrink-0 items-center gap-2 border-line border-b px-4">
        <Search size={16} className="text-faint" />
        <input
          role="combobox"
          enterKeyHint="search"
          aria-expanded={results.length > 0}
          aria-controls={listId}
          aria-activedescendant={selectedId}
          aria-label={placeholder}
          placeholder={placeholder}
          className="min-w-0 flex-1 text-reading outline-none"
          value={typed}
          onChange={(event) => {
            setTyped(event.target.value)
            // An Enter that is still waiting was meant for the earlier text and must not open a
            // result of the new one.
            setEntered(false)
          }}
        />
      </div>
      {results.length === 0 && <p className="py-8 text-center text-muted">{query ? '결과 없음' : '북마크를 검색하세요'}</p>}
      <div id={listId} role="listbox" aria-label="검색 결과" hidden={results.length === 0} className="max-h-vh-60 overflow-y-auto p-1.5">
        {sections.map(({ label, Icon, bookmarks }) => (
          <fieldset key={label} aria-label={label} className="min-w-0">
            <div aria-hidden="true" className="flex h-7 items-center gap-1.5 px-2.5 font-medium text-muted text-small">
              <Icon size={14} />
              <span className="flex-1">{label}</span>
              {bookmarks.length}
            </div>
            {bookmarks.map((bookmark) => (
              <button
                key={bookmark.id}
                id={`${listId}-${results.indexOf(bookmark)}`}
                type="button"
                role="option"
                tabIndex={-1}
                aria-selected={bookmark === selected}
                className={classes(
                  'flex w-full items-center gap-3 rounded-6 px-2.5 py-1.5 text-left',
                  bookmark === selected && 'bg-accent-tint',
                )}
                onMouseMove={() => select(results.indexOf(bookmark))}
                onClick={() => choose(bookmark)}
              >
                <span className="min-w-0 flex-1 *:block *:truncate">
                  <span className="font-medium text-ink">
                    <BookmarkHighlight text={bookmark.title || bookmark.url} query={query} />
                  </span>
                  <span className="font-mono text-muted text-small">
                    <BookmarkHighlight text={bookmark.url} query={query} />
                  </span>
                </span>
                <CornerDownLeft size={14} className="text-faint" />
              </button>
            ))}
          </fieldset>
        ))}
      </div>
      <div className="flex h-9 shrink-0 items-center gap-3 border-line border-t px-4 text-muted text-small">
        <span className="flex items-center gap-1">
          <ArrowUpDown size={12} /> 이동
        </span>
        <span>
          <kbd>Enter</kbd> 열기
        </span>
        <span>
          <kbd>Esc</kbd> 닫기
        </span>
        <span className="ml-auto">{results.length}건</span>
      </div>
    </>
  )
}
