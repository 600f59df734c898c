import { createContext, type ReactNode } from 'react'
import { classes } from '../classes'
import { useBackWithinView } from '../layers/back-button'
import { useEscape } from '../layers/keys'
import { useDetailFocus } from './detail-focus'
import { useNarrowerThan } from './element-width'

interface ListDetailProps {
  /** A column that fills its pane. It stays mounted, and scrolled as it was, while the detail covers it. */
  list: ReactNode
  /** The selected item, usually a `DetailPanel`; null, undefined or false while nothing is selected. */
  detail: ReactNode
  /** Clears the selection. Called by the `DetailPanel`'s close button or back arrow, by Escape and by the phone's back button. */
  onClose(): void
  /**
   * Which of the two takes the room. "detail": the list is a column at the left.
   * "list": the detail is a side panel at the right, there only while something is selected.
   */
  main?: 'detail' | 'list'
  /** Width of the other one. */
  sideWidth?: number
  /** Stands beside the list column while nothing is selected, usually an `EmptyState`. */
  placeholder?: ReactNode
  /** For a view that decides by its own width whether the two come one after the other. */
  stacked?: boolean
}

/** What a `DetailPanel` needs to know of the `ListDetail` around it. */
export const DetailPlace = createContext<{ coversList: boolean; onClose(): void } | null>(null)

const mainMinWidth = 360

/** A list beside the detail of its selected item; one after the other where its own width does not hold both. Fills its place. */
export function ListDetail({ list, detail, onClose, main = 'detail', sideWidth = 352, placeholder, stacked }: ListDetailProps) {
  const [frame, isTooNarrow] = useNarrowerThan(sideWidth + mainMinWidth)
  const isStacked = stacked ?? isTooNarrow
  const isOpen = Boolean(detail)
  const coversList = isStacked && isOpen
  const { detailRef, onFocusInList } = useDetailFocus(isOpen, coversList)
  useBackWithinView(coversList, onClose)

  const isSide = (pane: 'list' | 'detail') => !isStacked && main !== pane
  return (
    <div ref={frame} className="relative isolate flex h-full min-h-0 min-w-0 flex-1">
      <div
        inert={coversList}
        onFocusCapture={onFocusInList}
        className={classes('isolate flex min-w-0 flex-col', isSide('list') ? 'shrink-0' : 'flex-1', coversList && 'invisible')}
        style={{ width: isSide('list') ? sideWidth : undefined }}
      >
        {list}
      </div>
      {isOpen && <EscapeFromDetail onClose={onClose} />}
      {(isOpen || isSide('list')) && (
        <div
          ref={detailRef}
          tabIndex={-1}
          className={classes(
            'flex min-w-0 flex-col bg-sheet outline-none',
            isStacked ? 'absolute inset-0' : 'border-line border-l',
            isSide('detail') ? 'shrink-0' : 'flex-1',
          )}
          style={{ width: isSide('detail') ? sideWidth : undefined }}
        >
          <DetailPlace value={{ coversList, onClose }}>{isOpen ? detail : placeholder}</DetailPlace>
        </div>
      )}
    </div>
  )
}

/**
 * Stands before the detail on the page, and so opens before anything in it: what the detail itself does with Escape goes
 * first, also when both appear in the same moment.
 */
function EscapeFromDetail({ onClose }: Pick<ListDetailProps, 'onClose'>) {
  useEscape(true, onClose)
  return null
}
