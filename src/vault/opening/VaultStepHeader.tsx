/*
 * Draws the heading of a step: a round badge, a title and a muted line. The badge sizes only an
 * svg that is its direct child, so icons are passed bare.
 */
import type { ReactNode } from 'react'

interface VaultStepHeaderProps {
  icon: ReactNode
  title: string
  subtitle: ReactNode
}

export function VaultStepHeader({ icon, title, subtitle }: VaultStepHeaderProps) {
  return (
    <header className="flex items-center gap-3">
      <span className="grid size-9 shrink-0 place-items-center rounded-full bg-indigo-50 text-indigo-600 *:[svg]:size-4.5">{icon}</span>
      <div className="min-w-0">
        <h2 className="text-ink text-title">{title}</h2>
        <p className="text-muted text-small">{subtitle}</p>
      </div>
    </header>
  )
}
