/*
 * Renders a row of page tabs whose selection lives with the caller: a press goes out through
 * `onSelect`, and the underline moves when `selected` changes. Keyboard handling, the single tab
 * stop and scrolling the chosen tab into sight come from the helpers shared through `./tabs`. An
 * item's count and its call for attention change only how its tab looks, not how it is selected.
 */
import { classes } from '../classes'
import { formatCount } from '../marks/CountPill'
import { tooltip } from '../popups/tooltip-layer'
import { moveBetweenTabs, revealTab, type TabsProps, tabStop } from './tabs'

export interface UnderlinedTabsProps<Key extends string> extends TabsProps<Key> {
  /** Counts above 99 read "99+" instead of being given in full. */
  shortCounts?: boolean
}

/** Switches between the pages of a tool. */
export function UnderlinedTabs<Key extends string>({
  items,
  selected,
  onSelect,
  label,
  shortCounts = false,
  className,
}: UnderlinedTabsProps<Key>) {
  return (
    <div
      role="tablist"
      aria-label={label}
      onKeyDown={moveBetweenTabs}
      className={classes('scrollbar-none flex h-10 min-w-0 gap-5 overflow-x-auto narrow:h-11', className)}
    >
      {items.map((item, place) => {
        // Every tab has a bottom border, transparent unless selected, so a change of selection
        // does not shift the text.
        const isSelected = item.key === selected
        // Used only while the tab is not selected. The count of an amber tab gets no muted colour
        // of its own and so takes on the amber.
        const restingInk = item.attention ? 'font-medium text-amber-700' : 'text-soft hover:text-ink'
        return (
          <button
            key={item.key}
            ref={isSelected ? revealTab : undefined}
            type="button"
            role="tab"
            aria-selected={isSelected}
            {...tooltip(item.tooltip)}
            tabIndex={tabStop(isSelected, place, selected)}
            onClick={() => onSelect(item.key)}
            className={classes(
              'flex shrink-0 items-center gap-1.5 whitespace-nowrap border-b-2 pt-0.5 -outline-offset-2 transition-colors',
              isSelected ? 'border-accent font-semibold text-accent-ink' : `border-transparent ${restingInk}`,
            )}
          >
            {item.icon}
            {item.label}
            {item.count !== undefined && item.count > 0 && (
              <span className={classes('font-medium text-small', !isSelected && !item.attention && 'text-muted')}>
                {shortCounts ? formatCount(item.count) : item.count}
              </span>
            )}
          </button>
        )
      })}
    </div>
  )
}
