/*
 * Draws members as rows and weeks as columns, each cell a button that opens that member's week.
 * Short lists become a plain table and long ones a windowed table that keeps only the rows near
 * the view in the page. Both use the same Head and MemberCells, so a change to the columns has to
 * be made in those two together.
 */
import { TableVirtuoso } from 'react-virtuoso'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ReportStatusIcon } from '../ReportStatusIcon'
import { cellOf, type MatrixCell, type SubmissionMatrix } from './matrix'

interface SubmissionTableProps {
  matrix: SubmissionMatrix
  ownTag: string
  nameOf(tag: string): string
  onOpen(userTag: string, period: string): void
}

/**
 * The limit itself still gets the plain table: 50 members are all drawn, 51 are windowed.
 */
const windowedAbove = 50
/**
 * Rows drawn in the first render, before the windowed table has measured its space.
 */
const firstRows = 15
/**
 * Styles the table through its wrapper, because TableVirtuoso creates its own table element.
 * Borders are separate with no spacing, since collapsed ones do not travel with sticky cells.
 */
const tableLook = '[&_table]:w-full [&_table]:min-w-150 [&_table]:table-fixed [&_table]:border-separate [&_table]:border-spacing-0'
/**
 * The background is needed: the weeks scroll underneath this column and would otherwise show
 * through the names.
 */
const memberColumn = 'sticky left-0 bg-sheet pr-2 text-left'

/** Members by weeks. The kit's table folds its columns where it is narrow; these must stay, so the weeks scroll past the names. */
export function SubmissionTable(props: SubmissionTableProps) {
  const { members, periods } = props.matrix
  // The windowed table scrolls inside itself and so needs the fixed height. The note for an empty
  // list is needed only in the plain branch, as zero members never exceed the limit.
  if (members.length > windowedAbove) {
    return (
      <div className={classes('h-130', tableLook)}>
        <TableVirtuoso<string | undefined>
          data={members}
          initialItemCount={firstRows}
          increaseViewportBy={200}
          fixedHeaderContent={() => <Head periods={periods} />}
          itemContent={(_, tag) => tag !== undefined && <MemberCells {...props} tag={tag} />}
        />
      </div>
    )
  }
  return (
    <div className={classes('overflow-x-auto', tableLook)}>
      <table aria-label="멤버 × 주차">
        <thead>
          <Head periods={periods} />
        </thead>
        <tbody>
          {members.map((tag) => (
            <tr key={tag}>
              <MemberCells {...props} tag={tag} />
            </tr>
          ))}
          {members.length === 0 && (
            <tr>
              <td colSpan={periods.length + 1} className="py-8 text-center text-muted">
                해당 팀에 보고서를 제출한 멤버가 없습니다.
              </td>
            </tr>
          )}
        </tbody>
      </table>
    </div>
  )
}

/**
 * Relies on the newest week being first, as place 0 gets the highlight and the "this week" mark.
 * The last three characters serve as heading: 2026-W10 becomes W10.
 */
function Head({ periods }: { periods: string[] }) {
  return (
    <tr className="h-10 bg-sheet text-muted text-small *:border-line *:border-b *:font-medium">
      <th scope="col" className={classes(memberColumn, 'w-48 narrow:w-36')}>
        멤버
      </th>
      {periods.map((period, place) => (
        <th key={period} scope="col" className={classes(place === 0 && 'rounded-t-6 bg-accent-tint text-accent-ink')}>
          {period.slice(-3)}
          {place === 0 && <span className="block text-micro">이번주</span>}
        </th>
      ))}
    </tr>
  )
}

/**
 * Returns cells without a row around them: TableVirtuoso supplies the row itself, and the plain
 * table adds its own.
 */
function MemberCells({ matrix, tag, ownTag, nameOf, onOpen }: SubmissionTableProps & { tag: string }) {
  // Undefined for a member without a known team, and the name then stands alone.
  const team = matrix.teams.get(tag)
  return (
    <>
      <th scope="row" className={classes(memberColumn, 'border-well border-b font-normal')}>
        <span className="flex items-center gap-1.5">
          <span className="truncate text-muted text-small">
            <span className="font-medium text-base text-ink">{nameOf(tag)}</span> {team && `· ${team}`}
          </span>
          {tag === ownTag && <Tag tone="indigo">나</Tag>}
        </span>
      </th>
      {matrix.periods.map((period) => (
        <td key={period} className="border-well border-b p-0">
          <SubmissionCell cell={cellOf(matrix, tag, period)} onOpen={() => onOpen(tag, period)} />
        </td>
      ))}
    </>
  )
}

/**
 * Issues are mentioned only when there are some. Three done lines and one issue read "제출됨 · 한 일 3
 * · 이슈 1".
 */
function cellLabel({ status, doneCount, issuesCount }: MatrixCell): string {
  if (status === 'submitted') return `제출됨 · 한 일 ${doneCount}${issuesCount > 0 ? ` · 이슈 ${issuesCount}` : ''}`
  return status === 'draft' ? '작성 중' : '미작성'
}

/**
 * The icon is the button's only content, so its label is also what names the button to a screen
 * reader. The button works for every status, so onOpen must expect weeks without a submitted
 * report.
 */
function SubmissionCell({ cell, onOpen }: { cell: MatrixCell; onOpen(): void }) {
  return (
    <button type="button" onClick={onOpen} className="grid h-10 w-full place-items-center rounded-6 -outline-offset-2 hover:bg-hover">
      <ReportStatusIcon status={cell.status} label={cellLabel(cell)} />
    </button>
  )
}
