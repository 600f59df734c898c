/*
 * Picks the input for one template field by its type. A date or number that its own control
 * couldn't show unchanged appears in a plain text box, so that drafted wording stays visible and
 * can be corrected.
 */
import { useState } from 'react'
import { DateField } from '~/foundation/kit/date-fields/DateField'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import type { TemplateField } from '~/platform/bridge/tool-records/approvals'
import { fitsField } from './draft-form'

interface TemplateFieldInputProps {
  field: TemplateField
  value: string
  onChange(value: string): void
}

export function TemplateFieldInput({ field, value, onChange }: TemplateFieldInputProps) {
  // A text box that stands in for a date or number stays while it is corrected, or the focus would be lost.
  const [isTextFocused, setIsTextFocused] = useState(false)
  const shared = { label: field.required ? `${field.label} *` : field.label, ...(field.placeholder && { placeholder: field.placeholder }) }
  // An empty value fits, so an untouched date field starts with its picker. "다음주 월요일" doesn't, and
  // "1.50" doesn't either, because it would come back as "1.5". Once corrected, the value gets its
  // own control when the box loses focus.
  const fits = !isTextFocused && fitsField(field.type, value)

  if (field.type === 'textarea') return <TextArea {...shared} rows={3} value={value} onChange={(event) => onChange(event.target.value)} />
  if (field.type === 'date' && fits) return <DateField {...shared} value={value} onChange={onChange} />
  if (field.type === 'number' && fits) {
    return (
      <NumberField {...shared} decimals={6} value={value ? Number(value) : null} onChange={(number) => onChange(String(number ?? ''))} />
    )
  }
  return (
    <TextField
      {...shared}
      value={value}
      onChange={(event) => onChange(event.target.value)}
      onFocus={() => setIsTextFocused(true)}
      onBlur={() => setIsTextFocused(false)}
    />
  )
}
