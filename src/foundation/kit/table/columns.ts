import type { ReactNode } from 'react'

export interface Column<Row> {
  key: string
  /** The head, with the unit where there is one: "금액 (원)". */
  label: string
  /** What the cell shows. Null, undefined and "" read "—"; a text that is cut has itself as tooltip. */
  cell: (row: Row) => ReactNode
  /** In pixels, margins included. Columns without one share the rest. */
  width?: number
  /**
   * "title" names the row, "number" is right-aligned, "status" holds a `Tag`, "controls" holds buttons and has no visible head.
   * In a narrow table the title and the first number make a row's first line, and the status begins its second.
   */
  kind?: 'title' | 'number' | 'status' | 'controls'
  /** Left out of the two-line rows of a narrow table, whose second line holds all other columns. */
  wideOnly?: boolean
}

const leastWidth = <Row>({ width, kind }: Column<Row>) => width ?? (kind === 'title' ? 140 : 80)

export function gridColumns<Row>(columns: readonly Column<Row>[]): string {
  return columns
    .map((column) => (column.width ? `${column.width}px` : `minmax(${leastWidth(column)}px, ${column.kind === 'title' ? 2 : 1}fr)`))
    .join(' ')
}

/** With less room than this the table scrolls sideways. */
export function leastTableWidth<Row>(columns: readonly Column<Row>[]): number {
  return columns.reduce((sum, column) => sum + leastWidth(column), 0)
}

/** Where the columns go in a two-line row. */
export function twoLinePlaces<Row>(columns: readonly Column<Row>[]) {
  const shown = columns.filter(({ wideOnly }) => !wideOnly)
  const title = shown.find(({ kind }) => kind === 'title') ?? shown[0]
  const others = shown.filter((column) => column !== title)
  const figure = others.find(({ kind }) => kind === 'number')
  return {
    title,
    figure,
    details: [
      ...others.filter(({ kind }) => kind === 'status'),
      ...others.filter((column) => column !== figure && column.kind !== 'controls' && column.kind !== 'status'),
    ],
    controls: others.filter(({ kind }) => kind === 'controls'),
  }
}
