import { classes } from '~/foundation/kit/classes'

interface PingStatTileProps {
  label: string
  value: string | number
  isWarning?: boolean
}

export function PingStatTile({ label, value, isWarning = false }: PingStatTileProps) {
  return (
    <div className="rounded-8 border border-line p-3">
      <dt className="text-muted text-small">{label}</dt>
      <dd className={classes('text-figure', isWarning ? 'text-amber-700' : 'text-ink')}>{value}</dd>
    </div>
  )
}
