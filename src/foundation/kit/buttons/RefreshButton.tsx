import { RotateCw } from 'lucide-react'
import { IconButton, type IconButtonProps } from './IconButton'

interface RefreshButtonProps extends Partial<IconButtonProps> {
  /** The icon turns meanwhile, and the button can't be pressed. */
  loading: boolean
  onClick(): void
}

export function RefreshButton({ loading, label = '새로고침', disabled, onClick, ...button }: RefreshButtonProps) {
  return (
    <IconButton {...button} label={label} disabled={disabled || loading} aria-busy={loading || undefined} onClick={() => onClick()}>
      <RotateCw className={loading ? 'animate-turn' : undefined} />
    </IconButton>
  )
}
