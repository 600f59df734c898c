/*
 * Draws one person of a roster as a list item, either with the state of the signature or with the
 * reason why none is awaited. Both rows share the same layout and avatar settings, so they line up
 * across the lists. They decide nothing about who belongs where: the caller picks the row.
 */
import { Check, Circle } from 'lucide-react'
import { formatDateTimeNumeric } from '~/foundation/format/time'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'

const rowLook = 'flex min-h-10 items-center gap-2.5 py-0.5'
const avatar = { sizeClass: 'size-7', textClass: 'text-micro', clickable: false }

/**
 * `signedAt` is read for signed people alone. If it is null there, the check mark stands without a
 * time.
 */
export function AckRosterRow({ tag, signed, signedAt }: { tag: string; signed: boolean; signedAt: string | null }) {
  // When the name is the tag itself, the second line is left out so that the tag doesn't appear
  // twice.
  const name = useDisplayName(tag)
  return (
    <li className={rowLook}>
      <ProfileAvatar tag={tag} {...avatar} />
      <span className="min-w-0 flex-1">
        <span className="block truncate text-ink">{name}</span>
        {name !== tag && <span className="block truncate text-muted text-small">@{tag}</span>}
      </span>
      {signed ? (
        <span className="flex shrink-0 items-center gap-1.5 text-muted text-small">
          <Check size={14} strokeWidth={2.5} className="text-emerald-600" />
          {signedAt && formatDateTimeNumeric(Date.parse(signedAt))}
        </span>
      ) : (
        <Circle size={14} className="shrink-0 text-amber-500" />
      )}
    </li>
  )
}

/** Somebody whose signature is not waited for. */
export function NotAskedRow({ tag, name, reason }: { tag: string; name: string | null; reason: string }) {
  // The name comes from the caller here and isn't looked up. When it is null, the tag takes its
  // place.
  return (
    <li className={rowLook}>
      <ProfileAvatar tag={tag} display={name} {...avatar} />
      <span className="min-w-0 flex-1 truncate text-soft">{name ?? tag}</span>
      <Tag {...tooltip(reason)} className="max-w-3/5">
        <span className="truncate">{reason}</span>
      </Tag>
    </li>
  )
}
