import { useState } from 'react'
import { useKitTexts } from '~/foundation/i18n/kit-texts'
import { Button } from '../buttons/Button'
import { TextField } from '../fields/TextField'
import { ConfirmButton } from './ConfirmButton'
import { Modal } from './Modal'

export interface NamePromptDialogProps {
  open: boolean
  onClose(): void
  title: string
  /** Above the field; the title names it otherwise. */
  label?: string
  placeholder?: string
  initialValue?: string
  confirmLabel?: string
  /** An empty text is an answer too. */
  allowEmpty?: boolean
  /** Gets the text without blanks around it. Closing is the caller's. */
  onConfirm(text: string): void
}

/** Asks for a name or another single line of text. */
export function NamePromptDialog({ open, onClose, initialValue = '', onConfirm, ...props }: NamePromptDialogProps) {
  const { title, label, placeholder, confirmLabel, allowEmpty = false } = props
  const texts = useKitTexts()
  const [text, setText] = useState(initialValue)
  const [wasOpen, setWasOpen] = useState(open)
  if (open !== wasOpen) {
    setWasOpen(open)
    if (open) setText(initialValue)
  }
  const answer = text.trim()
  const isAnswered = allowEmpty || answer !== ''
  return (
    <Modal
      open={open}
      onClose={onClose}
      size="sm"
      title={title}
      footer={
        <>
          <Button onClick={onClose}>{texts.cancel}</Button>
          <ConfirmButton variant="primary" disabled={!isAnswered} onConfirm={() => onConfirm(answer)}>
            {confirmLabel ?? texts.create}
          </ConfirmButton>
        </>
      }
    >
      <TextField
        autoFocus
        label={label}
        aria-label={label ?? title}
        placeholder={placeholder}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onFocus={(event) => event.target.select()}
      />
    </Modal>
  )
}
