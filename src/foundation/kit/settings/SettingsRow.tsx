import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { classes } from '../classes'

interface SettingsRowProps {
  /** What it is about, usually a `SettingsLabel`, and then its control. */
  children: ReactNode
  /** On the narrow layout the control goes below the label. */
  stack?: boolean
}

export function SettingsRow({ children, stack = false }: SettingsRowProps) {
  return (
    <div
      className={classes(
        'flex min-h-11 items-center justify-between gap-5 py-2.5',
        stack && 'narrow:flex-col narrow:items-stretch narrow:gap-2',
      )}
    >
      {children}
    </div>
  )
}

interface SettingsLabelProps {
  label: ReactNode
  description?: ReactNode
  /** Says beside the label that a change has been taken in. */
  saving?: boolean
  /** The control's id. */
  htmlFor?: string
}

export function SettingsLabel({ label, description, saving = false, htmlFor }: SettingsLabelProps) {
  const texts = useKitTexts()
  const Label = htmlFor ? 'label' : 'span'
  return (
    <div className="min-w-0">
      <div className="flex flex-wrap items-center gap-x-2">
        <Label htmlFor={htmlFor} className="font-semibold text-ink">
          {label}
        </Label>
        <span role="status" className="flex items-center gap-1 text-caption text-emerald-700">
          {saving && (
            <>
              <Check size={12} strokeWidth={2.5} aria-hidden="true" />
              {texts.saved}
            </>
          )}
        </span>
      </div>
      {description && (
        <p id={htmlFor && `${htmlFor}-description`} className="text-small text-soft">
          {description}
        </p>
      )}
    </div>
  )
}
