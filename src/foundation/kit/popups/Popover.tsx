import { type ReactNode, useRef } from 'react'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { Placement } from '../../geometry/place-beside'
import { classes } from '../classes'
import { BottomSheet } from '../dialogs/BottomSheet'
import { type FloatingAnchor, useFloatingPosition } from '../layers/floating'
import { Layer } from '../layers/Layer'

interface PopoverProps {
  /** The element (or point) it stands beside; presses on it are left to its own handler. */
  anchor: FloatingAnchor | null
  onClose(): void
  /** Changes to the other side where there is no room. */
  placement?: Placement
  /** Accessible name. */
  label?: string
  /** For what helps while typing, as completions do: leaves the focus in the text, and stays beside it on the narrow layout too. */
  whileTyping?: boolean
  className?: string
  children: ReactNode
}

/** A box beside the element that opened it. Open while mounted; Escape and a press elsewhere close it. */
export function Popover({ anchor, onClose, placement = 'bottom-start', label, whileTyping = false, className, children }: PopoverProps) {
  const asSheet = useIsNarrow() && !whileTyping
  const box = useRef<HTMLDivElement>(null)
  useFloatingPosition(box, asSheet ? null : anchor, placement)

  const content = asSheet ? (
    <BottomSheet role="dialog" aria-label={label} onDismiss={onClose} className={className} style={wholeWidth}>
      {children}
    </BottomSheet>
  ) : (
    <div
      ref={box}
      tabIndex={-1}
      role="dialog"
      aria-label={label}
      className={classes('fixed animate-menu-in rounded-8 bg-sheet shadow-2 outline-none', className)}
    >
      {children}
    </div>
  )
  // The focus goes to the box, not to its first field: that would call up the phone's keyboard.
  return (
    <Layer kind={asSheet ? 'modal' : 'popup'} focus={whileTyping ? 'stay' : 'box'} trigger={anchor} onClose={onClose}>
      {content}
    </Layer>
  )
}

/** A sheet has the width of the screen, whatever the caller gave the popover. */
const wholeWidth = { width: '100%', minWidth: 0, maxWidth: 'none' }
