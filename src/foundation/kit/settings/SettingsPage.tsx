import type { ReactNode } from 'react'

interface SettingsPageProps {
  title: string
  description?: ReactNode
  /** Its sections. */
  children: ReactNode
}

/** One page of the settings, as a tab shows it. */
export function SettingsPage({ title, description, children }: SettingsPageProps) {
  return (
    <div className="space-y-6 px-6 py-5 narrow:px-4">
      <header>
        <h3 className="text-heading text-ink">{title}</h3>
        {description && <p className="text-muted">{description}</p>}
      </header>
      {children}
    </div>
  )
}
