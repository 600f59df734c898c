/*
 * Shows below a mail's heading where it was registered, in one of three forms: the reason for an
 * exempt mail, nothing at all, or a row of channel buttons that ends in a status tag. It holds no
 * state; what is drawn follows from the `registration` passed in, and a click on a channel goes
 * back to the caller as its slug.
 */
import { Check, Clock } from 'lucide-react'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { noChannelReasonLabel } from '~/foundation/pickers/target-picker/channel-registration'
import { TargetIcon } from '~/foundation/pickers/target-picker/TargetRow'
import type { ChannelRegistration } from '~/platform/bridge/tool-records/mail'

interface RegistrationBarProps {
  registration: ChannelRegistration
  /**
   * Without it the channels are still listed, but their buttons are marked `aria-disabled`, a
   * click does nothing and the tooltip gives the bare name. They stay focusable, which the
   * `disabled` attribute would prevent.
   */
  onOpenChannel?(slug: string): void
}

/**
 * Shared by both forms, so that the reason and the channel row look alike.
 */
const bar = 'flex shrink-0 flex-wrap items-center gap-1.5 border-line border-b bg-sunken px-5 py-1.5 text-muted text-small narrow:px-4'

/** The channels that a sent mail was registered in, or why in none. */
export function RegistrationBar({ registration, onOpenChannel }: RegistrationBarProps) {
  const { kind, targets, reason_code, reason_text } = registration
  // Must come before the check for targets: an exempt mail with an empty list would otherwise show
  // nothing instead of its reason.
  if (kind === 'exempt') {
    return (
      <p className={bar}>
        <span className="font-medium text-soft">채널 없음</span> · 사유: {noChannelReasonLabel(reason_code)}
        {reason_text && ` (${reason_text})`}
      </p>
    )
  }
  // Not exempt and without a channel: the whole bar goes, the status tag included.
  if (targets.length === 0) return null
  return (
    <div className={bar}>
      <span className="font-medium text-soft">등록된 채널</span>
      {targets.map(({ slug, name, kind }) => (
        <button
          key={slug}
          type="button"
          aria-disabled={!onOpenChannel}
          {...tooltip(onOpenChannel ? `${name} 열기` : name)}
          onClick={() => onOpenChannel?.(slug)}
          className="flex h-6 max-w-full items-center gap-1 rounded-6 border border-line bg-sheet px-1.5 text-body not-aria-disabled:hover:bg-hover aria-disabled:cursor-default"
        >
          <TargetIcon kind={kind} size={14} />
          <span className="truncate">{name}</span>
        </button>
      ))}
      <LinkStatus registration={registration} />
    </div>
  )
}

/**
 * The status belongs to the registration as a whole, so there is one tag after the last channel
 * and not one per channel.
 */
function LinkStatus({ registration: { link_status, link_error } }: { registration: ChannelRegistration }) {
  switch (link_status) {
    case 'posted':
      return (
        <Tag tone="emerald">
          <Check size={12} />
          등록됨
        </Tag>
      )
    case 'pending':
      return (
        <Tag tone="amber">
          <Clock size={12} />
          등록 중
        </Tag>
      )
    // The one state with a tooltip, which carries the error text.
    case 'failed':
      return (
        <Tag tone="rose" {...tooltip(link_error)}>
          등록 실패
        </Tag>
      )
    // Any other status leaves the channels without a tag.
    default:
      return null
  }
}
