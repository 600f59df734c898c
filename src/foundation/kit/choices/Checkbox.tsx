import type { ComponentProps, ReactNode } from 'react'
import { classes } from '../classes'

interface CheckboxProps extends Omit<ComponentProps<'input'>, 'onChange' | 'type'> {
  checked: boolean
  /** Shows a dash: some of what it stands for is ticked. */
  indeterminate?: boolean
  onChange(checked: boolean): void
  /** Beside the box. Without it the box needs `aria-label`. */
  label?: ReactNode
}

export function Checkbox({ onChange, indeterminate = false, label, className, ...input }: CheckboxProps) {
  const showDash = (box: HTMLInputElement | null) => {
    if (box) box.indeterminate = indeterminate
  }
  return (
    <label className={classes('inline-flex cursor-pointer items-center gap-2 narrow:min-h-11', className)}>
      <input ref={showDash} {...input} type="checkbox" className="checkbox" onChange={(event) => onChange(event.target.checked)} />
      {label}
    </label>
  )
}
