import { type ChangeEvent, type ComponentProps, type FocusEvent, type KeyboardEvent, type MouseEvent, useState } from 'react'
import { flushSync } from 'react-dom'
import { isComposing } from '../layers/keys'
import type { FieldLabels } from './Field'
import { type UnreadKind, unreadAttributes } from './unread-fields'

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
  /** A text that says no value stays when the field is left, marked as this. Otherwise the value from before it is shown again. */
  unreadAs?: UnreadKind
}

interface Draft<Value> {
  text: string
  /** What the field held before the typing. */
  before: Value
  /** The text says no value, and the field was left with it. */
  isLeft?: boolean
}

/**
 * The attributes of an input that leaves the text alone while it is typed. A value is reported as soon as the text says one,
 * and the one from before the typing when it says none; Enter and leaving the field write it in its proper form.
 */
export function useTypedValue<Value>(options: TypedValue<Value>) {
  return useTypedText(options).input
}

/** As `useTypedValue`, for a field whose value can be picked too: `pick` takes the place of whatever was typed. */
export function useTypedText<Value>(options: TypedValue<Value>) {
  const { value, onChange, format, parse, step, unreadAs, onBlur, onKeyDown } = options
  const [typed, setDraft] = useState<Draft<Value> | null>(null)
  // A value that has come from elsewhere since then stands in its place.
  const draft = typed?.isLeft && typed.before !== value ? null : typed
  // A text that was left unread stays so when other limits would let it pass by now: the value is still the one from before it.
  const isUnread = draft !== null && (draft.isLeft || parse(draft.text, true) === undefined)
  const report = (next: Value) => {
    if (next !== value) onChange(next)
  }
  const finish = () => {
    if (!draft) return
    const next = parse(draft.text, true)
    report(next === undefined ? draft.before : next)
    setDraft(next === undefined && unreadAs ? { ...draft, isLeft: true } : null)
  }
  const input = {
    ...(isUnread && unreadAs && unreadAttributes(unreadAs, draft.isLeft ?? false)),
    value: draft?.text ?? format(value),
    autoComplete: 'off',
    onChange(event: ChangeEvent<HTMLInputElement>) {
      const text = event.target.value
      const before = draft ? draft.before : value
      setDraft({ text, before })
      const next = parse(text, false)
      report(next === undefined ? before : next)
    },
    onMouseDown(event: MouseEvent<HTMLInputElement>) {
      const field = event.currentTarget
      if (field === document.activeElement) return
      const shown = field.value
      // The press finishes the field before, which may fill this one: the next key then replaces that text.
      flushSync(() => field.focus({ preventScroll: true }))
      if (field.value !== shown) {
        event.preventDefault()
        field.select()
      } else {
        // The focus brings back what was selected here earlier, and the press would drag that text away.
        field.setSelectionRange(field.selectionEnd, field.selectionEnd)
      }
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
        const from = draft ? parse(draft.text, true) : undefined
        setDraft(null)
        report(step(from ?? value, event.key === 'ArrowUp' ? 1 : -1))
      }
      onKeyDown?.(event)
    },
  }
  function pick(picked: Value) {
    setDraft(null)
    onChange(picked)
  }
  return { input, pick }
}
