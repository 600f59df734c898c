/*
 * Joins a label and a switch into one row and holds no on/off state: the switch hands the opposite
 * of `value` to `onChange`, and the caller passes the new value back.
 */
import { type ReactNode, useId } from 'react'
import { SettingsLabel, SettingsRow } from './SettingsRow'
import { SettingsSwitch } from './SettingsSwitch'

interface SettingsToggleRowProps {
  label: string
  description?: ReactNode
  value: boolean
  onChange(value: boolean): void
  saving?: boolean
  danger?: boolean
  disabled?: boolean
}

/** A setting that is either on or off. */
export function SettingsToggleRow({ label, description, value, onChange, saving, danger, disabled }: SettingsToggleRowProps) {
  // Ties the label to the switch. `SettingsLabel` builds the description's id from it, so the
  // suffix used below must match the one there.
  const id = useId()
  return (
    <SettingsRow>
      <SettingsLabel label={label} description={description} saving={saving} htmlFor={id} />
      <SettingsSwitch
        id={id}
        value={value}
        onChange={onChange}
        danger={danger}
        disabled={disabled}
        aria-describedby={description ? `${id}-description` : undefined}
      />
    </SettingsRow>
  )
}
