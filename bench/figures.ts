export type Aim = { atMost: number } | { atLeast: number }

export interface Figure {
  name: string
  value: number
  aim?: Aim
}

/** The figures of all runs at one speed of the processor. */
export interface Column {
  slowdown: number
  figures: Figure[]
}

export function median(values: number[]): number {
  const sorted = values.toSorted((a, b) => a - b)
  return ((sorted[(sorted.length - 1) >> 1] ?? Number.NaN) + (sorted[sorted.length >> 1] ?? Number.NaN)) / 2
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

/** From the start times of frames, counted at 60 a second, and the durations of the tasks that took over 50 ms. */
export function smoothnessOf({ frames, tasks }: { frames: number[]; tasks: number[] }) {
  const gaps = frames.slice(1).map((now, i) => now - (frames[i] ?? now))
  const dropped = sum(gaps.map((gap) => Math.max(0, Math.round((gap * 60) / 1000) - 1)))
  return {
    droppedPercent: dropped && (100 * dropped) / (dropped + gaps.length),
    longestFrameMs: Math.max(0, ...gaps),
    longestTaskMs: Math.max(0, ...tasks),
    /** What long tasks took beyond 50 ms. */
    blockedMs: sum(tasks.map((duration) => duration - 50)),
  }
}

const meets = (value: number, aim: Aim) => ('atMost' in aim ? value <= aim.atMost : value >= aim.atLeast)
const aimText = (aim: Aim) => ('atMost' in aim ? `≤ ${aim.atMost}` : `≥ ${aim.atLeast}`)
const line = (cells: string[]) => `| ${cells.join(' | ')} |`

function cell(values: number[]): string {
  const digits = Math.max(...values) < 10 ? 1 : 0
  return `${median(values).toFixed(digits)} (${Math.min(...values).toFixed(digits)}–${Math.max(...values).toFixed(digits)})`
}

/** A scene's table in Markdown. The median of the first column is held against the aims. */
export function report(scene: string, columns: [Column, ...Column[]]): { table: string; missed: string[] } {
  const aims = new Map(columns[0].figures.map(({ name, aim }) => [name, aim]))
  const valuesOf = (name: string, { figures }: Column) => figures.filter((figure) => figure.name === name).map(({ value }) => value)
  const missed = [...aims].filter(([name, aim]) => aim && !meets(median(valuesOf(name, columns[0])), aim)).map(([name]) => name)
  const rows = [...aims].map(([name, aim]) => [
    name,
    ...columns.map((column) => cell(valuesOf(name, column))),
    aim ? `${aimText(aim)}${missed.includes(name) ? ' **missed**' : ''}` : '',
  ])
  const head = [scene, ...columns.map(({ slowdown }) => (slowdown === 1 ? 'full speed' : `CPU ${slowdown}× slower`)), 'aim']
  return { table: [head, ['---', ...columns.map(() => '---:'), '---'], ...rows].map(line).join('\n'), missed }
}
