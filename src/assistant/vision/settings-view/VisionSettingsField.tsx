import type { ReactNode } from 'react'
import { TextField } from '~/foundation/kit/fields/TextField'

interface VisionSettingsFieldProps {
  label: string
  hint: string
  /** Why the stored text has no effect. */
  error?: string
  value: string | number
  /** Keeps its value, but takes no input. */
  disabled?: boolean
  onChange(text: string): void
}

/** A setting typed in one line, such as a name or address. Every change is stored at once, without blanks around it. */
export function VisionSettingsField({ onChange, ...field }: VisionSettingsFieldProps) {
  return (
    <TextField
      {...field}
      spellCheck={false}
      autoComplete="off"
      className="[&_input]:font-mono"
      onChange={(event) => onChange(event.target.value.trim())}
    />
  )
}

/** A setting with a control of its own kind. */
export function VisionSettingsRow({ label, children }: { label: ReactNode; children: ReactNode }) {
  return (
    <fieldset className="min-w-0">
      <legend className="mb-1 flex items-center gap-1.5 font-medium text-small text-soft">{label}</legend>
      {children}
    </fieldset>
  )
}
