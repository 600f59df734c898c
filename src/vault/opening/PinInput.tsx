import type { ComponentProps } from 'react'
import { TextField } from '~/foundation/kit/fields/TextField'
import { isPin } from '../lock/pin'

interface PinInputProps extends Omit<ComponentProps<typeof TextField>, 'value' | 'onChange' | 'onSubmit'> {
  value: string
  onChange(pin: string): void
  /** Gets the four digits as soon as they are there. */
  onSubmit?(pin: string): void
}

export function PinInput({ value, onChange, onSubmit, autoFocus = true, ...field }: PinInputProps) {
  const type = (text: string) => {
    // A pasted text may hold more than the digits.
    const pin = text.replace(/\D/g, '').slice(0, 4)
    onChange(pin)
    if (isPin(pin) && onSubmit) setTimeout(onSubmit, 0, pin)
  }
  return (
    <TextField
      placeholder="••••"
      {...field}
      autoFocus={autoFocus}
      type="password"
      inputMode="numeric"
      autoComplete="off"
      value={value}
      onChange={(event) => type(event.target.value)}
    />
  )
}
