/*
 * Renders a full-width button that runs `action` when pressed. Without one the button is disabled
 * and fades, and the chevron is left out.
 */
import { ChevronRight } from 'lucide-react'

/** Leads somewhere else; without an action it leads nowhere yet. */
export function SettingsLinkRow({ label, action }: { label: string; action?(): void }) {
  return (
    <button
      type="button"
      disabled={!action}
      onClick={action}
      className="flex min-h-10 w-full items-center justify-between gap-5 py-2 text-left font-medium text-ink transition-colors enabled:hover:text-accent-ink disabled:opacity-50"
    >
      {label}
      {action && <ChevronRight size={16} className="text-faint" />}
    </button>
  )
}
