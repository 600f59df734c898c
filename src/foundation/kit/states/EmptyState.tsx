import type { ReactNode } from 'react'
import { classes } from '../classes'

const tones = { indigo: 'bg-indigo-50 text-indigo-600', amber: 'bg-amber-50 text-amber-600' }

interface EmptyStateProps {
  icon: ReactNode
  title: string
  description?: ReactNode
  /** Amber where the emptiness is a wait for something. */
  tone?: keyof typeof tones
  action?: ReactNode
}

/** A centred block for a list or page that has nothing to show. */
export function EmptyState({ icon, title, description, tone = 'indigo', action }: EmptyStateProps) {
  return (
    <div className="flex h-full flex-col items-center justify-center gap-3 p-6 text-center">
      <div className={classes('grid size-11 place-items-center rounded-full *:[svg]:size-5', tones[tone])}>{icon}</div>
      <div>
        <h3 className="font-semibold text-ink text-reading">{title}</h3>
        {description && <p className="mx-auto mt-1 max-w-70 text-balance text-muted">{description}</p>}
      </div>
      {action}
    </div>
  )
}
