/*
 * Draws a row of overlapping avatars, cut off at a given number, with a count of those left out.
 */
import { ProfileAvatar, type ProfileAvatarProps } from '~/foundation/people/ProfileAvatar'
import type { WorldClockEntry } from '../clock-list'

/**
 * tag and display are left out because each employee supplies them; the remaining props apply to
 * all avatars alike.
 */
interface EmployeeAvatarsProps extends Omit<ProfileAvatarProps, 'tag' | 'display'> {
  employees: WorldClockEntry[]
  /** The others are counted. */
  most: number
}

export function EmployeeAvatars({ employees, most, ...avatar }: EmployeeAvatarsProps) {
  // With most at 3, five employees give three avatars and +2. The spread comes last, so a
  // className passed in replaces the ring.
  return (
    <span className="flex shrink-0 items-center">
      <span className="flex -space-x-1">
        {employees.slice(0, most).map(({ id, userTag, label }) => (
          <ProfileAvatar key={id} tag={userTag} display={label} className="ring-1 ring-sheet" {...avatar} />
        ))}
      </span>
      {employees.length > most && <span className="ml-0.5 text-micro text-muted">+{employees.length - most}</span>}
    </span>
  )
}
