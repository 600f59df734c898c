import type { ComponentProps, ReactNode } from 'react'
import { classes } from '../classes'
import { SettingsSwitch } from '../settings/SettingsSwitch'

interface SwitchProps extends Omit<ComponentProps<typeof SettingsSwitch>, 'value'> {
  checked: boolean
  /** Beside the switch. Without it the switch needs `aria-label`. */
  label?: ReactNode
}

/** Turns something on or off at once. What is only sent with its form takes a `Checkbox`. */
export function Switch({ checked, label, className, ...input }: SwitchProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch is its input
    <label className={classes('inline-flex cursor-pointer items-center gap-2 has-disabled:cursor-not-allowed narrow:min-h-11', className)}>
      <SettingsSwitch {...input} value={checked} />
      {label}
    </label>
  )
}
