import { type ReactNode, useState } from 'react'
import { IconButton } from '../buttons/IconButton'
import { Popover } from '../popups/Popover'

interface PickerButtonProps {
  label: string
  icon: ReactNode
  disabled?: boolean
  children(close: () => void): ReactNode
}

/** The icon at the end of a field, and the picker that it opens. */
export function PickerButton({ label, icon, disabled, children }: PickerButtonProps) {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  const close = () => {
    anchor?.focus({ preventScroll: true })
    setAnchor(null)
  }
  return (
    <>
      <IconButton
        label={label}
        size="small"
        disabled={disabled}
        aria-haspopup="dialog"
        aria-expanded={anchor !== null}
        onClick={(event) => setAnchor(anchor ? null : event.currentTarget)}
      >
        {icon}
      </IconButton>
      {anchor && (
        <Popover anchor={anchor} placement="bottom-end" label={label} onClose={close}>
          {children(close)}
        </Popover>
      )}
    </>
  )
}
