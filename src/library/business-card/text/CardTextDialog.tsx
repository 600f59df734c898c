/*
 * Turns text into a contact, either a pasted text for a new one or the labelled lines of a stored
 * card that is being edited. The useContactText hook holds the text, the typed corrections and the
 * draft; the form changes them, and the merged result goes to onRegister. The draft ends after a
 * successful save or on closing, and outlives a failed save.
 */
import { ClipboardType } from 'lucide-react'
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { ContactTextForm } from '../../contact-text/ContactTextForm'
import { hasContactFields, type ParsedContact } from '../../contact-text/parsed-contact'
import { useContactText } from '../../contact-text/use-contact-text'
import type { TextDialogTarget } from '../session/card-session'
import { cardDraftKey } from '../storage/card'
import { cardFieldLabels, cardToLabelledText, contactPasteSample, parseEditedCard } from './card-text'

interface CardTextDialogProps {
  target: TextDialogTarget
  onClose(): void
  /** Closes the dialog when it succeeds, and answers whether it did. */
  onRegister(fields: ParsedContact, text: string): Promise<boolean>
}

export function CardTextDialog({ target, onClose, onRegister }: CardTextDialogProps) {
  const isEditing = target.kind === 'edit'
  // An edit has a draft key built from its card, while texts for new contacts share one key. The
  // parser given for an edit compares the lines with the stored card, so that values the plain
  // parser would read differently can be kept.
  const contact = useContactText(
    isEditing ? `${cardDraftKey(target.card)}:text` : 'business-card-text',
    isEditing ? cardToLabelledText(target.card) : target.text,
    isEditing ? (text) => parseEditedCard(target.card, text) : undefined,
  )
  // When onRegister answers false, the text and the corrections stay for another try. There is no
  // onClose here because a successful onRegister closes the dialog itself.
  const register = useAction(async () => {
    if (await onRegister(contact.merged, contact.text)) contact.end()
  })
  function close() {
    contact.end()
    onClose()
  }
  // Tests the merged fields, so a typed correction can make a text savable and blanking the only
  // name can undo that. A title alone leaves the button disabled.
  const isSavable = hasContactFields(contact.merged)
  return (
    <Modal
      open
      onClose={close}
      busy={register.isBusy}
      size={768}
      icon={<ClipboardType size={18} />}
      title={isEditing ? '연락처 편집' : '텍스트로 연락처 추가'}
      bodyClassName="max-h-vh-68"
      footer={
        <>
          <Button disabled={register.isBusy} onClick={close}>
            취소
          </Button>
          <Button variant="primary" disabled={!isSavable} busy={register.isBusy} onClick={() => void register.run()}>
            {isEditing ? '연락처 저장' : '연락처 등록'}
          </Button>
        </>
      }
    >
      <ContactTextForm contact={contact} fields={cardFieldLabels} placeholder={contactPasteSample}>
        {!isSavable && <p className="text-amber-700 text-small">이름·전화·이메일·회사 중 하나 이상이 있어야 등록할 수 있습니다.</p>}
      </ContactTextForm>
    </Modal>
  )
}
