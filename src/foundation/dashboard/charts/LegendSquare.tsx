/** Ties a line of a legend to its colour in the chart. */
export function LegendSquare({ color }: { color: string }) {
  return <span aria-hidden="true" className="size-2 shrink-0 rounded-[2px]" style={{ background: color }} />
}
