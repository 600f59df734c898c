import { classes } from '../classes'
import { moveBetweenTabs, type TabsProps, tabStop } from './tabs'

/** Switches between the pages of a tool. Counts are given in full. */
export function UnderlinedTabs<Key extends string>({ items, selected, onSelect, label, className }: TabsProps<Key>) {
  return (
    <div
      role="tablist"
      aria-label={label}
      onKeyDown={moveBetweenTabs}
      className={classes('scrollbar-none flex h-10 min-w-0 gap-5 overflow-x-auto narrow:h-11', className)}
    >
      {items.map((item, place) => {
        const isSelected = item.key === selected
        return (
          <button
            key={item.key}
            type="button"
            role="tab"
            aria-selected={isSelected}
            tabIndex={tabStop(isSelected, place, selected)}
            onClick={() => onSelect(item.key)}
            className={classes(
              'flex shrink-0 items-center gap-1.5 whitespace-nowrap border-b-2 pt-0.5 transition-colors',
              isSelected ? 'border-accent font-semibold text-accent-ink' : 'border-transparent text-soft hover:text-ink',
            )}
          >
            {item.icon}
            {item.label}
            {item.count !== undefined && item.count > 0 && (
              <span className={classes('font-medium text-caption', isSelected ? 'text-accent-ink' : 'text-muted')}>{item.count}</span>
            )}
          </button>
        )
      })}
    </div>
  )
}
