import { type ChangeEvent, type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { isSame } from '~/foundation/edits/changed-fields'
import { Button } from '~/foundation/kit/buttons/Button'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { TagField } from '~/foundation/kit/fields/TagField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
import { useEscape } from '~/foundation/kit/layers/keys'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { normalizeEmail } from '~/foundation/text/email-address'
import { keepClearOfCorner } from '~/foundation/toast/corner'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { scopeChoices } from '../display'
import { failsWith, type Notify } from '../notices'
import { createContact } from '../service'
import {
  type ContactForm,
  type ContactTextName,
  contactDraftKey,
  contactFormOf,
  contactFormProblem,
  fieldsOfForm,
  isValidContactEmail,
  saveContact,
} from './contact-form'
import { PhoneRows } from './PhoneRows'

interface EditorProps {
  onCancel(): void
  onSaved(stored: ContactRecord): void
  notify: Notify
}

interface ContactEditDialogProps extends EditorProps {
  /** None for a new one. */
  contact?: ContactRecord
  defaultScope?: ContactScope
}

/** The whole form of a contact; it fills the detail pane. */
export function ContactEditDialog({ contact, defaultScope, ...editor }: ContactEditDialogProps) {
  return contact ? <StoredContactEditor contact={contact} {...editor} /> : <NewContactEditor defaultScope={defaultScope} {...editor} />
}

function NewContactEditor({ defaultScope, onCancel, onSaved, notify }: EditorProps & { defaultScope?: ContactScope }) {
  const [empty] = useState(() => contactFormOf(undefined, defaultScope))
  const [form, setForm, endDraft] = useDraft(contactDraftKey('new'), empty)
  async function save() {
    const stored = await createContact(form.scope, fieldsOfForm(form))
    notify('연락처를 등록했습니다', 'success')
    onSaved(stored)
    endDraft(form)
  }
  function cancel() {
    endDraft()
    onCancel()
  }
  return (
    <ContactFormPane
      form={form}
      isNew
      isChanged={!isSame(form, empty)}
      onChange={(changes) => setForm((now) => ({ ...now, ...changes }))}
      onSave={save}
      onCancel={cancel}
      notify={notify}
    />
  )
}

function StoredContactEditor({ contact, onCancel, onSaved, notify }: EditorProps & { contact: ContactRecord }) {
  const draft = useRecordDraft(contactDraftKey(contact.id), contactFormOf(contact))
  async function save() {
    const stored = await saveContact(draft.opened, draft.fields, contact)
    notify('연락처를 수정했습니다', 'success')
    onSaved(stored)
    draft.end(draft.changes)
  }
  function cancel() {
    draft.end()
    onCancel()
  }
  return (
    <ContactFormPane
      form={draft.fields}
      isChanged={Object.keys(draft.changes).length > 0}
      draftNotice={<DraftNotice draft={draft} className="mb-3" />}
      onChange={draft.change}
      onSave={save}
      onCancel={cancel}
      notify={notify}
    />
  )
}

interface ContactFormPaneProps {
  form: ContactForm
  isNew?: boolean
  isChanged: boolean
  draftNotice?: ReactNode
  onChange(changes: Partial<ContactForm>): void
  onSave(): Promise<void>
  onCancel(): void
  notify: Notify
}

function ContactFormPane({
  form,
  isNew = false,
  isChanged,
  draftNotice,
  onChange: change,
  onSave,
  onCancel,
  notify,
}: ContactFormPaneProps) {
  // Escape closes the pane around the form, and would take a half-typed tag with it.
  useEscape(isChanged, () => {})
  const text = (name: ContactTextName) => ({
    value: form[name],
    autoComplete: 'off',
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => change({ [name]: event.target.value }),
  })
  const save = useAction(
    async () => {
      const problem = contactFormProblem(form)
      if (problem) notify(problem, 'warn')
      else await onSave()
    },
    failsWith(notify, '저장 실패: '),
  )

  return (
    <>
      <div className="min-h-0 flex-1 overflow-y-auto px-5 py-4 narrow:px-4">
        {draftNotice}
        <div className="grid max-w-170 grid-cols-2 gap-3">
          {isNew && (
            <FieldGroup label="등록 위치" className="col-span-2">
              <SegmentedTabs label="등록 위치" items={scopeChoices} selected={form.scope} onSelect={(scope) => change({ scope })} />
            </FieldGroup>
          )}
          <TextField label="이름" placeholder="홍길동" {...text('name')} />
          <TextField label="영문 이름" placeholder="Gildong Hong" {...text('name_en')} />
          <div className="col-span-2 grid gap-1.5">
            <TextField label="이메일" inputMode="email" placeholder="name@company.example" {...text('email')} />
            <TagField
              aria-label="보조 이메일"
              placeholder="보조 이메일 추가 (Enter)"
              value={form.emails}
              normalize={(typed) =>
                normalizeEmail(typed) === normalizeEmail(form.email) && isValidContactEmail(typed) ? '' : normalizeEmail(typed)
              }
              isValid={isValidContactEmail}
              onInvalid={() => notify('올바른 이메일 주소가 아닙니다', 'warn')}
              onChange={(emails) => change({ emails })}
            />
          </div>
          <TextField label="전화" inputMode="tel" placeholder="010-1234-5678" {...text('phone')} />
          <TextField label="회사" {...text('company')} />
          <PhoneRows className="col-span-2" phones={form.phones} onChange={(phones) => change({ phones })} />
          <TextField label="부서" {...text('department')} />
          <TextField label="직책" {...text('title')} />
          <TextField label="홈페이지" inputMode="url" placeholder="https://" {...text('url')} />
          <TextField label="주소" {...text('address')} />
          <TextArea label="메모" rows={3} className="col-span-2 [&_textarea]:resize-y" {...text('memo')} />
          <TagField
            label="태그"
            placeholder="태그 추가 (Enter)"
            prefix="#"
            className="col-span-2"
            value={form.tags}
            normalize={(typed) => typed.replace(/^#/, '')}
            onChange={(tags) => change({ tags })}
          />
        </div>
      </div>
      <div ref={keepClearOfCorner} className="flex h-14 shrink-0 items-center justify-end gap-2 border-line border-t px-5 narrow:px-4">
        <Button onClick={onCancel}>취소</Button>
        <Button variant="primary" busy={save.isBusy} onClick={() => save.run()}>
          {isNew ? '등록' : '저장'}
        </Button>
      </div>
    </>
  )
}
