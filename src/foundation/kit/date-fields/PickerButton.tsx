/*
 * Toggles a popover beside an icon button and hands its content a way to close it. The clicked
 * button is the only state: while `anchor` holds it the popover is open and placed by it, and null
 * means shut.
 */
import { CalendarDays } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { IconButton } from '../buttons/IconButton'
import { Popover } from '../popups/Popover'

interface PickerButtonProps {
  disabled?: boolean
  children(close: () => void): ReactNode
}

const label = '달력 열기'

/** The icon at the end of a date field, and the calendar that it opens. */
export function PickerButton({ disabled, children }: PickerButtonProps) {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null)
  const close = () => {
    // Before the anchor is cleared, so that the focus leaves the popover while it still exists.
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
        <CalendarDays />
      </IconButton>
      {anchor && (
        <Popover anchor={anchor} placement="bottom-end" label={label} onClose={close}>
          {children(close)}
        </Popover>
      )}
    </>
  )
}
