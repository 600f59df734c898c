/*
 * Draws a settings section whose title serves both as the visible heading and as the aria-label,
 * which lets assistive technology and tests find the section as a region of that name.
 */
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

interface MailSettingsSectionProps {
  title: string
  icon: LucideIcon
  /** At the right of the title. */
  aside?: ReactNode
  children: ReactNode
}

export function MailSettingsSection({ title, icon: Icon, aside, children }: MailSettingsSectionProps) {
  return (
    <section aria-label={title} className="flex flex-col gap-2">
      <header className="flex items-center gap-2">
        <Icon size={16} className="text-faint" />
        <h3 className="flex-1 font-semibold text-ink">{title}</h3>
        {aside}
      </header>
      {children}
    </section>
  )
}
