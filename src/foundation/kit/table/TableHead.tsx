// biome-ignore-all lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive: windowed rows can't stand in a table element, and the table as a whole takes the focus
import { ArrowDown, ArrowUp } from 'lucide-react'
import { classes } from '../classes'
import { type Column, nextSort, type Sort } from './columns'

interface TableHeadProps<Row> {
  columns: readonly Column<Row>[]
  sort: Sort | undefined
  onSort(sort: Sort): void
  /** Above two-line rows: only the heads that sort, side by side. */
  twoLines: boolean
  /** Keeps clear of the scroll bar of the rows below. */
  besideScrollBar: boolean
}

export function TableHead<Row>({ columns, sort, onSort, twoLines, besideScrollBar }: TableHeadProps<Row>) {
  const shown = twoLines ? columns.filter(({ sortBy, wideOnly }) => sortBy && !wideOnly) : columns
  if (shown.length === 0) return null
  return (
    <div
      role="row"
      aria-rowindex={1}
      className={classes(
        'sticky top-0 z-1 h-8 shrink-0 border-line border-b bg-sheet font-medium text-muted text-small narrow:h-10',
        twoLines ? 'scrollbar-none flex overflow-x-auto' : 'grid grid-cols-(--columns)',
        besideScrollBar && !twoLines && 'overflow-hidden [scrollbar-gutter:stable]',
      )}
    >
      {shown.map((column) => {
        const direction = sort?.key === column.key ? sort.direction : undefined
        const Arrow = direction === 'ascending' ? ArrowUp : ArrowDown
        const look = classes('flex size-full items-center gap-1', twoLines ? 'px-2' : 'px-3', column.kind === 'number' && 'justify-end')
        const label = <span className={column.kind === 'controls' ? 'sr-only' : 'truncate'}>{column.label}</span>
        return (
          <div key={column.key} role="columnheader" aria-sort={direction} className={twoLines ? 'shrink-0' : 'min-w-0'}>
            {column.sortBy ? (
              <button
                type="button"
                onClick={() => onSort(nextSort(sort, column))}
                className={classes(look, 'rounded-6 -outline-offset-2 hover:text-ink', direction && 'font-semibold text-ink')}
              >
                {label}
                {direction && <Arrow size={12} aria-hidden="true" />}
              </button>
            ) : (
              <div className={look}>{label}</div>
            )}
          </div>
        )
      })}
    </div>
  )
}
