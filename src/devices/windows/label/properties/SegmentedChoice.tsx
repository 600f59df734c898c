/*
 * A labelled row of options of which one is chosen, for string and number values alike. The tabs
 * below it work with string keys, so values are turned into strings on the way in and looked up
 * again on the way out.
 */
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'

interface SegmentedChoiceProps<Value extends string | number> {
  label: string
  options: readonly { value: Value; label: string }[]
  value: Value
  onChange(value: Value): void
}

export function SegmentedChoice<Value extends string | number>({ label, options, value, onChange }: SegmentedChoiceProps<Value>) {
  return (
    <FieldGroup label={label}>
      <SegmentedTabs
        label={label}
        className="w-full *:flex-1 *:justify-center *:px-1"
        items={options.map((option) => ({ key: String(option.value), label: option.label }))}
        selected={String(value)}
        onSelect={(key) => {
          // The lookup gives back the original type: 90 goes in as '90' and comes out as the
          // number 90. Two options must therefore not read the same as strings.
          const chosen = options.find((option) => String(option.value) === key)
          if (chosen) onChange(chosen.value)
        }}
      />
    </FieldGroup>
  )
}
