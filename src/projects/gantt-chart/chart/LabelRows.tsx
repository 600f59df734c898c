/*
 * Draws the left column's rows: group headings with their number of items, and item buttons that
 * select on click. Both are placed by the `top` they are given and share one set of row classes.
 */
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { highlightMatch } from '~/foundation/people-search/highlight'
import { ColorDot } from '../ColorDot'
import type { GroupRow, ItemRow } from '../timeline/rows'

/**
 * Absolute rows do not push each other down, so a change of height here needs the same change
 * where `top` is worked out.
 */
const row = 'absolute inset-x-0 flex h-8 items-center gap-2 pr-3 text-left'

export function GroupLabel({ top, group }: GroupRow) {
  return (
    <div className={classes(row, 'bg-sunken pl-3 text-small')} style={{ top }}>
      <h2 {...tooltip(group.label)} className="min-w-0 flex-1 truncate font-semibold text-ink">
        {group.label}
      </h2>
      <span className="text-muted">{group.nodes.length}</span>
    </div>
  )
}

interface ItemLabelProps extends Pick<ItemRow, 'top' | 'node'> {
  /**
   * Each level indents by 14 px after the first 12, so depth 2 starts at 40 px.
   */
  depth: number
  search: string
  isSelected: boolean
  isHighlighted: boolean
  onSelect(id: string): void
}

export function ItemLabel({ top, node, depth, search, isSelected, isHighlighted, onSelect }: ItemLabelProps) {
  // Used only when the item is not selected: selection wins over the highlight, and a highlighted
  // row has no hover colour.
  const unselected = isHighlighted ? 'bg-amber-100 text-ink' : 'text-body hover:bg-hover'
  return (
    <button
      {...tooltip(node.title)}
      type="button"
      aria-current={isSelected || undefined}
      className={classes(row, 'scroll-mt-9 -outline-offset-2', isSelected ? 'bg-accent-row font-semibold text-accent-ink' : unselected)}
      style={{ top, paddingLeft: 12 + 14 * depth }}
      onClick={() => onSelect(node.id)}
    >
      <ColorDot color={node.color} hint={node.sourceLabel} />
      <span className="min-w-0 flex-1 truncate">{highlightMatch({ text: node.title, query: search.trim() })}</span>
      {node.assignee && <span className="@max-3xs:hidden max-w-17.5 truncate font-normal text-muted text-small">{node.assignee}</span>}
    </button>
  )
}
