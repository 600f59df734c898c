import { useRef, useState } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { isEnter } from '~/foundation/kit/fields/enter-key'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { LongList } from '~/foundation/kit/lists/LongList'
import { arrowStep, isCommand } from '../keys'
import type { GroupsById } from '../store/group-paths'
import type { BookmarkRecord, BookmarkScope } from '../store/records'
import type { BookmarkHandlers } from './BookmarkButtons'
import { BookmarkCard } from './BookmarkCard'

interface BookmarkCardsProps {
  /** At least one. */
  bookmarks: readonly BookmarkRecord[]
  groups: GroupsById
  query: string
  tab: BookmarkScope
  handlers: BookmarkHandlers
}

const isWithin = ({ target }: KeyboardEvent, selector: string) => target instanceof Element && target.closest(selector) !== null

/** The cards, of which one is focused by the pointer or the arrow keys. */
export function BookmarkCards({ bookmarks, groups, query, tab, handlers }: BookmarkCardsProps) {
  const box = useRef<HTMLDivElement>(null)
  const [focus, setFocus] = useState({ index: 0, id: bookmarks[0]?.id, isByKey: false })
  const withinList = (index: number) => clamp(index, 0, bookmarks.length - 1)
  // The keys act on the same bookmark when the list changes around it. Once it has gone, the one in its place follows.
  const knownIndex = bookmarks.findIndex(({ id }) => id === focus.id)
  const focusedIndex = knownIndex < 0 ? withinList(focus.index) : knownIndex
  const focused = bookmarks[focusedIndex]
  const focusOn = (index: number, isByKey: boolean) => setFocus({ index, id: bookmarks[index]?.id, isByKey })

  useShortcuts((event) => {
    if (!focused || isWithin(event, 'input, textarea, select, [contenteditable="true"]')) return
    const step = arrowStep(event)
    if (step) {
      focusOn(withinList(focusedIndex + step), true)
      // The next Enter is for the card, not for the button that was pressed last.
      box.current?.focus({ preventScroll: true })
    } else if (isEnter(event) && !isWithin(event, 'button, a')) handlers.open(focused)
    else if (isCommand(event, 'e') && tab === 'mine') handlers.edit(focused)
    else return
    event.preventDefault()
  })

  return (
    <div ref={box} tabIndex={-1} className="flex min-h-0 flex-1 flex-col overflow-hidden rounded-8 border border-line outline-none">
      <LongList label="북마크 목록" items={bookmarks} itemKey={({ id }) => id} revealKey={focus.isByKey ? focused?.id : null}>
        {(bookmark, index) => (
          <BookmarkCard
            bookmark={bookmark}
            groupName={groups.get(bookmark.group_id)?.name}
            query={query}
            tab={tab}
            isFocused={index === focusedIndex}
            handlers={handlers}
            onPoint={() => focusOn(index, false)}
          />
        )}
      </LongList>
    </div>
  )
}
