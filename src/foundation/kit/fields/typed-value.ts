import { type ChangeEvent, type ComponentProps, type FocusEvent, type KeyboardEvent, useState } from 'react'
import { isComposing } from '../layers/keys'
import type { FieldLabels } from './Field'

/** What a field whose value is typed as text takes besides its value. */
export interface TypedFieldProps
  extends FieldLabels,
    Omit<ComponentProps<'input'>, 'value' | 'defaultValue' | 'onChange' | 'type' | 'min' | 'max' | 'step'> {}

interface TypedValue<Value> extends Pick<ComponentProps<'input'>, 'onBlur' | 'onKeyDown'> {
  value: Value
  onChange(value: Value): void
  format(value: Value): string
  /** Undefined for a text that says no value. While `finished` is false, more may be typed. */
  parse(text: string, finished: boolean): Value | undefined
  /** The value one step up or down, for the arrow keys. */
  step?(from: Value, direction: 1 | -1): Value
}

/**
 * The attributes of an input that leaves the text alone while it is typed. A value is reported as soon as the text says one;
 * Enter and leaving the field write it in its proper form, or bring the last value back when the text says none.
 */
export function useTypedValue<Value>({ value, onChange, format, parse, step, onBlur, onKeyDown }: TypedValue<Value>) {
  const [draft, setDraft] = useState<string | null>(null)
  const report = (next: Value | undefined) => {
    if (next !== undefined && next !== value) onChange(next)
  }
  const finish = () => {
    if (draft !== null) report(parse(draft, true))
    setDraft(null)
  }
  return {
    value: draft ?? format(value),
    autoComplete: 'off',
    onChange(event: ChangeEvent<HTMLInputElement>) {
      setDraft(event.target.value)
      report(parse(event.target.value, false))
    },
    onBlur(event: FocusEvent<HTMLInputElement>) {
      finish()
      onBlur?.(event)
    },
    onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
      if (isComposing(event.nativeEvent)) return
      if (event.key === 'Enter') finish()
      if (step && !event.currentTarget.readOnly && (event.key === 'ArrowUp' || event.key === 'ArrowDown')) {
        event.preventDefault()
        const typed = draft === null ? undefined : parse(draft, true)
        setDraft(null)
        report(step(typed ?? value, event.key === 'ArrowUp' ? 1 : -1))
      }
      onKeyDown?.(event)
    },
  }
}
