/*
 * Registers a contact from pasted text. useContactText holds the text and its fields,
 * ContactTextForm shows them, and the merged result is both what enables the register button and
 * what is saved. A successful registration hands the stored record to the parent; registering and
 * cancelling both finish by ending the text state.
 */
import { useAction } from '~/foundation/async/use-action'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { ContactTextForm, type LabelledField } from '../../contact-text/ContactTextForm'
import { hasContactFields } from '../../contact-text/parsed-contact'
import { useContactText } from '../../contact-text/use-contact-text'
import { failsWith, type Notify } from '../notices'
import { createContact } from '../service'
import { fieldsOfParsed } from './contact-form'

/**
 * Decides which parsed fields the form shows and under which labels. Mobile and phone are separate
 * here; fieldsOfParsed later sorts them into the primary number and the further ones.
 */
const contactFieldList: readonly LabelledField[] = [
  { field: 'name', label: '이름' },
  { field: 'name_en', label: '영문 이름' },
  { field: 'email', label: '이메일' },
  { field: 'mobile', label: '휴대전화' },
  { field: 'phone', label: '전화' },
  { field: 'company', label: '회사' },
  { field: 'department', label: '부서' },
  { field: 'title', label: '직책' },
  { field: 'url', label: '홈페이지' },
  { field: 'address', label: '주소' },
  { field: 'notes', label: '메모' },
]

/**
 * Shown as the placeholder, so it is never submitted as text.
 */
const sample = '이름: 홍길동\n휴대전화: 010-1234-5678\n이메일: gildong@company.example\n회사: 한빛상사 영업팀'

interface AddContactFromTextDialogProps {
  onClose(): void
  onRegistered(stored: ContactRecord): void
  notify: Notify
}

export function AddContactFromTextDialog({ onClose, onRegistered, notify }: AddContactFromTextDialogProps) {
  // Lives here and not in the form, because the footer and the registration need the merged fields
  // as well.
  const contact = useContactText('contact-text', '')
  const register = useAction(
    async () => {
      // Always saved as a personal contact. If this rejects, the lines below are skipped: the
      // dialog stays open with its text, and the failure is reported.
      const stored = await createContact('personal', fieldsOfParsed(contact.merged))
      notify('연락처를 등록했습니다', 'success')
      onRegistered(stored)
      // Comes after the save has succeeded, so a failed attempt does not cost the user the text.
      contact.end()
    },
    failsWith(notify, '등록 실패: '),
  )
  // Both the cancel button and the modal's own closing come through here, so neither leaves the
  // text state behind.
  function close() {
    contact.end()
    onClose()
  }

  const footer = (
    <>
      <Button disabled={register.isBusy} onClick={close}>
        취소
      </Button>
      <Button variant="primary" disabled={!hasContactFields(contact.merged)} busy={register.isBusy} onClick={() => register.run()}>
        등록
      </Button>
    </>
  )
  return (
    <Modal open title="텍스트로 연락처 추가" size={760} busy={register.isBusy} onClose={close} footer={footer}>
      <ContactTextForm contact={contact} fields={contactFieldList} placeholder={sample} />
    </Modal>
  )
}
