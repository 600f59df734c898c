/*
 * Asks for confirmation next to whatever element triggers it. ConfirmPopover clones its child with
 * a click handler and keeps the clicked element in state, which both marks the question as open
 * and tells Question where to stand. Question exists only while open, so its confirmation state
 * starts afresh each time, and it closes by having that element cleared.
 */
import { Info, TriangleAlert } from 'lucide-react'
import { cloneElement, type MouseEvent, type ReactElement, type ReactNode, useRef, useState } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { Button } from '../buttons/Button'
import { ConfirmButton } from '../dialogs/ConfirmButton'
import { type ConfirmHandler, useConfirmation } from '../dialogs/confirmation'
import type { DialogVariant } from '../dialogs/Modal'
import { useFloatingPosition } from '../layers/floating'
import { Layer } from '../layers/Layer'

interface ConfirmPopoverProps {
  title: ReactNode
  description?: ReactNode
  /**
   * Falls back to the kit's text for removing, so a question about anything else needs its own
   * label.
   */
  confirmLabel?: string
  cancelLabel?: string
  /**
   * Danger unless given; any other variant gets the info icon and a primary button.
   */
  variant?: DialogVariant
  placement?: 'bottom-end' | 'bottom-start' | 'top-end' | 'top-start'
  /** The popover stays, busy, until the promise ends; when it fails, it stays open and the failure is the caller's to report. */
  onConfirm: ConfirmHandler
  /** The trigger. Its own click handler still runs. */
  children: ReactElement<{ onClick?(event: MouseEvent<HTMLElement>): void; 'aria-expanded'?: boolean }>
}

/** A short question beside the button that asks it. */
export function ConfirmPopover({ children, ...question }: ConfirmPopoverProps) {
  const [trigger, setTrigger] = useState<Element | null>(null)
  const onClick = (event: MouseEvent<HTMLElement>) => {
    // Read before the state update, since React resets currentTarget after the handler and the
    // updater may run later than that.
    const button = event.currentTarget
    // A trigger inside a link, form or clickable row must only ask, not also set off what
    // surrounds it.
    event.preventDefault()
    event.stopPropagation()
    // The clone's onClick replaces the child's own, which therefore has to be called from here.
    children.props.onClick?.(event)
    // A second click on the trigger closes the question again.
    setTrigger((open) => (open ? null : button))
  }
  return (
    <>
      {cloneElement(children, { onClick, 'aria-expanded': trigger !== null })}
      {trigger && <Question {...question} trigger={trigger} onClose={() => setTrigger(null)} />}
    </>
  )
}

interface QuestionProps extends Omit<ConfirmPopoverProps, 'children'> {
  trigger: Element
  onClose(): void
}

/**
 * A title that isn't a plain string leaves the dialog without an aria-label. While the
 * confirmation is busy, the cancel button is disabled too.
 */
function Question({
  title,
  description,
  confirmLabel,
  cancelLabel,
  variant = 'danger',
  placement = 'bottom-end',
  onConfirm,
  trigger,
  onClose,
}: QuestionProps) {
  const texts = useKitTexts()
  const { busy, confirm } = useConfirmation(true, onConfirm, onClose)
  const box = useRef<HTMLDivElement>(null)
  useFloatingPosition(box, trigger, placement)
  const danger = variant === 'danger'
  return (
    <Layer kind="popup" trigger={trigger} onClose={onClose}>
      <div
        ref={box}
        role="dialog"
        aria-label={typeof title === 'string' ? title : undefined}
        tabIndex={-1}
        className="fixed w-60 animate-menu-in rounded-8 bg-sheet p-3 shadow-2 outline-none"
      >
        <div className="flex items-center gap-2 font-semibold text-ink">
          {danger ? <TriangleAlert size={16} className="text-rose-600" /> : <Info size={16} className="text-indigo-600" />}
          <span className="min-w-0">{title}</span>
        </div>
        {description && <div className="mt-1 whitespace-pre-line text-small text-soft">{description}</div>}
        <div className="mt-2.5 flex justify-end gap-2">
          <Button disabled={busy} onClick={onClose}>
            {cancelLabel ?? texts.cancel}
          </Button>
          <ConfirmButton autoFocus variant={danger ? 'danger' : 'primary'} busy={busy} onConfirm={confirm}>
            {confirmLabel ?? texts.remove}
          </ConfirmButton>
        </div>
      </div>
    </Layer>
  )
}
