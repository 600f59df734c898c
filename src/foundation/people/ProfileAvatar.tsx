/*
 * Draws a person's round picture, or their initials when there is no picture or it failed to load,
 * with a dot while they are online. Profile, name and presence are looked up by tag. The same face
 * goes into a button that opens the person's card, or into a plain span when clicks are off or no
 * tag is known.
 */
import { type MouseEvent, useState } from 'react'
import { rectOf } from '~/foundation/geometry/measure'
import { classes } from '~/foundation/kit/classes'
import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import { useAppStore } from '~/foundation/store/app-store'
import { avatarInitials, useDisplayName } from './names'
import { usePresence } from './presence'
import { usePeopleFields, useProfile } from './profiles'

export interface ProfileAvatarProps {
  tag: string | null | undefined
  /** The name that came with the data, for people without a profile. */
  display?: string | null
  sizeClass?: string
  textClass?: string
  /** A click opens the person's card. */
  clickable?: boolean
  showPresence?: boolean
  className?: string
}

export function ProfileAvatar({
  tag,
  display,
  sizeClass = 'size-9',
  textClass = 'text-caption',
  clickable = true,
  showPresence = true,
  className,
}: ProfileAvatarProps) {
  const profile = useProfile(tag)
  const name = useDisplayName(tag, display)
  // Hooks must run on every render, so an unwanted presence is asked for with null instead of
  // skipping the call.
  const online = usePresence(showPresence ? tag : null)?.online
  // Without the check of the tag, a missing tag would equal the missing tag of settings not there
  // yet, and a stranger would get the user's own colours.
  const isMe = usePeopleFields((state) => Boolean(tag) && state.settings?.user_tag === tag)
  // Holds the path that failed, not a flag, so a new picture is tried without a reset.
  const [brokenPicture, setBrokenPicture] = useState<string | null>(null)

  const path = profile?.avatar_url
  const departed = profile?.departed
  const face = (
    <>
      {path && path !== brokenPicture ? (
        <img
          src={resolveServerMediaUrl(path)}
          alt=""
          draggable={false}
          onError={() => setBrokenPicture(path)}
          className="size-full rounded-full object-cover"
        />
      ) : (
        avatarInitials(name)
      )}
      {online && !departed && (
        <span
          aria-hidden
          title="접속 중"
          className="pointer-events-none absolute right-px bottom-px aspect-square w-[clamp(7px,22%,11px)] rounded-full bg-emerald-500 ring-2 ring-sheet"
        />
      )}
    </>
  )
  // The dot is placed absolutely, so its parent has to be positioned while somebody is online.
  const look = classes(
    'inline-flex shrink-0 select-none items-center justify-center rounded-full font-semibold',
    online && 'relative',
    isMe ? 'bg-accent text-white' : 'bg-avatar text-avatar-ink',
    departed && 'grayscale *:[img]:opacity-60',
    sizeClass,
    textClass,
    className,
  )
  if (!clickable || !tag) return <span className={look}>{face}</span>

  const openCard = (event: MouseEvent<HTMLButtonElement>) => {
    // Keeps a clickable row around the avatar from handling the same click.
    event.stopPropagation()
    useAppStore.getState().openUserCard(tag, rectOf(event.currentTarget))
  }
  return (
    <button type="button" className={look} aria-label={`${name} 정보`} title={departed ? `${name} (퇴사)` : name} onClick={openCard}>
      {face}
    </button>
  )
}
