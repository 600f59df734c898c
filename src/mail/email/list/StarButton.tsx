/*
 * Draws a star in an icon button, filled when flagged; all other props go to the button.
 */
import { Star } from 'lucide-react'
import { IconButton, type IconButtonProps } from '~/foundation/kit/buttons/IconButton'

export function StarButton({ flagged, ...button }: IconButtonProps & { flagged: boolean }) {
  return (
    <IconButton {...button}>
      <Star className={flagged ? 'fill-amber-500 text-amber-500' : 'text-faint'} />
    </IconButton>
  )
}
