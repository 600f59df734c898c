import { classes } from '~/foundation/kit/classes'

interface LetterAvatarProps {
  name: string
  className?: string
}

/** The first letter of a name, for people whom a call knows by that alone. */
export function LetterAvatar({ name, className = 'size-8 text-small' }: LetterAvatarProps) {
  return (
    <span
      aria-hidden="true"
      className={classes('grid shrink-0 place-items-center rounded-full bg-avatar font-semibold text-avatar-ink', className)}
    >
      {(Array.from(name.trim())[0] ?? '?').toUpperCase()}
    </span>
  )
}
