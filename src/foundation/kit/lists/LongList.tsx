import { type AriaRole, type Key, type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { Virtuoso, type VirtuosoHandle } from 'react-virtuoso'
import { classes } from '../classes'
import { focusInitially, isFocusLost } from '../layers/focus'

interface LongListProps<Item> {
  items: readonly Item[]
  itemKey(item: Item): Key
  /** One row, of any height. Rows out of sight are unmounted, so they keep no state; space them with padding, never with margins. */
  children(item: Item, index: number): ReactNode
  /** Accessible name. */
  label?: string
  /** What the list is to assistive technology; a group when it has a name. */
  role?: AriaRole
  /** The last row has come near: load the next page. May be called again while that is on its way. */
  onEndReached?(): void
  /** Scrolls with the rows, above them. */
  header?: ReactNode
  /** Scrolls with the rows, below them: a spinner or a "더 보기" button. */
  footer?: ReactNode
  /** The row with this key is brought into view whenever the key changes. */
  revealKey?: Key | null
  /** How many are rendered before anything is measured, so that the first paint is not empty; fewer where a row is tall and costly. */
  firstRows?: number
  /** False where something around the list takes the keyboard, so that the list is no stop for Tab. */
  focusable?: boolean
  className?: string
}

interface Ends {
  header: ReactNode
  footer: ReactNode
}

const ends = {
  Header: ({ context }: { context: Ends }) => context.header,
  Footer: ({ context }: { context: Ends }) => context.footer,
}

const overscan = 300

/** The library takes the focus ring from what scrolls; it is needed, since the arrow keys scroll it. */
export const scrollerRing = '-outline-offset-2 focus-visible:outline-2! focus-visible:outline-accent!'

/**
 * A list of any length, of which only the rows around the view are on the page. It fills the height of its place and scrolls
 * by itself; a new `key` starts it at the top. Its library is large: import it only from code that is loaded on demand.
 */
export function LongList<Item>(props: LongListProps<Item>) {
  const { items, itemKey, children, label, onEndReached, header, footer, revealKey, firstRows = 20, focusable = true, className } = props
  const { role = label ? 'group' : undefined } = props
  const list = useRef<VirtuosoHandle>(null)
  const scroller = useRef<HTMLElement>(null)
  const reveal = useEffectEvent((key: Key) => {
    const index = items.findIndex((item) => itemKey(item) === key)
    if (index < 0) return
    const rendered = scroller.current?.querySelector(`[data-item-index="${index}"]`)
    if (rendered) rendered.scrollIntoView({ block: 'nearest' })
    else list.current?.scrollToIndex({ index, align: 'center' })
  })
  useEffect(() => {
    if (revealKey !== undefined && revealKey !== null) reveal(revealKey)
  }, [revealKey])
  useEffect(() => {
    const row = scroller.current?.querySelector<HTMLElement>('[data-item-index]:has(:focus-visible)')
    if (!row) return
    const place = Math.min(Number(row.dataset.itemIndex), items.length - 1)
    // A row that has left the list goes from the page only now; whoever uses the keyboard there goes on with the next one.
    requestAnimationFrame(() => {
      const next = scroller.current?.querySelector<HTMLElement>(`[data-item-index="${place}"]`)
      if (next && isFocusLost()) focusInitially(next, 'first')
    })
  }, [items])

  // For one render after the list has shrunk, the library still asks for rows that are gone.
  return (
    <Virtuoso<Item | undefined, Ends>
      ref={list}
      scrollerRef={(element) => {
        scroller.current = element instanceof HTMLElement ? element : null
      }}
      role={role}
      aria-label={label}
      tabIndex={focusable ? 0 : -1}
      className={classes('min-h-0 flex-1', scrollerRing, className)}
      data={items}
      computeItemKey={(index, item) => (item === undefined ? `gone-${index}` : itemKey(item))}
      itemContent={(index, item) => item !== undefined && children(item, index)}
      initialItemCount={Math.min(items.length, firstRows)}
      increaseViewportBy={overscan}
      endReached={() => onEndReached?.()}
      // The library tells the end only once for the same rows, so a page that failed would never be asked for again. Without
      // further pages nothing is measured, since that lays the new rows out once more in each frame.
      onScroll={onEndReached && (({ currentTarget: box }) => box.scrollHeight - box.scrollTop - box.clientHeight < 1 && onEndReached())}
      components={ends}
      context={{ header, footer }}
    />
  )
}
