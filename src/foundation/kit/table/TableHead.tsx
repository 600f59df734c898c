// biome-ignore-all lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive: windowed rows can't stand in a table element, and the table as a whole takes the focus
import { classes } from '../classes'
import type { Column } from './columns'

interface TableHeadProps<Row> {
  columns: readonly Column<Row>[]
  /** Keeps clear of the scroll bar of the rows below. */
  besideScrollBar: boolean
}

export function TableHead<Row>({ columns, besideScrollBar }: TableHeadProps<Row>) {
  return (
    <div
      role="row"
      aria-rowindex={1}
      className={classes(
        'sticky top-0 z-1 grid h-8 shrink-0 grid-cols-(--columns) border-line border-b bg-sheet font-medium text-muted text-small narrow:h-10',
        besideScrollBar && 'overflow-hidden [scrollbar-gutter:stable]',
      )}
    >
      {columns.map(({ key, kind, label }) => (
        <div key={key} role="columnheader" className={classes('flex min-w-0 items-center px-3', kind === 'number' && 'justify-end')}>
          <span className={kind === 'controls' ? 'sr-only' : 'truncate'}>{label}</span>
        </div>
      ))}
    </div>
  )
}
