import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { Modal } from '~/foundation/kit/dialogs/Modal'

interface DoneDialogProps {
  title: string
  shownMs: number
  onClose(): void
  children?: ReactNode
}

/** Takes a form's place for a moment after it has done its work, and then closes itself. */
export function DoneDialog({ title, shownMs, onClose, children }: DoneDialogProps) {
  const close = useEffectEvent(onClose)
  useEffect(() => {
    const timer = setTimeout(() => close(), shownMs)
    return () => clearTimeout(timer)
  }, [shownMs])
  return <Modal open title={title} description={children} closeOnBackdrop={false} showCloseButton={false} onClose={onClose} />
}
