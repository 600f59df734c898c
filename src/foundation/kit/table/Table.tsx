// biome-ignore-all lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive lint/a11y/useKeyWithClickEvents: windowed rows can't stand in a table element, and the table as a whole takes the focus and the keys
import { type CSSProperties, type FocusEvent, type KeyboardEvent, type MouseEvent, type ReactNode, useId, useState } from 'react'
import { clamp } from '~/foundation/geometry/clamp'
import { classes } from '../classes'
import { LongList } from '../lists/LongList'
import { useNarrowerThan } from '../page/element-width'
import { type Column, gridColumns, leastTableWidth } from './columns'
import { OneLineCells, TwoLineCells } from './TableCells'
import { TableHead } from './TableHead'

type RowKey = string | number

interface TableProps<Row> {
  /** Accessible name. */
  label: string
  columns: readonly Column<Row>[]
  rows: readonly Row[]
  rowKey(row: Row): RowKey
  /** A click on a row beside its own controls, or Enter on the row that the arrow keys have reached. */
  onOpen?(row: Row): void
  /** The key of the row that is shown as selected. */
  selectedKey?: RowKey | null
  /** Renders only the rows in view from the first one on: for a table that fills up while it is watched. */
  windowed?: boolean
  /** Stands below the head while there are no rows: an `EmptyState` or `Loading`. */
  empty?: ReactNode
  /** More classes for a row, such as "opacity-50" for one that no longer counts. */
  rowClassName?(row: Row): string | false | undefined
}

const twoLinesBelow = 480
const windowedAbove = 100
const rowSteps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1, PageDown: 10, PageUp: -10, End: Infinity, Home: -Infinity }

function isOnRowItself({ target, currentTarget }: MouseEvent): boolean {
  // React also passes on the clicks in a menu that a cell has opened.
  return target instanceof Element && currentTarget.contains(target) && !target.closest('a, button, input, label, select, textarea')
}

/** A click in windowed rows gives the focus to what scrolls them, where the keys would only scroll. */
function takeFocusFromScroller({ target, currentTarget }: FocusEvent<HTMLElement>) {
  if (target.parentElement === currentTarget) currentTarget.focus({ preventScroll: true })
}

/**
 * Records in columns; two-line rows where it is narrow. It belongs in a `PageBody` or another scrolling column: up to
 * a hundred rows scroll with that, more are windowed in the room that is left. Import it only from code that is loaded on demand.
 */
export function Table<Row>(props: TableProps<Row>) {
  const { label, columns, rows, rowKey, onOpen, selectedKey, windowed, empty, rowClassName } = props
  const id = useId()
  const [reachedKey, setReachedKey] = useState(selectedKey)
  // The arrow keys go on from the row that was selected last, also when that was done elsewhere.
  const [followedKey, setFollowedKey] = useState(selectedKey)
  if (selectedKey !== followedKey) {
    setFollowedKey(selectedKey)
    setReachedKey(selectedKey ?? reachedKey)
  }
  const leastWidth = leastTableWidth(columns)
  const [frame, isCramped] = useNarrowerThan(leastWidth)
  const [lineFrame, twoLines] = useNarrowerThan(twoLinesBelow)
  const isWindowed = rows.length > windowedAbove || (windowed === true && rows.length > 0)
  const scrollsSideways = isCramped && !twoLines
  const cursor = rows.findIndex((row) => rowKey(row) === reachedKey)

  function onKeyDown(event: KeyboardEvent) {
    if (event.target !== event.currentTarget) return
    const step = rowSteps[event.key]
    const opens = event.key === 'Enter' || event.key === ' '
    if (step === undefined && !opens) return
    event.preventDefault()
    const place = clamp(cursor + (step ?? 0), 0, rows.length - 1)
    const row = rows[place]
    if (row === undefined) return
    setReachedKey(rowKey(row))
    if (opens) onOpen?.(row)
    else if (!isWindowed) document.getElementById(`${id}-${place}`)?.scrollIntoView({ block: 'nearest' })
  }

  const renderRow = (row: Row, place: number) => {
    const key = rowKey(row)
    return (
      <div
        key={key}
        id={`${id}-${place}`}
        role="row"
        aria-rowindex={place + 2}
        aria-selected={onOpen && key === selectedKey}
        onClick={(event) => {
          if (!onOpen || !isOnRowItself(event)) return
          setReachedKey(key)
          onOpen(row)
        }}
        className={classes(
          'has-row-controls items-center border-well border-b outline-accent -outline-offset-2',
          twoLines ? 'flex min-h-14 gap-2 px-2 py-1' : 'grid min-h-10 grid-cols-(--columns)',
          key === selectedKey ? 'bg-accent-row' : 'hover:bg-sunken',
          onOpen && 'cursor-pointer',
          !isWindowed && 'scroll-mt-10',
          place === Math.max(cursor, 0) && 'group-focus-visible/table:outline-2',
          rowClassName?.(row),
        )}
      >
        {twoLines ? <TwoLineCells row={row} columns={columns} /> : <OneLineCells row={row} columns={columns} />}
      </div>
    )
  }

  const style: CSSProperties & { '--columns': string } = {
    '--columns': gridColumns(columns),
    minWidth: scrollsSideways ? leastWidth : undefined,
  }
  return (
    <div
      ref={frame}
      className={classes('flex min-w-0 grow flex-col', isWindowed && 'min-h-96 basis-0', scrollsSideways && 'overflow-x-auto')}
    >
      <div ref={lineFrame} />
      <div
        role="grid"
        aria-label={label}
        aria-rowcount={rows.length + 1}
        aria-activedescendant={cursor < 0 ? undefined : `${id}-${cursor}`}
        tabIndex={rows.length > 0 ? 0 : undefined}
        onKeyDown={onKeyDown}
        onFocus={takeFocusFromScroller}
        className={classes('group/table flex flex-col outline-none', isWindowed && 'min-h-0 flex-1')}
        style={style}
      >
        {!twoLines && <TableHead columns={columns} besideScrollBar={isWindowed} />}
        {isWindowed ? (
          <LongList
            items={rows}
            itemKey={rowKey}
            revealKey={reachedKey}
            focusable={false}
            // What scrolls takes the focus, so it can't stand unnamed between a grid and its rows.
            role="rowgroup"
            className={twoLines ? undefined : '[scrollbar-gutter:stable]'}
          >
            {renderRow}
          </LongList>
        ) : (
          <div>{rows.map(renderRow)}</div>
        )}
      </div>
      {rows.length === 0 && <div className="grid flex-1">{empty}</div>}
    </div>
  )
}
