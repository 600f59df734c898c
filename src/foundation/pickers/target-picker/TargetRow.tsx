/*
 * Draws a target as a button row and gives other components the icon and label of its kind. The
 * icon is found through the same lookup that the dialog uses for its texts, so they agree. The row
 * holds no state: the parent says whether it is chosen, and a click hands back the whole target.
 */
import { Check } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import { keyedName } from '~/foundation/text/keyed-name'
import { type ChannelTarget, type TargetKind, targetKinds } from './targets'

export function kindOfTarget(kind: TargetKind) {
  // A kind that isn't found gets the first entry, so callers can read its icon or label without a
  // check.
  return targetKinds.find((candidate) => candidate.kind === kind) ?? targetKinds[0]
}

export function TargetIcon({ kind, size = 16 }: { kind: TargetKind; size?: number }) {
  // The capital letter matters: JSX takes a lower-case name for an HTML element.
  const Icon = kindOfTarget(kind).icon
  return <Icon size={size} className="text-faint" />
}

interface TargetRowProps {
  target: ChannelTarget
  /** The channel's, where the name alone is unclear. */
  identifier: string
  isChosen: boolean
  showYear: boolean
  onChoose(target: ChannelTarget): void
}

export function TargetRow({ target, identifier, isChosen, showYear, onChoose }: TargetRowProps) {
  const { kind, name, sub, year } = target
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      onClick={() => onChoose(target)}
      className={classes(
        'flex w-full items-center gap-2.5 rounded-6 px-2 py-1.5 text-left transition-colors narrow:min-h-11 narrow:text-[15px]',
        isChosen ? 'bg-accent-tint font-semibold text-accent-ink' : 'text-body hover:bg-hover active:bg-press',
      )}
    >
      <TargetIcon kind={kind} />
      <span className="min-w-0 flex-1">
        <span className="block truncate">{keyedName(name, identifier)}</span>
        {sub && <span className="block truncate font-normal text-muted text-small">{sub}</span>}
      </span>
      {showYear && year !== undefined && <Tag>{year}</Tag>}
      {isChosen && <Check size={16} strokeWidth={2.5} className="text-accent" />}
    </button>
  )
}
