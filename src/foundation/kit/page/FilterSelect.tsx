import { optionsOf } from '../fields/options'
import { SelectField } from '../fields/SelectField'
import { tooltip } from '../popups/tooltip-layer'

interface FilterSelectProps<Value extends string> {
  /** What it filters or sorts by: tooltip and accessible name. */
  label: string
  /** The first one holds nothing back ("모든 상태"); with any other the field is tinted. */
  options: readonly { value: Value; label: string }[]
  value: Value
  onChange(value: NoInfer<Value>): void
}

/** A drop-down of a `Toolbar`, as wide as what is chosen. */
export function FilterSelect<Value extends string>({ label, options, value, onChange }: FilterSelectProps<Value>) {
  return (
    <SelectField
      aria-label={label}
      {...tooltip(label)}
      value={value}
      filtering={value !== options[0]?.value}
      className="field-sizing-content max-w-56 font-medium text-small narrow:text-[16px]"
      onChange={(event) => {
        const chosen = options[event.target.selectedIndex]
        if (chosen) onChange(chosen.value)
      }}
    >
      {optionsOf(options.map((option) => [option.value, option.label]))}
    </SelectField>
  )
}
