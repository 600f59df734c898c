/*
 * Lets the user choose between landscape and portrait. The select gives back a plain string, so it
 * is tested for 'portrait' and anything else counts as landscape.
 */
import { SelectField } from '~/foundation/kit/fields/SelectField'
import type { SignageOrientation } from '../../records'

interface OrientationFieldProps {
  value: SignageOrientation
  onChange(orientation: SignageOrientation): void
}

export function OrientationField({ value, onChange }: OrientationFieldProps) {
  return (
    <SelectField label="방향" value={value} onChange={(event) => onChange(event.target.value === 'portrait' ? 'portrait' : 'landscape')}>
      <option value="landscape">가로</option>
      <option value="portrait">세로</option>
    </SelectField>
  )
}
