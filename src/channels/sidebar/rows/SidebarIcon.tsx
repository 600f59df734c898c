/*
 * Draws the icon of a zone or section from its stored value: a coloured tile for a palette key,
 * plain text for another value.
 */
import { classes } from '~/foundation/kit/classes'
import { sidebarIconOf } from './sidebar-icons'

interface SidebarIconProps {
  /** A key of the palette, or an emoji from older data. */
  value: string | null | undefined
  size?: 'sm' | 'md'
}

const sizes = { sm: 'size-4 *:[svg]:size-3', md: 'size-7 *:[svg]:size-4' }

export function SidebarIcon({ value, size = 'sm' }: SidebarIconProps) {
  // Null, undefined and an empty string draw nothing, so callers can pass a section's icon
  // unchecked.
  if (!value) return null
  const icon = sidebarIconOf(value)
  // What is no palette key is printed as it stands: 'rocket' gives a tile, '🚀' the emoji itself.
  if (!icon)
    return <span className={classes('shrink-0 text-center leading-none', size === 'sm' ? 'text-small' : 'text-title')}>{value}</span>
  const { Icon, fill, text } = icon
  return (
    <span className={classes('grid shrink-0 place-items-center rounded-4', sizes[size], fill, text)}>
      <Icon />
    </span>
  )
}
