/*
 * Shows the form that adds a contact or edits an existing one. What is typed lives in a record
 * draft rather than in plain state, so it can outlast the form. Submitting checks the address
 * first and then runs the save action, which writes the contact, ends the draft and tells the
 * parent, in that order. A failed save leaves the draft as it is and only shows a message.
 */
import { type FormEvent, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { TextField } from '~/foundation/kit/fields/TextField'
import { isValidEmail } from '~/foundation/text/email-address'
import { errorMessage } from '~/platform/bridge/errors'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { useEndWithDialog } from '../../end-with-dialog'
import type { Notify } from '../../notify'
import { contactFormOf, saveContactForm } from './contacts'

/**
 * The order here is the order in the two-column grid. The names must be keys of what contactFormOf
 * returns, since they index the draft's fields.
 */
const fields = [
  ['email', '이메일*'],
  ['name', '이름'],
  ['company', '회사'],
  ['department', '부서'],
  ['title', '직함'],
  ['phone', '전화'],
] as const

interface ContactFormProps {
  scope: ContactScope
  /** As it is now; without one the form adds a contact. */
  edited?: ContactRecord
  notify: Notify
  onSaved(): void
  onCancel(): void
}

export function ContactForm({ scope, edited, notify, onSaved, onCancel }: ContactFormProps) {
  // An open form goes along to the other book, but what was left comes back only in its own.
  const [openedIn] = useState(scope)
  // An edited contact has its draft under its id, a new one under the book in which the form was
  // opened. For a new contact, switching scope from personal to shared therefore keeps the same
  // draft, while the save goes to the shared book.
  const draft = useRecordDraft(`mail-contact:${edited?.id ?? openedIn}`, contactFormOf(edited))
  const save = useAction(
    async () => {
      await saveContactForm(draft.fields, scope, edited?.id)
      // Reached only once the save has resolved. Ending the draft earlier would lose the input
      // when the save fails.
      draft.end(draft.changes)
      onSaved()
      notify(edited ? '주소록을 수정했습니다' : '주소록에 추가했습니다', 'success')
    },
    { onFailure: (failure) => notify(`저장 실패: ${errorMessage(failure)}`, 'error') },
  )
  // While a save is running the draft is left alone: the save ends it on success, and on failure
  // the input is still needed.
  useEndWithDialog(() => save.isBusy || draft.end())

  const submit = (event: FormEvent) => {
    event.preventDefault()
    // Only the email is checked; the other fields may stay empty. The promise is dropped on
    // purpose, as failures are reported through onFailure.
    if (isValidEmail(draft.fields.email)) void save.run()
    else notify('올바른 이메일 주소를 입력하세요', 'warn')
  }
  return (
    <form aria-label="연락처" onSubmit={submit} className="grid shrink-0 grid-cols-2 gap-2 rounded-8 bg-sunken p-3">
      <DraftNotice draft={draft} className="col-span-2" />
      {fields.map(([name, label]) => (
        <TextField
          key={name}
          autoFocus={name === 'email'}
          autoComplete="off"
          aria-label={label}
          placeholder={label}
          value={draft.fields[name]}
          onChange={(event) => draft.change({ [name]: event.target.value })}
        />
      ))}
      <div className="col-span-2 flex items-center gap-2">
        <span className="flex-1 text-muted text-small">
          {(edited ? openedIn : scope) === 'shared' ? '전사 공용 주소록에 저장' : '개인 주소록에 저장'}
        </span>
        <Button variant="plain" onClick={onCancel}>
          취소
        </Button>
        <Button type="submit" busy={save.isBusy}>
          {edited ? '수정' : '저장'}
        </Button>
      </div>
    </form>
  )
}
