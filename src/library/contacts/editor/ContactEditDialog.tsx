/*
 * Edits a contact, new or stored, in one shared form. Two wrappers own the data: one keeps a draft
 * for each scope of a new contact, the other a draft of changes to a stored one. Both hand
 * ContactFormPane the current fields, a change callback and a save function. The pane validates,
 * calls that save and reports failures, while the wrapper stores the record, passes it to onSaved
 * and then ends the draft. Cancelling also ends the draft, and is ignored during a save.
 */
import { type ChangeEvent, type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { writeDraft } from '~/foundation/drafts/drafts'
import { useDraft } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { isSame } from '~/foundation/edits/changed-fields'
import { Button } from '~/foundation/kit/buttons/Button'
import { FieldGroup } from '~/foundation/kit/fields/Field'
import { TagField } from '~/foundation/kit/fields/TagField'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { TextField } from '~/foundation/kit/fields/TextField'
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

export interface ContactEditor {
  /** As "취소" does, for whatever else closes the form. */
  cancel(): void
}

interface EditorProps {
  /**
   * Receives the cancel handle. It travels through the wrapper with the rest of the props down to
   * the form pane, which fills it.
   */
  ref: Ref<ContactEditor>
  onCancel(): void
  onSaved(stored: ContactRecord): void
  notify: Notify
}

interface ContactEditDialogProps extends EditorProps {
  /** None for a new one. */
  contact?: ContactRecord
  /**
   * Matters for a new contact only; a stored one is opened without it.
   */
  defaultScope?: ContactScope
}

const mistypedEmail = '올바른 이메일 주소가 아닙니다'

/** The whole form of a contact; it fills the detail pane. */
export function ContactEditDialog({ contact, defaultScope, ...editor }: ContactEditDialogProps) {
  // Two components instead of one with conditions, because each uses a different draft hook and
  // hooks cannot be called conditionally.
  return contact ? <StoredContactEditor contact={contact} {...editor} /> : <NewContactEditor defaultScope={defaultScope} {...editor} />
}

/** Left half-written, a contact comes back only for the book that it is for. */
function NewContactEditor({ defaultScope = 'personal', onCancel, onSaved, ...pane }: EditorProps & { defaultScope?: ContactScope }) {
  // The default is only the starting point; a later change of the prop does not move a form that
  // is already open.
  const [scope, setScope] = useState(defaultScope)
  // Depends on the scope, so an untouched form of either book compares as equal to its own empty
  // form.
  const empty = contactFormOf(undefined, scope)
  // Each scope has its own key, 'new-personal' or 'new-shared', so switching the scope switches
  // the draft as well.
  const [form, setForm, endDraft] = useDraft(contactDraftKey(`new-${scope}`), empty)
  function change(changes: Partial<ContactForm>) {
    const changed = { ...form, ...changes }
    // The ordinary case. Merging into the latest state keeps two changes made before the next
    // render from overwriting each other.
    if (changed.scope === scope) return setForm((now) => ({ ...now, ...changes }))
    // Carries the typed fields to the other book by writing them under its key, which must happen
    // before setScope makes the hook use that key. An untouched form is not written, so it cannot
    // replace a draft already waiting there.
    if (!isSame(form, empty)) writeDraft(contactDraftKey(`new-${changed.scope}`), changed)
    // Still belongs to the old scope at this point. The text has moved, so it should not remain as
    // a draft of the book it left.
    endDraft()
    setScope(changed.scope)
  }
  async function save() {
    // A rejection leaves the function here, so the draft survives a failed save and the pane
    // reports the error.
    const stored = await createContact(scope, fieldsOfForm(form))
    pane.notify('연락처를 등록했습니다', 'success')
    onSaved(stored)
    // Gets the form as it was saved, whereas cancelling ends the draft without an argument.
    endDraft(form)
  }
  function cancel() {
    endDraft()
    onCancel()
  }
  return <ContactFormPane {...pane} form={form} isNew onChange={change} onSave={save} onCancel={cancel} />
}

function StoredContactEditor({ contact, onCancel, onSaved, ...pane }: EditorProps & { contact: ContactRecord }) {
  // The record is turned into form fields on each render, so the hook is given the contact as it
  // stands now and not only as it was when opened.
  const draft = useRecordDraft(contactDraftKey(contact.id), contactFormOf(contact))
  async function save() {
    // Passes the fields as opened, the fields as edited and the current record, so the save has
    // all three to work from.
    const stored = await saveContact(draft.opened, draft.fields, contact)
    pane.notify('연락처를 수정했습니다', 'success')
    onSaved(stored)
    // Reached only after a successful save, and told which changes were saved. Cancel below passes
    // nothing.
    draft.end(draft.changes)
  }
  function cancel() {
    draft.end()
    onCancel()
  }
  return (
    <ContactFormPane
      {...pane}
      form={draft.fields}
      draftNotice={<DraftNotice draft={draft} className="mb-3" />}
      onChange={draft.change}
      onSave={save}
      onCancel={cancel}
    />
  )
}

/**
 * onSaved is left out because the pane never sees the stored record; the wrapper's onSave deals
 * with it.
 */
interface ContactFormPaneProps extends Omit<EditorProps, 'onSaved'> {
  form: ContactForm
  /**
   * Shows the choice of address book and changes the button's label. A stored contact therefore
   * cannot change its scope here.
   */
  isNew?: boolean
  draftNotice?: ReactNode
  onChange(changes: Partial<ContactForm>): void
  /**
   * Must reject on failure, since the pane's action learns of a failed save in no other way.
   */
  onSave(): Promise<void>
}

/**
 * Keeps no copy of the fields: each input reports a partial change and shows what comes back in
 * form. A valid further address that equals the primary one is normalized to an empty string, and
 * the comparison ignores the differences that normalizeEmail removes.
 */
function ContactFormPane({ ref, form, isNew = false, draftNotice, onChange: change, onSave, onCancel, notify }: ContactFormPaneProps) {
  // Binds a text field by its name in the form, so the input and the key it changes cannot drift
  // apart.
  const text = (name: ContactTextName) => ({
    value: form[name],
    autoComplete: 'off',
    onChange: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => change({ [name]: event.target.value }),
  })
  // Wraps the field of further addresses so that save can read text which was typed there but is
  // not yet part of form.emails.
  const furtherEmail = useRef<HTMLDivElement>(null)
  const save = useAction(
    async () => {
      // Only a mistyped address is still in its field.
      const mistyped = furtherEmail.current?.querySelector('input')?.value
      // Problems of the form come first, then the leftover address. An empty input gives an empty
      // string, which counts as no problem.
      const problem = contactFormProblem(form) ?? (mistyped && mistypedEmail)
      // A refused form ends the action normally, so the user sees this warning and not the save
      // failure message.
      if (problem) notify(problem, 'warn')
      else await onSave()
    },
    failsWith(notify, '저장 실패: '),
  )
  function cancel() {
    // A save may still fail.
    if (!save.isBusy) onCancel()
  }
  // Has no dependency list, so the handle is renewed after each render. A fixed one would keep an
  // old isBusy and could close the form in the middle of a save.
  useImperativeHandle(ref, () => ({ cancel }))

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
            <div ref={furtherEmail}>
              <TagField
                aria-label="보조 이메일"
                placeholder="보조 이메일 추가 (Enter)"
                value={form.emails}
                normalize={(typed) =>
                  normalizeEmail(typed) === normalizeEmail(form.email) && isValidContactEmail(typed) ? '' : normalizeEmail(typed)
                }
                isValid={isValidContactEmail}
                onInvalid={() => notify(mistypedEmail, 'warn')}
                onChange={(emails) => change({ emails })}
              />
            </div>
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
        <Button disabled={save.isBusy} onClick={cancel}>
          취소
        </Button>
        <Button variant="primary" busy={save.isBusy} onClick={() => save.run()}>
          {isNew ? '등록' : '저장'}
        </Button>
      </div>
    </>
  )
}
