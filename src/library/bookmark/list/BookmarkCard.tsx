/*
 * Shows one bookmark as a clickable card with its icon, title, address, action buttons and a line
 * of details. Which card is focused is decided by the caller: it comes in as isFocused, and the
 * card reports pointer movement back through onPoint. That report is left off while the card is
 * focused, so moving about within it triggers no further updates. A click on the card opens the
 * bookmark, while clicks on the action buttons are stopped before they get here.
 */
import { Pin, Share2 } from 'lucide-react'
import { useState } from 'react'
import { formatElapsed } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { shortUserTag } from '~/foundation/people/user-tag'
import { type BookmarkRecord, type BookmarkScope, isShared } from '../store/records'
import { bookmarkHost, defaultFaviconUrl } from '../store/urls'
import { BookmarkButtons, type BookmarkHandlers } from './BookmarkButtons'
import { BookmarkHighlight } from './BookmarkHighlight'
import { BookmarkTags } from './BookmarkTags'

interface BookmarkCardProps {
  bookmark: BookmarkRecord
  /**
   * Undefined when the bookmark's group was not found, and the group label is then left out.
   */
  groupName: string | undefined
  query: string
  tab: BookmarkScope
  isFocused: boolean
  handlers: BookmarkHandlers
  onPoint(): void
}

export function BookmarkCard({ bookmark, groupName, query, tab, isFocused, handlers, onPoint }: BookmarkCardProps) {
  const { url, created_by, last_updated_by } = bookmark
  // An empty title falls back to the host. The result serves as the accessible name, the tooltip
  // and the visible heading alike, so the three cannot differ.
  const title = bookmark.title || bookmarkHost(url)
  const age = useTimeText(() => formatElapsed(bookmark.updated_at))
  // People are named only under 'shared'. The last editor is added only when it is someone other
  // than the creator, so nobody is named twice on one card.
  const showsAuthor = tab === 'shared'
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keyboard has the list's Enter and the card's first button
    <article
      aria-label={title}
      aria-current={isFocused}
      className={classes(
        'has-row-controls grid cursor-pointer grid-cols-[auto_minmax(0,1fr)_auto] gap-x-3 border-well border-b px-3 py-2',
        isFocused && 'bg-indigo-50/70',
      )}
      // Once for a double click.
      onClick={({ detail }) => detail < 2 && handlers.open(bookmark)}
      // Not on entering, which also happens when the keys scroll the list beneath a resting pointer.
      onMouseMove={isFocused ? undefined : onPoint}
    >
      <Favicon url={url} source={bookmark.favicon_url || defaultFaviconUrl(url)} />
      <div>
        <div className="flex items-center gap-1.5">
          {bookmark.pinned === 1 && <Pin size={12} role="img" aria-label="고정됨" className="shrink-0 fill-current text-accent" />}
          <span title={title} className="truncate font-medium text-ink">
            <BookmarkHighlight text={title} query={query} />
          </span>
          {isShared(bookmark) && (
            <Tag tone="emerald">
              <Share2 size={10} />
              공유
            </Tag>
          )}
        </div>
        <div className="truncate font-mono text-muted text-small">
          <BookmarkHighlight text={url} query={query} />
        </div>
      </div>
      <BookmarkButtons bookmark={bookmark} tab={tab} handlers={handlers} isShown={isFocused} />
      <div className="col-span-2 mt-0.5 flex gap-2 text-muted text-small">
        <div className="flex min-w-0 flex-1 items-center gap-1.5 overflow-hidden whitespace-nowrap">
          <BookmarkTags tags={bookmark.tags} most={6} />
          {groupName && <span title="그룹">📁 {groupName}</span>}
          {bookmark.visit_count > 0 && <span title="방문 횟수">{bookmark.visit_count}회</span>}
          {showsAuthor && created_by && <span title="작성자">{shortUserTag(created_by)}</span>}
          {showsAuthor && last_updated_by && last_updated_by !== created_by && (
            <span title="최근 수정자">· 수정 {shortUserTag(last_updated_by)}</span>
          )}
        </div>
        {age}
      </div>
    </article>
  )
}

function Favicon({ url, source }: { url: string; source: string | null }) {
  // Holds the address that failed, not a mere flag, so that a changed icon address gets its own
  // try: after a.ico fails, a new source b.ico differs from the stored one and is drawn. The
  // failed address itself is not tried again while it is the one stored. Without an image the
  // first letter of the host stands in, or '?' when the host is empty.
  const [failed, setFailed] = useState<string | null>(null)
  return (
    <div aria-hidden="true" className="row-span-2 mt-0.75 grid size-8 place-items-center rounded-6 bg-well font-semibold text-soft">
      {source && source !== failed ? (
        <img src={source} alt="" width={16} height={16} referrerPolicy="no-referrer" className="size-4" onError={() => setFailed(source)} />
      ) : (
        bookmarkHost(url).charAt(0).toUpperCase() || '?'
      )}
    </div>
  )
}
