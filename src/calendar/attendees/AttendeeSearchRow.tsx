/*
 * Draws one person as a button that adds them as an internal attendee. The directory tab passes an
 * option, which makes the row part of a listbox steered from the search field; the team tab passes
 * none, and the row stays an ordinary button in the tab order.
 */
import { Check } from 'lucide-react'
import type { MouseEvent } from 'react'
import { classes } from '~/foundation/kit/classes'
import { useDisplayName } from '~/foundation/people/names'
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'
import { type AttendeeTabProps, type Colleague, colleagueAttendee } from './attendee'

interface AttendeeSearchRowProps extends Pick<AttendeeTabProps, 'onAdd'> {
  person: Colleague
  /** Below the name. */
  detail?: string
  /**
   * Disables the button and shows the check mark. The team tab also sets it for the signed-in
   * user.
   */
  isAdded: boolean
  /** In a list that is walked from its search field. */
  option?: { id: string; isMarked: boolean }
}

/**
 * The person is reduced to tag, name and kind before onAdd, so other fields, such as a team
 * member's role, do not reach the event.
 */
export function AttendeeSearchRow({ person, detail, isAdded, option, onAdd }: AttendeeSearchRowProps) {
  const { user_tag, display_name } = person
  const name = useDisplayName(user_tag, display_name || user_tag)
  return (
    <button
      type="button"
      disabled={isAdded}
      onClick={() => onAdd(colleagueAttendee(person))}
      {...(option && {
        id: option.id,
        role: 'option',
        tabIndex: -1,
        'aria-selected': option.isMarked,
        // The focus stays in the field.
        onMouseDown: (press: MouseEvent) => press.preventDefault(),
      })}
      className={classes(
        'flex w-full items-center gap-2.5 rounded-6 px-2 py-1.5 text-left -outline-offset-2 transition-colors disabled:opacity-60',
        option?.isMarked ? 'bg-accent-tint' : 'enabled:hover:bg-hover',
      )}
    >
      <ProfileAvatar tag={user_tag} display={display_name} sizeClass="size-8" clickable={false} />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium text-ink narrow:text-[15px]">{name}</span>
        {detail && <span className="block truncate text-muted text-small leading-4">{detail}</span>}
      </span>
      {isAdded && <Check size={16} strokeWidth={2.5} className="text-accent" />}
    </button>
  )
}
