/*
 * Draws the small marks of a contact: its initials, its tags and its favourite star. ContactAvatar
 * derives initials and tint from the record and leaves the drawing to InitialsCircle, which takes
 * ready values and needs no record. None of them keeps state, so what they show follows from the
 * props.
 */
import { Star } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { Tag } from '~/foundation/kit/marks/Tag'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { contactAvatarTint, contactInitials, contactSourceLabels } from './display'

export function InitialsCircle({ initials, tint, large = false }: { initials: string; tint: string; large?: boolean }) {
  // Screen readers skip the initials, so a place that shows the circle needs the name as text too.
  return (
    <span
      aria-hidden="true"
      className={classes(
        'grid shrink-0 place-items-center rounded-full font-semibold',
        large ? 'size-12 text-heading' : 'size-8 text-small',
        tint,
      )}
    >
      {initials}
    </span>
  )
}

export function ContactAvatar({ contact, large }: { contact: ContactRecord; large?: boolean }) {
  return <InitialsCircle initials={contactInitials(contact)} tint={contactAvatarTint(contact)} large={large} />
}

/** Where the contact came from, and whether the whole company sees it. */
export function ContactBadges({ contact: { source, scope }, sharedLabel }: { contact: ContactRecord; sharedLabel: string }) {
  // A source without a label gives no tag. The two tests are independent, so a contact can show
  // both tags, one or none.
  return (
    <>
      {contactSourceLabels[source] && <Tag tone={source === 'auto' ? 'amber' : 'slate'}>{contactSourceLabels[source]}</Tag>}
      {scope === 'shared' && <Tag tone="indigo">{sharedLabel}</Tag>}
    </>
  )
}

export function FavoriteButton({ contact, onToggle }: { contact: ContactRecord; onToggle(contact: ContactRecord): void }) {
  // The record goes back with its present flag, not the wanted one. The star changes only once the
  // caller passes a record with the other value.
  return (
    <IconButton label="즐겨찾기" aria-pressed={contact.favorite} onClick={() => onToggle(contact)}>
      <Star className={classes('size-4!', contact.favorite ? 'fill-amber-500 text-amber-500' : 'text-faint')} />
    </IconButton>
  )
}
