import type { ReactNode } from 'react'

interface ChoiceCardProps {
  /** The same for all cards that exclude each other. */
  name: string
  icon?: ReactNode
  title: string
  description: string
  selected: boolean
  onSelect(): void
}

/** One of a few choices that need a word of explanation. Arrow keys move between them. */
export function ChoiceCard({ name, icon, title, description, selected, onSelect }: ChoiceCardProps) {
  return (
    <label className="relative flex min-w-0 flex-1 cursor-pointer gap-2.5 rounded-8 border border-line-strong px-3 py-2 text-soft outline-accent transition-colors hover:bg-sunken has-checked:border-accent has-checked:bg-accent-row has-checked:text-accent-ink has-focus-visible:outline-2 has-focus-visible:outline-offset-2">
      <input type="radio" name={name} checked={selected} onChange={onSelect} className="sr-only" />
      {icon && <span className="mt-0.5 *:[svg]:size-4">{icon}</span>}
      <span className="min-w-0">
        <span className="block font-semibold">{title}</span>
        <span className="block text-muted text-small">{description}</span>
      </span>
    </label>
  )
}
