/*
 * Gives IconButton one of three looks for the card toolbar; the classes are marked important so
 * that they win over normal ones on the same button.
 */
import type { ReactNode } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'

const looks = {
  plain: undefined,
  primary: 'bg-accent! text-white! hover:bg-accent-hover!',
  danger: 'text-rose-700!',
}

interface CardToolbarButtonProps {
  icon: ReactNode
  label: string
  look?: keyof typeof looks
  disabled?: boolean
  onClick(): void
}

export function CardToolbarButton({ icon, look = 'plain', ...button }: CardToolbarButtonProps) {
  return (
    <IconButton {...button} className={looks[look]}>
      {icon}
    </IconButton>
  )
}
