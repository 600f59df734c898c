/*
 * Renders a row of tab buttons from `items`, with the choice held by the caller: a click reports
 * the item's key through `onSelect`, and the raised segment changes once `selected` comes back
 * changed. Arrow keys take the same path, since `moveBetweenTabs` on the row focuses the next
 * button and clicks it. That handler finds the buttons by `role="tab"`, so the role is needed for
 * the keyboard as well as for screen readers.
 */
import { classes } from '../classes'
import { formatCount } from '../marks/CountPill'
import { tooltip } from '../popups/tooltip-layer'
import { moveBetweenTabs, revealTab, type TabsProps, tabStop } from './tabs'

interface SegmentedTabsProps<Key extends string> extends TabsProps<Key> {
  /**
   * Matters mostly in wide layouts: "sm" is h-6 and grows to h-7 when narrow, while "md" is h-7 in
   * both.
   */
  size?: 'sm' | 'md'
  /** Each item shows its icon only; the label becomes its tooltip. */
  iconsOnly?: boolean
  /** Counts are given as they are, 0 and those above 99 too. */
  fullCounts?: boolean
}

/** Switches a filter or another small choice; the chosen segment is raised. The pages of a tool take `UnderlinedTabs`. */
export function SegmentedTabs<Key extends string>({
  items,
  selected,
  onSelect,
  label,
  size = 'sm',
  iconsOnly = false,
  fullCounts = false,
  className,
}: SegmentedTabsProps<Key>) {
  return (
    <div
      role="tablist"
      aria-label={label}
      onKeyDown={moveBetweenTabs}
      className={classes('scrollbar-none inline-flex max-w-full shrink-0 gap-0.5 overflow-x-auto rounded-8 bg-well p-0.5', className)}
    >
      {items.map((item, place) => {
        // With `selected` null no item matches: none is raised, and `tabStop` leaves the first one
        // reachable by Tab. `revealTab` is one stable function, so React calls it when the
        // selection moves, not at every render, and a row scrolled by hand stays put.
        const isSelected = item.key === selected
        return (
          <button
            key={item.key}
            ref={isSelected ? revealTab : undefined}
            type="button"
            role="tab"
            aria-selected={isSelected}
            aria-label={iconsOnly ? item.label : undefined}
            {...tooltip(item.tooltip ?? (iconsOnly ? item.label : undefined))}
            tabIndex={tabStop(isSelected, place, selected)}
            onClick={() => onSelect(item.key)}
            className={classes(
              'flex shrink-0 items-center gap-1.5 whitespace-nowrap rounded-6 -outline-offset-2 transition-colors',
              iconsOnly ? 'px-1.25 narrow:px-2.5' : 'px-2.5',
              size === 'sm' ? 'h-6 text-caption narrow:h-7 narrow:text-small' : 'h-7 font-medium text-small',
              isSelected ? 'bg-sheet font-semibold text-ink shadow-1' : 'text-soft hover:bg-hover',
            )}
          >
            {item.icon}
            {!iconsOnly && item.label}
            {item.count !== undefined && (fullCounts || item.count > 0) && (
              <span className={classes('font-semibold', isSelected ? 'text-accent' : 'text-muted')}>
                {fullCounts ? item.count : formatCount(item.count)}
              </span>
            )}
          </button>
        )
      })}
    </div>
  )
}
