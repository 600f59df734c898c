/*
 * Draws the parts that the status dialog is built from: summary tiles, titled sections, grids of
 * cells and usage bars. The components are stateless and take values that are ready to show. A
 * StatusLevel is turned into a tone, and on a tile also into a mark, through two tables shared by
 * the components.
 */
import { CircleCheck, CircleDashed, CircleX, type LucideIcon, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { type TagTone, tagTones } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { ProgressBar } from '~/foundation/kit/states/ProgressBar'
import type { StatusLevel } from '~/platform/bridge/tool-records/system-status'
import { statusLevelLabel } from '../levels'
import type { Cell } from './cells'
import { formatStatusPercent } from './formats'

/**
 * Both records are keyed by StatusLevel, so a level added to that type does not compile until it
 * has a tone and a mark here.
 */
const tones: Record<StatusLevel, TagTone> = { ok: 'emerald', warn: 'amber', error: 'rose', unknown: 'slate' }
const marks: Record<StatusLevel, LucideIcon> = { ok: CircleCheck, warn: TriangleAlert, error: CircleX, unknown: CircleDashed }

/**
 * The tile is exposed as a single image whose label joins area and level in words, such as '디스크
 * 주의' for warn, because the colour and the mark carry the level by sight alone.
 */
export function OpsSummaryTile({ Icon, label, level }: { Icon: LucideIcon; label: string; level: StatusLevel }) {
  const Mark = marks[level]
  return (
    <div
      role="img"
      aria-label={`${label} ${statusLevelLabel(level)}`}
      className={classes('flex h-10 items-center gap-2 rounded-8 border px-2.5 narrow:gap-1 narrow:px-1.5', tagTones[tones[level]])}
    >
      <Icon size={16} className="narrow:size-3.5" />
      <span className="flex-1 whitespace-nowrap font-semibold text-small">{label}</span>
      <Mark size={14} className="narrow:size-3" />
    </div>
  )
}

export function OpsStatusSection({ title, Icon, children }: { title: string; Icon: LucideIcon; children: ReactNode }) {
  return (
    <section aria-label={title} className="space-y-3 rounded-8 border border-line p-3">
      <h3 className="flex items-center gap-2 font-semibold text-ink">
        <Icon size={16} className="text-faint" />
        {title}
      </h3>
      {children}
    </section>
  )
}

/**
 * A cell without a level is handled as 'unknown': its dot is pale and has no label, so a plain
 * fact such as a path carries no state text.
 */
function OpsStatusCell({ label, value, level = 'unknown' }: Cell) {
  const isKnown = level !== 'unknown'
  return (
    <div className="min-w-0" {...tooltip(value)}>
      <dt className="flex items-center gap-1.5 text-caption text-muted">
        {label}
        <StatusDot tone={tones[level]} label={isKnown ? statusLevelLabel(level) : undefined} emphasis={isKnown ? undefined : 'pale'} />
      </dt>
      <dd className="truncate font-medium text-ink text-small">{value}</dd>
    </div>
  )
}

/** Nothing shows a cut value on a touch screen, so the narrow layout has wider cells. */
const grids = { 2: 'grid-cols-2', 3: 'grid-cols-3', 4: 'grid-cols-4 narrow:grid-cols-2' }

/**
 * The label is the React key, so labels must be unique within one array of cells.
 */
export function OpsStatusCells({ cells, columns }: { cells: Cell[]; columns: keyof typeof grids }) {
  return (
    <dl className={classes('grid gap-3', grids[columns])}>
      {cells.map((cell) => (
        <OpsStatusCell key={cell.label} {...cell} />
      ))}
    </dl>
  )
}

interface OpsUsageBarProps {
  label: string
  percent: number | undefined
  subText: string
  level: StatusLevel
}

/**
 * A missing percent reads '-' but leaves the bar at 0, where a measured 0 reads '0.0%'. The text
 * is what tells the two apart.
 */
export function OpsUsageBar({ label, percent, subText, level }: OpsUsageBarProps) {
  return (
    <div className="min-w-0 space-y-1">
      <p className="flex items-baseline justify-between text-caption text-muted">
        {label}
        <span className="font-semibold text-ink text-small">{formatStatusPercent(percent, 1)}</span>
      </p>
      <ProgressBar label={label} value={percent ?? 0} tone={tones[level]} />
      <p className="truncate text-caption text-muted">{subText}</p>
    </div>
  )
}
