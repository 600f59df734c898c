import { ChevronDown } from 'lucide-react'
import { useEffect, useState } from 'react'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { Menu } from '~/foundation/kit/popups/Menu'

interface FilterOption<Value> {
  value: Value
  label: string
  count?: number
}

interface FilterDropdownProps<Value> {
  label: string
  /** The first entry, which gives null and holds nothing back. A choice without one, such as a sort order, is never tinted. */
  allLabel?: string
  value: Value | null
  options: readonly FilterOption<Value>[]
  onChange(value: Value | null): void
  /** The label is left to those who don't see the button. */
  hidesLabel?: boolean
  /** The menu closes when the window changes its size, instead of following the button. */
  closesOnResize?: boolean
}

/** A button that names a filter and its value, with a menu of the values and how often each occurs. */
export function FilterDropdown<Value extends string | number>(props: FilterDropdownProps<Value>) {
  const { label, allLabel, value, options, onChange, hidesLabel = false, closesOnResize = false } = props
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  useEffect(() => {
    if (!anchor || !closesOnResize) return
    const close = () => setAnchor(null)
    window.addEventListener('resize', close)
    return () => window.removeEventListener('resize', close)
  }, [anchor, closesOnResize])

  const entries: FilterOption<Value | null>[] = allLabel ? [{ value: null, label: allLabel }, ...options] : [...options]
  return (
    <>
      <ToggleButton
        pressed={Boolean(allLabel) && value !== null}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        className="max-w-42.5"
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        <span className={hidesLabel ? 'sr-only' : 'font-normal text-muted'}>{label}</span>{' '}
        <span className="truncate">{entries.find((entry) => entry.value === value)?.label ?? value}</span>
        <ChevronDown size={14} className="shrink-0" />
      </ToggleButton>
      {anchor && (
        <Menu
          anchor={anchor}
          label={label}
          onClose={() => setAnchor(null)}
          items={entries.map((entry) => ({
            label: entry.label,
            checked: entry.value === value,
            endElement: entry.count,
            onSelect: () => onChange(entry.value),
          }))}
        />
      )}
    </>
  )
}
