/*
 * Lays out the palette as a grid of radio menu items, led by an empty cell that clears the choice.
 * The choice isn't held here: the cell that matches the value is marked, and a click only reports
 * to the caller.
 */
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { sidebarIconPalette } from './sidebar-icons'

interface SidebarIconPickerProps {
  /**
   * An older emoji matches no key, and since it isn't empty either, no cell at all is checked for
   * it.
   */
  value: string | null | undefined
  onPick(key: string): void
  onClear(): void
}

const cell = 'grid size-7 place-items-center rounded-6 transition-colors *:[svg]:size-4 narrow:size-11 narrow:*:[svg]:size-5'
/**
 * An outline takes no room in the layout, so marking a cell doesn't shift the grid.
 */
const chosen = 'outline-2 outline-accent outline-offset-1'

/** Stands in a menu. */
export function SidebarIconPicker({ value, onPick, onClear }: SidebarIconPickerProps) {
  const none = '아이콘 없음'
  return (
    <div className="grid grid-cols-6 justify-items-center gap-1 px-2 py-1">
      <button
        type="button"
        role="menuitemradio"
        tabIndex={-1}
        aria-checked={!value}
        aria-label={none}
        {...tooltip(none)}
        onClick={onClear}
        className={classes(cell, 'border border-line-strong border-dashed hover:bg-hover', !value && chosen)}
      />
      {Object.entries(sidebarIconPalette).map(([key, { label, Icon, fill, text }]) => (
        <button
          key={key}
          type="button"
          role="menuitemradio"
          tabIndex={-1}
          aria-checked={key === value}
          aria-label={label}
          {...tooltip(label)}
          onClick={() => onPick(key)}
          className={classes(cell, fill, text, key === value && chosen)}
        >
          <Icon />
        </button>
      ))}
    </div>
  )
}
