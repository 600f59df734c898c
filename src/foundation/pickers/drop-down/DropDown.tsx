/*
 * The shell of a searchable drop-down: a field with a button over its whole area, and a popover
 * with a search input and the caller's rows. The open state, query and highlight belong to `list`,
 * which the caller passes in and whose setters are called from here. One key handler serves both
 * the closed field and the open panel; it moves the highlight itself but leaves choosing to
 * `onEnter`. The panel takes the focus when it mounts and gives it back to the button when it
 * goes.
 */
import { ChevronDown, Search, X } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { isComposing } from '~/foundation/kit/layers/keys'
import { Popover } from '~/foundation/kit/popups/Popover'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { DropDownList } from './drop-down-list'

interface DropDownProps {
  list: DropDownList
  icon: ReactNode
  /** What is chosen, or a placeholder. Also the accessible name. */
  label: string
  isEmpty: boolean
  /** Stands in place of the label where several things are chosen. */
  chips?: ReactNode
  searchPlaceholder: string
  isSearching?: boolean
  /** How many rows the highlight walks over. */
  count: number
  /** Enter: chooses the highlighted row. */
  onEnter(): void
  disabled?: boolean
  className?: string
  listClassName?: string
  /** The rows, as `DropDownRow`s. */
  children: ReactNode
}

/** A field that opens a list with a search field below it. Everything works from the keyboard; the focus stays in the search. */
export function DropDown({ list, icon, label, isEmpty, chips, disabled = false, className, ...panel }: DropDownProps) {
  // Kept as state and not in a ref, because the popover needs the element as its anchor: setting
  // it renders again, so a list that is open from the start gets its popover too.
  const [field, setField] = useState<HTMLDivElement | null>(null)
  const toggle = useRef<HTMLButtonElement>(null)

  const onKeyDown = (event: KeyboardEvent) => {
    // Keys that belong to an input method, such as the Enter that ends a Korean syllable, must not
    // move or choose anything.
    if (disabled || isComposing(event.nativeEvent)) return
    if (!list.isOpen) {
      if (!['Enter', 'ArrowDown', 'ArrowUp'].includes(event.key)) return
      // Without this, Enter would also click the focused button, whose handler toggles the list.
      event.preventDefault()
      list.open()
      return
    }
    if (event.key === 'Tab') {
      // The focus moves on from the field, not from the list at the end of the page.
      toggle.current?.focus({ preventScroll: true })
      list.close()
      return
    }
    // The highlight goes round: with 3 rows `last` is 2, down from 2 gives 0 and up from 0 gives
    // 2. With no rows both stay at 0. The `>=` also catches a highlight left beyond the end of a
    // list that has become shorter.
    const last = Math.max(0, panel.count - 1)
    const steps: Record<string, number> = {
      ArrowDown: list.highlighted >= last ? 0 : list.highlighted + 1,
      ArrowUp: list.highlighted === 0 ? last : list.highlighted - 1,
    }
    const next = steps[event.key]
    // Other keys keep their default action, so typing and moving the caret in the search still
    // work.
    if (next === undefined && event.key !== 'Enter') return
    event.preventDefault()
    if (next !== undefined) {
      list.highlight(next)
      // Rows carry the list's id followed by their index. The target row is already rendered, so
      // it can be scrolled to before the highlight is drawn.
      document.getElementById(`${list.id}${next}`)?.scrollIntoView({ block: 'nearest' })
    } else if (!event.repeat) {
      // A held key repeats, so without the check above, the Enter that opened the list could go on
      // to choose a row.
      panel.onEnter()
    }
  }

  // React passes events up the component tree, so keys pressed in the popover arrive here although
  // it is placed elsewhere in the page. The icon, label and arrow ignore the pointer, which leaves
  // their clicks to the button.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: takes the keys of the button and of the list alike
    <div className={classes('min-w-0', className)} onKeyDown={onKeyDown}>
      <div
        ref={setField}
        className={classes(
          'field relative h-auto min-h-8 py-0.75 narrow:min-h-11',
          list.isOpen && 'border-accent',
          disabled && 'cursor-not-allowed opacity-50',
        )}
      >
        <button
          ref={toggle}
          type="button"
          disabled={disabled}
          aria-label={label}
          aria-haspopup="listbox"
          aria-expanded={list.isOpen}
          onClick={list.isOpen ? list.close : list.open}
          className="absolute inset-0 rounded-8 outline-none"
        />
        <span className="pointer-events-none text-muted *:[svg]:size-4">{icon}</span>
        {chips || <span className={classes('pointer-events-none min-w-0 flex-1 truncate', isEmpty && 'text-muted')}>{label}</span>}
        <ChevronDown size={16} className={classes('pointer-events-none text-muted transition-[rotate]', list.isOpen && 'rotate-180')} />
      </div>
      {list.isOpen && field && (
        <Popover anchor={field} onClose={list.close} label={panel.searchPlaceholder} whileTyping className="overflow-hidden">
          <div style={{ width: field.offsetWidth }}>
            <DropDownPanel list={list} field={toggle} {...panel} />
          </div>
        </Popover>
      )}
    </div>
  )
}

interface DropDownPanelProps
  extends Pick<DropDownProps, 'list' | 'searchPlaceholder' | 'isSearching' | 'count' | 'listClassName' | 'children'> {
  /** Takes the focus back. */
  field: RefObject<HTMLElement | null>
}

function DropDownPanel({ list, field, searchPlaceholder, isSearching, count, listClassName = 'max-h-60', children }: DropDownPanelProps) {
  const search = useRef<HTMLInputElement>(null)
  // The panel is mounted only while the list is open, so this runs on opening and its cleanup on
  // closing. It has to be a layout effect: its cleanup runs while the input is still in the page
  // and focused, whereas a later one would find the focus already lost.
  useLayoutEffect(() => {
    const input = search.current
    const opener = field.current
    input?.focus({ preventScroll: true })
    return () => {
      // Only when the search still has the focus. If it has moved on, by Tab or by a click
      // elsewhere, it must not be pulled back.
      if (document.activeElement === input) opener?.focus({ preventScroll: true })
    }
  }, [field])
  // The focus stays in the input, so `aria-activedescendant` names the highlighted row for screen
  // readers, and is left out when there is none. Preventing the default of mouse down on the list
  // keeps a click on a row from taking the focus away.
  return (
    <>
      <div className="flex h-10 items-center gap-2 border-line border-b pr-1.5 pl-3 narrow:h-11">
        <Search size={16} className="text-muted" />
        <input
          ref={search}
          value={list.query}
          placeholder={searchPlaceholder}
          aria-label={searchPlaceholder}
          role="combobox"
          aria-expanded
          aria-controls={list.id}
          aria-activedescendant={count > 0 ? `${list.id}${list.highlighted}` : undefined}
          onChange={(event) => list.search(event.target.value)}
          className="h-full min-w-0 flex-1 bg-transparent outline-none placeholder:text-muted narrow:text-[16px]"
        />
        {isSearching && (
          <span className="px-1.5 text-muted">
            <Spinner />
          </span>
        )}
        {list.query && !isSearching && (
          <IconButton
            label="지우기"
            size="small"
            tabIndex={-1}
            onClick={() => {
              // Emptying the query removes this very button, so the focus is put into the input
              // and isn't lost with it.
              list.search('')
              search.current?.focus()
            }}
          >
            <X />
          </IconButton>
        )}
      </div>
      <div
        id={list.id}
        role="listbox"
        aria-label={searchPlaceholder}
        onMouseDown={(event) => event.preventDefault()}
        className={classes('overflow-y-auto p-1', listClassName)}
      >
        {children}
      </div>
    </>
  )
}
