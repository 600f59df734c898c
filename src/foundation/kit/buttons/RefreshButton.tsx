/*
 * Builds on `IconButton` with a turning arrow as its icon and falls back to the kit's own text
 * when no label is given. The caller holds the loading state.
 */
import { RotateCw } from 'lucide-react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { IconButton, type IconButtonProps } from './IconButton'

interface RefreshButtonProps extends Partial<IconButtonProps> {
  /** The icon turns meanwhile, and the button can't be pressed. */
  loading: boolean
  /**
   * Gets no click event, so a function with optional parameters can be passed as it is.
   */
  onClick(): void
}

export function RefreshButton({ loading, label, disabled, onClick, ...button }: RefreshButtonProps) {
  const texts = useKitTexts()
  return (
    <IconButton
      {...button}
      label={label ?? texts.refresh}
      disabled={disabled || loading}
      aria-busy={loading || undefined}
      onClick={() => onClick()}
    >
      <RotateCw className={loading ? 'animate-turn' : undefined} />
    </IconButton>
  )
}
