import { clamp } from '~/foundation/geometry/clamp'
import { TextField } from './TextField'
import { type TypedFieldProps, useTypedValue } from './typed-value'

interface NumberFieldProps extends TypedFieldProps {
  /** Null while the field is empty. */
  value: number | null
  /** Gets a number within the limits, or null when the field is emptied. What is being typed stays, whatever is made of this. */
  onChange(value: number | null): void
  /** A number beyond a limit counts as that limit, and shows as it when the field is left. */
  min?: number
  max?: number
  /** What the arrow keys add or take away. */
  step?: number
  /** How many places behind the point are kept; whole numbers by default. */
  decimals?: number
  /** Stands behind the figure: "원", "명", "%". */
  unit?: string
  /** False for years, ports and other numbers that are written without commas. */
  grouped?: boolean
  /** For a field whose number applies while it is typed, without a save: a text that can't be read makes way for the last number. */
  actsAtOnce?: boolean
}

/**
 * Reads "1,200", "₩ 1200", "1200원", "15%" and full-width digits, but no part of "150만원". The field sets its commas itself, so
 * they stand anywhere once a digit is corrected: "1,200,0000".
 */
function readNumber(typed: string, unit = ''): number | undefined {
  const text = typed.trim()
  const figure = (unit && text.endsWith(unit) ? text.slice(0, -unit.length) : text)
    .normalize('NFKC')
    .replace('₩', '')
    .replace(/[원일%]$/, '')
    .trim()
  const isNumber = /^[-+]?([\d,]+|\d{1,3}([,\s]\d{3})+)?(\.\d*)?$/.test(figure) && /\d/.test(figure)
  const value = isNumber ? Number(figure.replace(/[,\s]/g, '')) : Number.NaN
  return Math.abs(value) <= Number.MAX_SAFE_INTEGER ? value : undefined
}

/**
 * A number or an amount. It can be emptied and typed freely; commas and limits come when it is left. A text that can't be
 * read whole stays, marked, and `requireReadFields` stops the save.
 */
export function NumberField(props: NumberFieldProps) {
  const {
    value,
    onChange,
    min = -Infinity,
    max = Infinity,
    step = 1,
    decimals = 0,
    unit,
    grouped = true,
    actsAtOnce = false,
    onBlur,
    onKeyDown,
    ...field
  } = props
  // Adding 0 makes a plain zero of a negative one.
  const allowed = (number: number) => clamp(Number(number.toFixed(decimals)), min, max) + 0
  const input = useTypedValue({
    value,
    onChange,
    onBlur,
    onKeyDown,
    unreadAs: actsAtOnce ? undefined : '숫자를',
    format: (number) => number?.toLocaleString('en-US', { useGrouping: grouped, maximumFractionDigits: 10 }) ?? '',
    parse: (text) => {
      if (text.trim() === '') return null
      const number = readNumber(text, unit)
      return number === undefined ? undefined : allowed(number)
    },
    step: (from, direction) => allowed((from ?? 0) + direction * step),
  })
  // A phone's number pad has no minus.
  const keyboard = min < 0 && props.min !== undefined ? 'text' : decimals > 0 ? 'decimal' : 'numeric'
  return <TextField inputMode={keyboard} {...field} {...input} endElement={unit && <span className="pr-1">{unit}</span>} />
}
