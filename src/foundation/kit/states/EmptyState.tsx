import type { ReactNode } from 'react'

interface EmptyStateProps {
  icon: ReactNode
  title: string
  description?: string
  action?: ReactNode
}

/** A centred block for a list or page that has nothing to show. */
export function EmptyState({ icon, title, description, action }: EmptyStateProps) {
  return (
    <div className="flex h-full flex-col items-center justify-center gap-3 p-6 text-center">
      <div className="grid size-11 place-items-center rounded-full bg-indigo-50 text-indigo-600">{icon}</div>
      <div>
        <h3 className="font-semibold text-ink text-reading">{title}</h3>
        {description && <p className="mx-auto mt-1 max-w-70 text-muted">{description}</p>}
      </div>
      {action}
    </div>
  )
}
