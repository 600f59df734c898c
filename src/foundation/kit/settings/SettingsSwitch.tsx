import type { ComponentProps } from 'react'
import { classes } from '../classes'

interface SettingsSwitchProps extends Omit<ComponentProps<'input'>, 'onChange' | 'value' | 'checked' | 'type' | 'role'> {
  value: boolean
  onChange(value: boolean): void
  /** Being on is out of the ordinary; it then shows in red. */
  danger?: boolean
}

/** On or off, without a text of its own: it needs a label or `aria-label`. */
export function SettingsSwitch({ value, onChange, danger = false, className, ...input }: SettingsSwitchProps) {
  return (
    <input
      {...input}
      type="checkbox"
      role="switch"
      checked={value}
      aria-checked={value}
      onChange={() => onChange(!value)}
      className={classes('switch', danger && 'checked:bg-rose-600', className)}
    />
  )
}
