/*
 * Lists the items of a day as coloured titles, cut off after a given number, or shows one line of
 * text when there are none.
 */
import { ColorDot } from '../ColorDot'
import type { GanttNode } from '../records'

interface DayItemsProps {
  /**
   * The count of the rest comes from this whole array: 20 nodes with `most` at 14 give 14 titles
   * and "+6", while exactly 14 give no extra line.
   */
  nodes: GanttNode[]
  /** The rest is only counted. */
  most: number
  emptyText: string
  showsSource?: boolean
}

/** What is going on on one day. */
export function DayItems({ nodes, most, emptyText, showsSource = false }: DayItemsProps) {
  if (nodes.length === 0) return <p className="px-2.5 py-2 text-muted text-small">{emptyText}</p>
  return (
    <ul className="px-2.5 py-1.5 text-body text-caption">
      {nodes.slice(0, most).map(({ id, color, title, sourceLabel }) => (
        <li key={id} className="flex items-center gap-1.5">
          <ColorDot color={color} />
          <span className="min-w-0 flex-1 truncate">{title}</span>
          {showsSource && <span className="max-w-20 truncate text-muted">{sourceLabel}</span>}
        </li>
      ))}
      {nodes.length > most && <li className="text-muted">+{nodes.length - most}건 더</li>}
    </ul>
  )
}
