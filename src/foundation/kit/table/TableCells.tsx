// biome-ignore-all lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive: windowed rows can't stand in a table element, and the table as a whole takes the focus
import type { PointerEvent, ReactNode } from 'react'
import { classes } from '../classes'
import { type Column, twoLinePlaces } from './columns'

interface CellsProps<Row> {
  row: Row
  columns: readonly Column<Row>[]
}

/**
 * Compares with exact values instead of testing for falsiness, so that a count of 0 still shows as
 * "0".
 */
const isMissing = (content: ReactNode) => content === null || content === undefined || content === ''

const looks = {
  title: 'truncate-clip font-medium text-ink',
  number: 'truncate-clip text-right font-medium text-ink',
  controls: 'flex items-center justify-end gap-0.5',
  status: 'flex items-center gap-1 overflow-clip whitespace-nowrap',
  other: 'truncate-clip text-soft',
}

/** Only a text that is cut gets a tooltip; that is known when the pointer comes. */
function tellCutText({ currentTarget: cell }: PointerEvent<HTMLElement>) {
  // Measured again each time the pointer enters, because the column width or the content may have
  // changed. A cell that now fits has its earlier tooltip cleared.
  cell.title = cell.scrollWidth > cell.clientWidth ? cell.textContent : ''
}

function Cell({ className, children }: { className: string; children: ReactNode }) {
  return (
    <div role="gridcell" onPointerEnter={tellCutText} className={className}>
      {children}
    </div>
  )
}

export function OneLineCells<Row>({ row, columns }: CellsProps<Row>) {
  return columns.map(({ key, kind, cell }) => {
    // A missing value becomes a dash, so `null` in a number column shows "—". A controls cell may
    // stay blank, as a row without buttons lacks no data.
    const content = cell(row)
    return (
      <Cell key={key} className={classes('px-3 py-1', looks[kind ?? 'other'])}>
        {isMissing(content) && kind !== 'controls' ? '—' : content}
      </Cell>
    )
  })
}

/**
 * Lays out one record as a title with its figure, a smaller line of details below, and the
 * controls beside both. `twoLinePlaces` decides which column goes where; title and figure are left
 * out when it gives none.
 */
export function TwoLineCells<Row>({ row, columns }: CellsProps<Row>) {
  const { title, figure, details, controls } = twoLinePlaces(columns)
  return (
    <>
      <div className="min-w-0 flex-1 space-y-0.5">
        <div className="flex gap-3 narrow:text-[15px]">
          {title && <Cell className={classes(looks.title, 'flex-1')}>{title.cell(row)}</Cell>}
          {figure && <Cell className={classes(looks.number, 'shrink-0')}>{figure.cell(row) ?? '—'}</Cell>}
        </div>
        <div className="flex items-center gap-2 text-muted text-small">
          {details.map(({ key, cell }) => {
            // Evaluated once and used for both the look and the check. Here a missing value drops
            // its whole cell instead of showing a dash: there is no head above to say what a dash
            // would stand for, and an empty cell would still take up a gap.
            const content = cell(row)
            // Texts give way; tags and other marks keep their size.
            const look = typeof content === 'string' ? 'truncate-clip' : 'flex shrink-0'
            return isMissing(content) ? null : (
              <Cell key={key} className={look}>
                {content}
              </Cell>
            )
          })}
        </div>
      </div>
      {controls.map(({ key, cell }) => (
        <Cell key={key} className={looks.controls}>
          {cell(row)}
        </Cell>
      ))}
    </>
  )
}
