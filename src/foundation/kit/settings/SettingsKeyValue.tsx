import { classes } from '../classes'
import { tooltip } from '../popups/tooltip-layer'

interface SettingsKeyValueProps {
  label: string
  value: string
  /** For long values that few people need. */
  compact?: boolean
}

/** A fact to look up; nothing to change. */
export function SettingsKeyValue({ label, value, compact = false }: SettingsKeyValueProps) {
  return (
    <div className="flex min-h-10 items-center justify-between gap-5 py-2">
      <span className="shrink-0 text-soft">{label}</span>
      <span
        {...tooltip(value)}
        className={classes('min-w-0 truncate font-mono', compact ? 'text-caption text-muted' : 'text-ink text-small')}
      >
        {value}
      </span>
    </div>
  )
}
