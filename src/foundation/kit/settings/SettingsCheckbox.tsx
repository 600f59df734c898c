/*
 * Renders a controlled checkbox inside a label, so the browser passes a press on the text or the
 * padding on to the input. The component keeps no state: the tick changes only once the caller
 * passes a new `checked`.
 */
import type { ReactNode } from 'react'

interface SettingsCheckboxProps {
  label: ReactNode
  hint?: ReactNode
  checked: boolean
  onChange(checked: boolean): void
}

/** A setting as a row; a press anywhere on it toggles. */
export function SettingsCheckbox({ label, hint, checked, onChange }: SettingsCheckboxProps) {
  return (
    <label className="flex cursor-pointer items-start gap-2.5 rounded-8 border border-line-strong px-3 py-2.5 transition-colors hover:bg-hover">
      <input type="checkbox" className="checkbox mt-0.5" checked={checked} onChange={(event) => onChange(event.target.checked)} />
      <span className="min-w-0">
        <span className="block font-medium text-ink">{label}</span>
        {hint && <span className="mt-0.5 block text-muted text-small">{hint}</span>}
      </span>
    </label>
  )
}
