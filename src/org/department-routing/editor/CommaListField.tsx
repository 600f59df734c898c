import { TextField } from '~/foundation/kit/fields/TextField'
import { useTypedValue } from '~/foundation/kit/fields/typed-value'
import { splitAtCommas } from '~/foundation/text/comma-list'

interface CommaListFieldProps {
  label: string
  placeholder: string
  value: string[]
  onChange(list: string[]): void
}

/** Reports the list at every edit, but shows what was typed until it is left: else a typed comma would vanish at once. */
export function CommaListField({ label, placeholder, value, onChange }: CommaListFieldProps) {
  const input = useTypedValue({ value, onChange, parse: splitAtCommas, format: (list) => list.join(', ') })
  return <TextField label={label} placeholder={placeholder} {...input} />
}
