import type { FormEvent, ReactNode } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraft } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { isValidEmail } from '~/foundation/text/email-address'
import { errorMessage } from '~/platform/bridge/errors'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import type { Notify } from '../../notify'
import { addContact, type ContactFormValues, changeContact, contactFormOf, emptyContactForm } from './contacts'

const fields = [
  ['email', '이메일*'],
  ['name', '이름'],
  ['company', '회사'],
  ['department', '부서'],
  ['title', '직함'],
  ['phone', '전화'],
] as const

interface FormProps {
  scope: ContactScope
  notify: Notify
  onSaved(): void
  onCancel(): void
}

/** Without an edited contact the form adds one. */
export function ContactForm({ edited, ...props }: FormProps & { edited?: ContactRecord }) {
  return edited ? <EditedContact contact={edited} {...props} /> : <NewContact {...props} />
}

function NewContact({ scope, onSaved, onCancel, ...props }: FormProps) {
  const [values, setValues, endDraft] = useDraft('mail-contact:new', emptyContactForm)
  async function save() {
    await addContact(values, scope)
    endDraft(values)
    onSaved()
  }
  function cancel() {
    endDraft()
    onCancel()
  }
  return (
    <ContactFields
      {...props}
      scope={scope}
      values={values}
      submitLabel="저장"
      savedText="주소록에 추가했습니다"
      onChange={(change) => setValues((now) => ({ ...now, ...change }))}
      onSave={save}
      onCancel={cancel}
    />
  )
}

function EditedContact({ contact, onSaved, onCancel, ...props }: FormProps & { contact: ContactRecord }) {
  const draft = useRecordDraft(`mail-contact:${contact.id}`, contactFormOf(contact))
  async function save() {
    await changeContact(contact.id, draft.changes)
    draft.end(draft.changes)
    onSaved()
  }
  function cancel() {
    draft.end()
    onCancel()
  }
  return (
    <ContactFields
      {...props}
      values={draft.fields}
      draftNotice={<DraftNotice draft={draft} className="col-span-2" />}
      submitLabel="수정"
      savedText="주소록을 수정했습니다"
      onChange={draft.change}
      onSave={save}
      onCancel={cancel}
    />
  )
}

interface ContactFieldsProps {
  scope: ContactScope
  notify: Notify
  values: ContactFormValues
  draftNotice?: ReactNode
  submitLabel: string
  savedText: string
  onChange(change: Partial<ContactFormValues>): void
  onSave(): Promise<void>
  onCancel(): void
}

function ContactFields({ scope, notify, values, draftNotice, submitLabel, savedText, onChange, onSave, onCancel }: ContactFieldsProps) {
  const save = useAction(
    async () => {
      await onSave()
      notify(savedText, 'success')
    },
    { onFailure: (failure) => notify(`저장 실패: ${errorMessage(failure)}`, 'error') },
  )
  const submit = (event: FormEvent) => {
    event.preventDefault()
    if (isValidEmail(values.email)) void save.run()
    else notify('올바른 이메일 주소를 입력하세요', 'warn')
  }
  return (
    <form aria-label="연락처" onSubmit={submit} className="grid shrink-0 grid-cols-2 gap-2 rounded-8 bg-sunken p-3">
      {draftNotice}
      {fields.map(([name, label]) => (
        <TextField
          key={name}
          autoFocus={name === 'email'}
          autoComplete="off"
          aria-label={label}
          placeholder={label}
          value={values[name]}
          onChange={(event) => onChange({ [name]: event.target.value })}
        />
      ))}
      <div className="col-span-2 flex items-center gap-2">
        <span className="flex-1 text-muted text-small">{scope === 'shared' ? '전사 공용 주소록에 저장' : '개인 주소록에 저장'}</span>
        <Button variant="plain" onClick={onCancel}>
          취소
        </Button>
        <Button type="submit" busy={save.isBusy}>
          {submitLabel}
        </Button>
      </div>
    </form>
  )
}
