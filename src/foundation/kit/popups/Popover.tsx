import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { useBackButton } from '~/foundation/kit/layers/back-button'
import { useIsNarrow } from '~/foundation/window/viewport'
import { classes } from '../classes'
import { BottomSheet } from '../dialogs/BottomSheet'
import { useDialogFocus } from '../layers/dialog-focus'
import { type FloatingAnchor, useEscapeLayer, useFloatingPosition, usePressOutside } from '../layers/floating'
import { Overlay } from '../layers/Overlay'
import type { Placement } from '../layers/place-beside'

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
  useDialogFocus(!whileTyping, box)
  useLayoutEffect(() => {
    // The box itself, not its first field: that would call up the phone's keyboard.
    if (!whileTyping && !box.current?.contains(document.activeElement)) box.current?.focus({ preventScroll: true })
  }, [whileTyping])
  const holdOpen = usePressOutside(!asSheet, anchor, onClose)
  useBackButton(true, onClose)
  useEscapeLayer(onClose)

  const content = asSheet ? (
    <BottomSheet
      ref={box}
      tabIndex={-1}
      layer={9999}
      role="dialog"
      aria-label={label}
      onDismiss={onClose}
      className={className}
      style={wholeWidth}
    >
      {children}
    </BottomSheet>
  ) : (
    <div
      ref={box}
      tabIndex={-1}
      role="dialog"
      aria-label={label}
      onPointerDownCapture={holdOpen}
      className={classes('fixed z-floating animate-menu-in rounded-8 bg-sheet shadow-2 outline-none', className)}
    >
      {children}
    </div>
  )
  return <Overlay>{content}</Overlay>
}

/** A sheet has the width of the screen, whatever the caller gave the popover. */
const wholeWidth = { width: '100%', minWidth: 0, maxWidth: 'none' }
