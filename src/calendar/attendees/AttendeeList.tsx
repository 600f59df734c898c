/*
 * Shows attendees as chips and, given a change handler, lets them be removed or added through the
 * picker. The list keeps no copy of its own: a removal or addition builds a new array from the
 * current prop and hands it to onChange, and the chips follow once the parent passes it back. A
 * person is identified by attendeeKey throughout, as React key, for removal and against
 * duplicates.
 */
import { X } from 'lucide-react'
import { useState } from 'react'
import { rectOf } from '~/foundation/geometry/measure'
import { Button } from '~/foundation/kit/buttons/Button'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { useDisplayName } from '~/foundation/people/names'
import { useNamesakes } from '~/foundation/people/namesakes'
import { useAppStore } from '~/foundation/store/app-store'
import { keyedName } from '~/foundation/text/keyed-name'
import type { EventAttendee } from '~/platform/bridge/tool-records/calendar'
import { AttendeePickerDialog } from './AttendeePickerDialog'
import { attendeeKey, isExternalAttendee, withAttendees } from './attendee'

interface AttendeeListProps {
  attendees: readonly EventAttendee[]
  /** Without it the list can only be read. */
  onChange?(attendees: EventAttendee[]): void
}

export function AttendeeList({ attendees, onChange }: AttendeeListProps) {
  const [isPicking, setIsPicking] = useState(false)
  const tagOfNamesake = useNamesakes(attendees)
  // Compares keys instead of objects or positions, so entries with the same key would leave
  // together.
  const without = (key: string) => attendees.filter((attendee) => attendeeKey(attendee) !== key)
  return (
    <>
      {attendees.map((attendee) => (
        <AttendeeChip
          key={attendeeKey(attendee)}
          attendee={attendee}
          identifier={tagOfNamesake(attendee)}
          onRemove={onChange && (() => onChange(without(attendeeKey(attendee))))}
        />
      ))}
      {attendees.length === 0 && <span className="text-muted">없음</span>}
      {onChange && (
        <Button variant="plain" size="small" className="text-accent-ink!" onClick={() => setIsPicking(true)}>
          + 참석자 추가
        </Button>
      )}
      {onChange && isPicking && (
        <AttendeePickerDialog
          existing={attendees}
          onAdd={(...added) => onChange(withAttendees(attendees, added))}
          onClose={() => setIsPicking(false)}
        />
      )}
    </>
  )
}

interface AttendeeChipProps {
  attendee: EventAttendee
  /** A colleague's, where another attendee has that name, too. */
  identifier: string
  /**
   * Left out for a list that can only be read; the chip then has no button and gets padding on the
   * right in its place.
   */
  onRemove?(): void
}

function AttendeeChip({ attendee, identifier, onRemove }: AttendeeChipProps) {
  // Picks both the colours and the name part. An attendee with a blank tag counts as external even
  // if its kind says otherwise, so ColleagueName can rely on a tag.
  const isExternal = isExternalAttendee(attendee)
  return (
    <span
      className={classes(
        'inline-flex min-h-6 min-w-0 items-center rounded-6 pl-2 text-small narrow:min-h-8',
        isExternal ? 'bg-amber-50 text-amber-800' : 'bg-indigo-50 text-indigo-700',
        !onRemove && 'pr-2',
      )}
    >
      {isExternal ? <OutsiderName attendee={attendee} /> : <ColleagueName attendee={attendee} identifier={identifier} />}
      {onRemove && (
        <button
          type="button"
          aria-label="참석자 제거"
          onClick={onRemove}
          className="grid size-6 shrink-0 place-items-center rounded-6 hover:bg-hover narrow:size-8"
        >
          <X size={12} />
        </button>
      )}
    </span>
  )
}

function OutsiderName({ attendee: { display_name, email } }: { attendee: EventAttendee }) {
  const name = display_name || email || '외부 참석자'
  return (
    <span className="truncate" {...tooltip(email ? `${name} · ${email}` : `${name} (외부)`)}>
      {name}
    </span>
  )
}

function ColleagueName({ attendee, identifier }: Pick<AttendeeChipProps, 'attendee' | 'identifier'>) {
  // For a colleague the key is the trimmed user tag, never the "ext:" form.
  const tag = attendeeKey(attendee)
  const name = useDisplayName(tag, attendee.display_name || tag)
  const openUserCard = useAppStore((state) => state.openUserCard)
  return (
    <button
      type="button"
      {...tooltip(`${name} 정보`)}
      className="truncate hover:underline"
      onClick={(click) => {
        // Keeps the press from also reaching click handlers around the chip.
        click.stopPropagation()
        // Measures the button itself, even when the press landed on something inside it.
        openUserCard(tag, rectOf(click.currentTarget))
      }}
    >
      {keyedName(name, identifier)}
    </button>
  )
}
