/*
 * Draws a round avatar: the picture if there is one that loads, otherwise initials, with an
 * optional dot for the connection. A picture that fails to load reports itself through state, and
 * the next render falls back to the initials.
 */
import { useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { avatarInitials } from '~/foundation/people/names'
import { resolveServerMediaUrl } from '~/foundation/server/media-url'
import type { ConnectionState } from '~/platform/bridge/records'

const sizes = {
  xs: 'size-6 text-[10px]',
  sm: 'size-8 text-[11px]',
  md: 'size-10 text-[13px]',
  lg: 'size-12 text-[14px]',
}

/**
 * The Record type makes a new connection state a compile error until it has a colour here.
 */
const statusColors: Record<ConnectionState, string> = {
  connected: 'bg-emerald-500',
  connecting: 'animate-pulse bg-amber-500',
  disconnected: 'bg-faint',
}

interface UserAvatarProps {
  name: string | null | undefined
  src: string | null | undefined
  /** Gives the initials when there is no name. */
  fallback?: string
  size?: keyof typeof sizes
  /** The connection, as a dot. */
  status?: ConnectionState
}

/** The signed-in user beside their name. Other people have a `ProfileAvatar`. */
export function UserAvatar({ name, src, fallback, size = 'md', status }: UserAvatarProps) {
  // Holds the address that failed, not a flag. If `src` goes from a broken a.png to b.png, the two
  // differ and the new picture is tried at once, while a.png stays replaced by initials until the
  // component is mounted again.
  const [brokenPicture, setBrokenPicture] = useState<string | null>(null)
  return (
    <span aria-hidden="true" className={classes('relative inline-block shrink-0 select-none', sizes[size])}>
      {src && src !== brokenPicture ? (
        <img
          src={resolveServerMediaUrl(src)}
          alt=""
          draggable={false}
          onError={() => setBrokenPicture(src)}
          className="size-full rounded-full object-cover"
        />
      ) : (
        <span className="grid size-full place-items-center rounded-full bg-accent font-semibold text-white">
          {avatarInitials(name, fallback)}
        </span>
      )}
      {status && <span className={classes('absolute right-0 bottom-0 size-[28%] rounded-full ring-2 ring-frame', statusColors[status])} />}
    </span>
  )
}
