/*
 * Lays cards out in as many columns as fit and gives LongList whole rows as its entries. The frame
 * has to be measured first: until its width is known, no list is drawn.
 */
import type { ReactNode } from 'react'
import { LongList } from '~/foundation/kit/lists/LongList'
import { useElementWidth } from '~/foundation/kit/page/element-width'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { useIsNarrow } from '~/foundation/window/viewport'

interface CardGridProps<Item> {
  label: string
  items: readonly Item[]
  itemKey(item: Item): string
  /** Cards grow from this width on. */
  minWidth: number
  children(item: Item): ReactNode
}

const gap = 12
const firstRows = 5

/** Cards side by side, of which only those around the view are on the page. It fills the height of its place and scrolls by itself. */
export function CardGrid<Item>({ label, items, itemKey, minWidth, children }: CardGridProps<Item>) {
  const [frame, width] = useElementWidth()
  // The same number pads the rows below; the column count is right only while both agree.
  const margin = useIsNarrow() ? 16 : 20
  // A row has one gap fewer than cards, so one gap is added before dividing. A width of 1000 with
  // margins of 20 and cards of 190 gives 972 / 202, so 4 columns. The minimum of 1 keeps rowsOf
  // from dividing by zero.
  const columns = Math.max(1, Math.floor(((width ?? 0) - 2 * margin + gap) / (minWidth + gap)))
  return (
    <div ref={frame} className="flex min-h-0 flex-1 flex-col">
      {width !== null && (
        <LongList
          label={label}
          items={rowsOf(items, columns)}
          itemKey={(row) => row.map(itemKey).join(' ')}
          focusable={false}
          firstRows={firstRows}
        >
          {(row) => (
            <div className="grid pb-3" style={{ gap, paddingInline: margin, gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}>
              {row.map((item) => (
                <RowBoundary key={itemKey(item)} record={item}>
                  {children(item)}
                </RowBoundary>
              ))}
            </div>
          )}
        </LongList>
      )}
    </div>
  )
}

function rowsOf<Item>(items: readonly Item[], columns: number): Item[][] {
  // The last row may be shorter: 10 items in 4 columns make rows of 4, 4 and 2. No items make no
  // rows.
  return Array.from({ length: Math.ceil(items.length / columns) }, (_, row) => items.slice(row * columns, (row + 1) * columns))
}
