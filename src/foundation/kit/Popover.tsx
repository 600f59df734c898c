import type { ReactNode } from 'react'
import { useBackButton } from '~/foundation/back-button'
import { useIsNarrow } from '~/foundation/viewport'
import { BottomSheet } from './BottomSheet'
import { classes } from './classes'
import { type FloatingAnchor, useEscapeLayer, useFloatingPosition, usePressOutside } from './floating'
import { Overlay } from './Overlay'
import type { Placement } from './place-beside'

interface PopoverProps {
  /** The element (or point) it stands beside; presses on it are left to its own handler. */
  anchor: FloatingAnchor | null
  onClose(): void
  /** Changes to the other side where there is no room. */
  placement?: Placement
  /** Accessible name. */
  label?: string
  /** On the narrow layout it becomes a bottom sheet, unless it belongs to a place in a text, as completions do. */
  sheetWhenNarrow?: boolean
  className?: string
  children: ReactNode
}

/** A box beside the element that opened it. Open while mounted; Escape and a press elsewhere close it. */
export function Popover({ anchor, onClose, placement = 'bottom-start', label, sheetWhenNarrow = true, className, children }: PopoverProps) {
  const asSheet = useIsNarrow() && sheetWhenNarrow
  const box = useFloatingPosition(asSheet ? null : anchor, placement)
  const holdOpen = usePressOutside(!asSheet, anchor, onClose)
  useBackButton(true, onClose)
  useEscapeLayer(() => {
    focusAnchor(anchor)
    onClose()
  })

  const content = asSheet ? (
    <BottomSheet layer={9999} role="dialog" aria-label={label} onDismiss={onClose} className={className} style={wholeWidth}>
      {children}
    </BottomSheet>
  ) : (
    <div
      ref={box}
      role="dialog"
      aria-label={label}
      onPointerDownCapture={holdOpen}
      className={classes('fixed z-floating animate-menu-in rounded-8 bg-sheet shadow-2', className)}
    >
      {children}
    </div>
  )
  return <Overlay>{content}</Overlay>
}

/** A sheet has the width of the screen, whatever the caller gave the popover. */
const wholeWidth = { width: '100%', minWidth: 0, maxWidth: 'none' }

/** Where the keyboard goes on after something was closed by it. */
export function focusAnchor(anchor: FloatingAnchor | null) {
  if (anchor instanceof HTMLElement) anchor.focus({ preventScroll: true })
}
