/*
 * Draws one toggle chip with a count for each value of a facet, or nothing without options. The
 * parent holds the active value, and a click only reports the next one.
 */
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import type { Facet } from './projects'

interface FacetChipsProps {
  label: string
  options: Facet
  active: string
  /** Gets the empty text when the active chip is picked again. */
  onPick(value: string): void
  /**
   * Only for show: with `년` the value 2024 reads `2024년`, but `onPick` gets 2024.
   */
  suffix?: string
}

export function FacetChips({ label, options, active, onPick, suffix = '' }: FacetChipsProps) {
  if (options.length === 0) return null
  return (
    <fieldset aria-label={label} className="flex min-w-0 gap-3">
      <span className="shrink-0 text-muted text-small leading-8">{label}</span>
      <div className="flex flex-wrap gap-1.5">
        {options.map(({ value, count }) => (
          <ToggleButton key={value} pressed={value === active} onClick={() => onPick(value === active ? '' : value)}>
            {value + suffix} <span className="font-normal text-muted">{count}</span>
          </ToggleButton>
        ))}
      </div>
    </fieldset>
  )
}
