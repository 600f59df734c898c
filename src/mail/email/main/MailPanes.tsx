/*
 * Lays out sidebar, list and reader side by side, with a splitter after each pane that can be
 * resized. Widths are read from storage, clamped to the view for drawing, and clamped again when a
 * splitter moves them. The reader's place decides the rest: beside the list it gives the list a
 * fixed width, over the list it covers it, and hidden it leaves the list all the room.
 */
import { classes } from '~/foundation/kit/classes'
import { useDetailFocus } from '~/foundation/kit/page/detail-focus'
import { MailMessageList } from '../list/MailMessageList'
import { MailSidebar } from '../sidebar/MailSidebar'
import { useMailStore } from '../store/mail-store'
import {
  clampMailListWidth,
  clampMailSidebarWidth,
  defaultListWidth,
  defaultSidebarWidth,
  mailListWidthKey,
  mailSidebarWidthKey,
  useStoredWidth,
} from './layout'
import { openHit } from './opening'
import { PaneSplitter } from './PaneSplitter'
import { ReaderPane, type ReaderPlace } from './ReaderPane'
import { SearchSummary } from './search'

interface MailPanesProps {
  viewWidth: number | null
  showsSidebar: boolean
  readerPlace: ReaderPlace
  searchText: string
  onOpen(uid: number): void
  onAddAccount(): void
}

/** Folders, list and reader. The list stays mounted, and scrolled as it was, while the reader covers it. */
export function MailPanes({ viewWidth, showsSidebar, readerPlace, searchText, onOpen, onAddAccount }: MailPanesProps) {
  const hits = useMailStore((state) => state.searchResults)
  // The stored widths are what the user asked for, and the clamped ones are derived from them at
  // each drawing. A view that shrinks therefore does not overwrite the choice, and the pane gets
  // its width back when the view grows.
  const [storedSidebarWidth, setSidebarWidth] = useStoredWidth(mailSidebarWidthKey, defaultSidebarWidth)
  const [storedListWidth, setListWidth] = useStoredWidth(mailListWidthKey, defaultListWidth)
  const sidebarWidth = clampMailSidebarWidth(storedSidebarWidth, viewWidth)
  // In a view of 1200 px with a sidebar of 240, a stored list width of 1000 is drawn as 1200 - 240
  // - 16 = 944.
  const listWidth = clampMailListWidth(storedListWidth, viewWidth, sidebarWidth)
  // A covered list is made invisible and inert instead of being taken out of the layout: it keeps
  // its size and scroll position, yet focus and clicks cannot reach it.
  const isCovered = readerPlace === 'over-list'
  const hasReaderBeside = readerPlace === 'beside-list'
  const { detailRef, onFocusInList } = useDetailFocus(readerPlace !== 'hidden', isCovered)

  return (
    <div className="isolate flex min-h-0 flex-1">
      {showsSidebar && (
        <>
          <MailSidebar width={sidebarWidth} onAddAccount={onAddAccount} />
          <PaneSplitter
            label="폴더 목록 너비 조절"
            value={sidebarWidth}
            apply={(base, offset) => setSidebarWidth(clampMailSidebarWidth(base + offset, viewWidth))}
            reset={() => setSidebarWidth(defaultSidebarWidth)}
          />
        </>
      )}
      <div className="relative flex min-w-0 flex-1">
        <div
          inert={isCovered}
          onFocusCapture={onFocusInList}
          className={classes(
            'isolate flex min-w-0 flex-col overflow-hidden',
            hasReaderBeside ? 'shrink-0' : 'flex-1',
            isCovered && 'invisible',
          )}
          style={{ width: hasReaderBeside ? listWidth : undefined }}
        >
          {hits && <SearchSummary text={searchText} hitCount={hits.length} />}
          <MailMessageList onOpen={onOpen} hits={hits} onOpenHit={openHit} />
        </div>
        {hasReaderBeside && (
          <PaneSplitter
            label="메일 목록 너비 조절"
            value={listWidth}
            apply={(base, offset) => setListWidth(clampMailListWidth(base + offset, viewWidth, storedSidebarWidth))}
            reset={() => setListWidth(defaultListWidth)}
          />
        )}
        <ReaderPane ref={detailRef} place={readerPlace} />
      </div>
    </div>
  )
}
