/*
 * Draws the small round picture beside a recipient, choosing by `user_tag` between a profile
 * picture and a letter. Both are hidden from screen readers, so the name or address has to be
 * written next to them.
 */
import { ProfileAvatar } from '~/foundation/people/ProfileAvatar'

interface InitialAvatarProps {
  name: string | null
  email: string
  size?: number
}

function InitialAvatar({ name, email, size = 22 }: InitialAvatarProps) {
  // Destructuring takes the first whole character, so a surrogate pair is not cut in half. " kim "
  // gives "K", a blank name falls back to the address, and "?" is left when both are empty.
  const [initial = '?'] = name?.trim() || email.trim()
  return (
    <span
      aria-hidden="true"
      className="grid shrink-0 place-items-center rounded-full bg-avatar font-semibold text-avatar-ink leading-none"
      style={{ width: size, height: size, fontSize: size * 0.42 }}
    >
      {initial.toUpperCase()}
    </span>
  )
}

interface RecipientAvatarProps {
  person: { name: string | null; email: string; user_tag?: string | null }
  /**
   * In pixels, matching the classes below at a root size of 16: `size-4.5` is 18 and `size-5.5` is
   * 22.
   */
  size: 18 | 22
}

/** A colleague's own picture; for anybody else their first letter. */
export function RecipientAvatar({ person: { name, email, user_tag }, size }: RecipientAvatarProps) {
  if (!user_tag) return <InitialAvatar name={name} email={email} size={size} />
  return (
    <span aria-hidden="true" className="flex shrink-0">
      <ProfileAvatar
        tag={user_tag}
        display={name}
        sizeClass={size === 18 ? 'size-4.5' : 'size-5.5'}
        textClass="text-[8px]"
        clickable={false}
        showPresence={false}
      />
    </span>
  )
}
