/*
 * Shows one labelled value as a term and its description, for use inside a `dl`.
 */
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

interface AboutInfoRowProps {
  label: string
  /** "—" stands for a missing one. */
  value: string | undefined
  monospaced?: boolean
}

/**
 * A long value is cut off on screen, so the tooltip gets it whole. An empty string is shown as "—"
 * too, not only `undefined`.
 */
export function AboutInfoRow({ label, value, monospaced = false }: AboutInfoRowProps) {
  return (
    <div className="min-w-0">
      <dt className="text-caption text-muted uppercase">{label}</dt>
      <dd className={classes('truncate text-ink', monospaced && 'font-mono')} {...tooltip(value)}>
        {value || '—'}
      </dd>
    </div>
  )
}
