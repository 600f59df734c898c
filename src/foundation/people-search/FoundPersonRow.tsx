import type { ReactNode } from 'react'
import { beganElsewhere } from '~/foundation/kit/buttons/double-click'
import { classes } from '~/foundation/kit/classes'
import type { FoundUser } from '~/platform/bridge/core'
import { highlightMatch } from './highlight'
import { formatUserLabel } from './person-match'

interface FoundPersonRowProps {
  person: FoundUser
  /** What was searched for; it is marked in the name. */
  query: string
  /** In place of the initials. */
  avatar?: ReactNode
  disabled?: boolean
  /** In a list that is walked from its search field: the row's id, and whether Enter picks it. */
  option?: { id: string; isMarked: boolean }
  /** What a press does, as an icon. */
  endElement?: ReactNode
  onPick(): void
}

/** One person of a search, to be chosen. */
export function FoundPersonRow({ person, query, avatar, disabled, option, endElement, onPick }: FoundPersonRowProps) {
  const name = person.display_name?.trim() || person.user_tag
  return (
    <button
      type="button"
      {...(option && { id: option.id, role: 'option', 'aria-selected': option.isMarked, tabIndex: -1 })}
      disabled={disabled}
      onClick={(event) => beganElsewhere(event) || onPick()}
      className={classes(
        'flex h-12 w-full items-center gap-2.5 rounded-6 px-2 text-left transition-colors enabled:hover:bg-hover disabled:opacity-50 focus-visible:-outline-offset-2 narrow:h-14',
        option?.isMarked && 'bg-hover',
      )}
    >
      {avatar ?? (
        <span
          aria-hidden="true"
          className="grid size-8 shrink-0 place-items-center rounded-full bg-avatar font-semibold text-avatar-ink text-caption"
        >
          {Array.from(name).slice(0, 2).join('').toUpperCase()}
        </span>
      )}
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium text-ink narrow:text-[15px]">{highlightMatch({ text: name, query })}</span>
        <span className="block truncate text-muted text-small leading-4">{formatUserLabel(person)}</span>
      </span>
      {endElement}
    </button>
  )
}
