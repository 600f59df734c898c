import { Check } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useLayoutEffect, useRef } from 'react'
import type { Placement } from '../../geometry/place-beside'
import { classes } from '../classes'
import type { FloatingAnchor } from '../layers/floating'
import { Popover } from './Popover'

interface MenuEntry {
  label: string
  icon?: ReactNode
  onSelect(): void
  danger?: boolean
  disabled?: boolean
  /** For a choice that calls something off. */
  struck?: boolean
  /** For entries that switch something: a check mark while it is on. */
  checked?: boolean
  /** A count or a key combination at the right end. */
  endElement?: ReactNode
}

interface MenuProps {
  anchor: FloatingAnchor | null
  onClose(): void
  /** "separator" renders a line; what doesn't apply may be left out with `false`. */
  items: readonly (MenuEntry | 'separator' | false | null | undefined)[]
  placement?: Placement
  label?: string
}

/** Open while mounted. Choosing an entry closes it first, so that the entry may open a dialog. */
export function Menu({ items, ...panel }: MenuProps) {
  const choose = (entry: MenuEntry) => {
    panel.onClose()
    entry.onSelect()
  }
  return (
    <MenuPanel {...panel}>
      {items.map((item, place) => {
        if (!item) return null
        if (item === 'separator') return <MenuSeparator key={place} />
        const { onSelect, ...entry } = item
        return <MenuItem key={item.label} {...entry} onClick={() => choose(item)} />
      })}
    </MenuPanel>
  )
}

interface MenuPanelProps extends Omit<MenuProps, 'items'> {
  className?: string
  children: ReactNode
}

/** A menu that holds more than entries. Arrow keys go through whatever has the role of a menu item. */
export function MenuPanel({ anchor, onClose, placement, label = '메뉴', className = 'min-w-50 max-w-80', children }: MenuPanelProps) {
  const list = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    list.current?.focus({ preventScroll: true })
  }, [])
  return (
    <Popover anchor={anchor} onClose={onClose} placement={placement} className={className}>
      <div
        ref={list}
        role="menu"
        tabIndex={-1}
        aria-label={label}
        onKeyDown={(event) => {
          if (event.key === 'Tab') onClose()
          else moveBetweenEntries(event)
        }}
        className="max-h-[min(70*var(--vh),560px)] overflow-y-auto p-1 outline-none narrow:px-2 narrow:pb-2"
      >
        {children}
      </div>
    </Popover>
  )
}

export const MenuSeparator = () => <hr className="mx-1.5 my-1 border-line" />

interface MenuItemProps extends Omit<MenuEntry, 'onSelect'> {
  onClick(): void
}

export function MenuItem({ label, icon, danger, disabled, struck, checked, endElement, onClick }: MenuItemProps) {
  const role = checked === undefined ? { role: 'menuitem' } : { role: 'menuitemcheckbox', 'aria-checked': checked }
  return (
    <button
      type="button"
      {...role}
      tabIndex={-1}
      disabled={disabled}
      onClick={onClick}
      onPointerMove={(event) => event.pointerType === 'mouse' && event.currentTarget.focus({ preventScroll: true })}
      className={classes(
        'flex h-8 w-full items-center gap-2.5 rounded-6 px-2.5 text-left outline-none focus:bg-hover active:bg-press disabled:opacity-50',
        'narrow:h-11 narrow:gap-3 narrow:text-title narrow:font-normal *:[svg]:size-4 narrow:*:[svg]:size-5',
        danger ? 'text-rose-700' : 'text-body *:[svg]:text-soft',
      )}
    >
      {icon}
      <span className={classes('min-w-0 flex-1 truncate', struck && 'line-through')}>{label}</span>
      {checked && <Check strokeWidth={2.5} className="text-accent!" />}
      {endElement !== undefined && <span className="shrink-0 text-muted text-small">{endElement}</span>}
    </button>
  )
}

/** Arrow keys go round; a letter goes to the next entry that begins with it. */
function moveBetweenEntries(event: KeyboardEvent<HTMLElement>) {
  const entries = [...event.currentTarget.querySelectorAll<HTMLElement>('[role^="menuitem"]:not(:disabled)')]
  const current = document.activeElement instanceof HTMLElement ? entries.indexOf(document.activeElement) : -1
  const last = entries.length - 1
  const steps: Record<string, number> = {
    ArrowDown: current === last ? 0 : current + 1,
    ArrowUp: current <= 0 ? last : current - 1,
    Home: 0,
    End: last,
  }
  const startsWithKey = (entry: HTMLElement) => entry.textContent?.trim().toLowerCase().startsWith(event.key.toLowerCase())
  const byLetter = () => [...entries.slice(current + 1), ...entries.slice(0, current + 1)].find(startsWithKey)
  const step = steps[event.key]
  const next = step === undefined ? (event.key.length === 1 && event.key !== ' ' ? byLetter() : undefined) : entries[step]
  if (!next) return
  event.preventDefault()
  next.focus()
}
