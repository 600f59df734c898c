/*
 * Draws the table and the beforeAfter block through one shared ReportTable. Body texts become
 * Inline elements in inlineCells before they get there, whereas headings stay plain strings.
 * ReportTable draws the cells it is handed, so its callers must keep head and rows in step.
 */
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { Caption, smallCapitals } from '../Caption'
import { Inline } from './inline'
import type { BlockOf } from './records'

/** `columnLooks`: classes for the cells of each column. */
function ReportTable({ head, rows, columnLooks = [] }: { head: string[]; rows: ReactNode[][]; columnLooks?: string[] }) {
  // Positions serve as keys because texts may repeat. A column without an entry in `columnLooks`
  // gets no extra classes.
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keyboard.
    <div tabIndex={0} className="overflow-x-auto">
      <table className="w-full text-left">
        <thead>
          <tr className="border-line-strong border-b">
            {head.map((cell, column) => (
              <th key={column} className={classes(smallCapitals, 'h-8 whitespace-nowrap pr-4')}>
                {cell}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((cells, row) => (
            <tr key={row} className="border-well border-b align-top">
              {cells.map((cell, column) => (
                <td key={column} className={classes('wrap-normal py-2.5 pr-4', columnLooks[column])}>
                  {cell}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}

/**
 * Takes a whole row, so it can be passed straight to `rows.map`.
 */
const inlineCells = (texts: string[]) => texts.map((text, column) => <Inline key={column} text={text} />)

export function TableBlock({ caption, head, rows }: BlockOf<'table'>) {
  return (
    <div>
      <Caption text={caption} />
      <ReportTable head={head} rows={rows.map(inlineCells)} />
    </div>
  )
}

/**
 * Empty headings fall back to fixed ones, except the first, which stays empty.
 */
export function BeforeAfterBlock({ head, pairs }: BlockOf<'beforeAfter'>) {
  // The gain column appears when its heading or at least one pair has a text. With no heading and
  // the gains '' and '+12%' there are 4 columns, the last headed 개선. Head and rows are cut to the
  // same count, or they would no longer line up.
  const columns = head.gain || pairs.some(({ gain }) => gain) ? 4 : 3
  return (
    <ReportTable
      head={[head.label, head.before || 'Before', head.after || 'After', head.gain || '개선'].slice(0, columns)}
      rows={pairs.map(({ label, before, after, gain }) => [...inlineCells([label, before, after]), gain].slice(0, columns))}
      columnLooks={['font-semibold text-ink', 'text-muted', '', 'font-medium text-emerald-700']}
    />
  )
}
