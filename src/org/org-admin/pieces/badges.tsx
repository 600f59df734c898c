/*
 * Turns the status, account type, position and kind codes of members and units into small labelled
 * marks. Labels and tones come from shared tables, and a code missing there still renders, with
 * its own text and a neutral tone where one applies.
 */
import { Building2, Crown, Users } from 'lucide-react'
import { classes } from '~/foundation/kit/classes'
import { StatusDot } from '~/foundation/kit/marks/StatusDot'
import { Tag } from '~/foundation/kit/marks/Tag'
import { accountTypeLabels, labelOf, memberStatusLabel, memberStatusStyles, teamKindLabels } from '../iam/labels'
import type { IamTeam } from '../iam/records'

export function MemberStatusBadge({ status }: { status: string }) {
  return (
    <span className={classes('inline-flex items-center gap-1.5', status === 'departed' ? 'text-muted' : 'text-body')}>
      <StatusDot tone={memberStatusStyles.get(status)?.tone ?? 'slate'} />
      {memberStatusLabel(status)}
    </span>
  )
}

/**
 * An employee is the ordinary case and gets no tag, so callers need not test for it.
 */
export function AccountTypeTag({ type }: { type: string }) {
  return type === 'employee' ? null : <span className="text-muted text-small">{labelOf(accountTypeLabels, type)}</span>
}

export function CrownMark() {
  return <Crown size={12} className="text-amber-600" />
}

/**
 * A plain member is muted and has no crown; a team_lead stands out but has none either. Any other
 * position gets the crown, including one not known here.
 */
export function PositionBadge({ position, label }: { position: string; label: string }) {
  if (position === 'member') return <span className="text-muted">{label}</span>
  return (
    <span className="inline-flex items-center gap-1 font-medium text-ink">
      {position !== 'team_lead' && <CrownMark />}
      {label}
    </span>
  )
}

const teamKindStyles = {
  division: { Icon: Building2, tone: 'violet', tile: 'bg-violet-50 text-violet-600' },
  team: { Icon: Users, tone: 'sky', tile: 'bg-sky-50 text-sky-600' },
} as const

/**
 * Everything but a division takes the team style, so an unknown kind still has an icon.
 */
const styleOfKind = (kind: string) => teamKindStyles[kind === 'division' ? 'division' : 'team']

export function UnitKindTag({ kind }: { kind: string }) {
  // Checks the label table first, as styleOfKind alone would paint 'squad' in the sky tone of a
  // team; this way it is slate.
  return <Tag tone={teamKindLabels.has(kind) ? styleOfKind(kind).tone : 'slate'}>{labelOf(teamKindLabels, kind)}</Tag>
}

/**
 * Exactly six digits, because two more are appended for opacity: '#0EA5e9' becomes '#0EA5e922',
 * about 13% opaque, whereas '#fff22' would be no valid colour.
 */
const hexColor = /^#[0-9a-f]{6}$/i

/**
 * A colour that fails the test sets no style, which leaves the tile classes of the kind in force.
 */
export function UnitIcon({ unit: { kind, color } }: { unit: Pick<IamTeam, 'kind' | 'color'> }) {
  const { Icon, tile } = styleOfKind(kind)
  return (
    <span
      className={classes('grid size-8 shrink-0 place-items-center rounded-6', tile)}
      style={hexColor.test(color) ? { color, backgroundColor: `${color}22` } : undefined}
    >
      <Icon size={16} />
    </span>
  )
}

/** A slug, a user tag or a permission key. */
export function KeyText({ className, children }: { className?: string; children: string }) {
  return <span className={classes('font-mono font-normal text-caption text-muted', className)}>{children}</span>
}
