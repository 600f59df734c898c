/*
 * Draws a checkbox input with the switch role inside its own label, so that a click on the text
 * flips it too. The caller holds `checked` and gets the new boolean, not the event.
 */
import type { CheckboxProps } from './Checkbox'
import { classes } from './classes'

/** For a setting that takes effect at once. */
export function Switch({ checked, onChange, label, className, ...input }: CheckboxProps) {
  return (
    <label className={classes('inline-flex cursor-pointer items-center gap-2 narrow:min-h-11', className)}>
      <input
        {...input}
        type="checkbox"
        role="switch"
        checked={checked}
        aria-checked={checked}
        className="switch"
        onChange={(event) => onChange(event.target.checked)}
      />
      {label}
    </label>
  )
}
