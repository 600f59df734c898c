import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'

interface VersionFieldProps {
  label: string
  /** The entry that stands for no version. */
  none: string
  versions: readonly string[]
  value: string | null
  onChange(version: string | null): void
}

export function VersionField({ label, none, versions, value, onChange }: VersionFieldProps) {
  // Releases may fail to load; the version that is set stays to be seen.
  const offered = value === null || versions.includes(value) ? versions : [value, ...versions]
  return (
    <SelectField label={label} value={value ?? ''} onChange={(event) => onChange(event.target.value || null)}>
      <option value="">{none}</option>
      {optionsOf(offered.map((version) => [version, version]))}
    </SelectField>
  )
}
