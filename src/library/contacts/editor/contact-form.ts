import { changedFields } from '~/foundation/edits/changed-fields'
import { mergeFields } from '~/foundation/edits/merge'
import { isValidEmail as isValidContactEmail, normalizeEmail } from '~/foundation/text/email-address'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactFields, ContactPhone, ContactRecord } from '~/platform/bridge/tool-records/contacts'
import type { ParsedContact } from '../../contact-text/parsed-contact'
import { newestOf, updateContact } from '../service'

export { isValidContactEmail }

export type ContactTextName = 'name' | 'name_en' | 'email' | 'phone' | 'company' | 'department' | 'title' | 'url' | 'address' | 'memo'

export interface ContactForm extends Record<ContactTextName, string> {
  emails: string[]
  phones: ContactPhone[]
  tags: string[]
  scope: ContactScope
}

const textsOf = <Value>(value: (name: ContactTextName) => Value): Record<ContactTextName, Value> => ({
  name: value('name'),
  name_en: value('name_en'),
  email: value('email'),
  phone: value('phone'),
  company: value('company'),
  department: value('department'),
  title: value('title'),
  url: value('url'),
  address: value('address'),
  memo: value('memo'),
})

export function contactFormOf(contact: ContactRecord | undefined, defaultScope: ContactScope = 'personal'): ContactForm {
  const { emails = [], phones = [], tags = [], scope = defaultScope } = contact ?? {}
  return { ...textsOf((name) => contact?.[name] ?? ''), emails, phones, tags, scope }
}

/** Why the form can't be saved, if it can't. */
export function contactFormProblem({ email, name, phone }: ContactForm): string | undefined {
  if (email.trim() && !isValidContactEmail(email)) return '올바른 이메일 주소를 입력하세요'
  if (!email.trim() && !name.trim() && !phone.trim()) return '이름, 이메일, 전화 중 하나는 입력해야 합니다'
  return undefined
}

function storedTexts(typed: Partial<Record<ContactTextName, string>>) {
  return { ...textsOf((name) => typed[name]?.trim() || null), email: normalizeEmail(typed.email ?? '') || null }
}

export function fieldsOfForm(form: ContactForm): ContactFields {
  const texts = storedTexts(form)
  return {
    ...texts,
    // A further address may have been made the primary one since it was added.
    emails: form.emails.filter((further) => normalizeEmail(further) !== texts.email),
    phones: form.phones.filter(({ value }) => value.trim()),
    tags: form.tags,
  }
}

/** A lone mobile number is the primary one; beside a landline it is a further one. */
export function fieldsOfParsed({ mobile, phone, notes, ...texts }: ParsedContact): ContactFields {
  return {
    ...storedTexts({ ...texts, phone: phone ?? mobile, memo: notes }),
    phones: mobile && phone ? [{ value: mobile, label: 'mobile' }] : [],
  }
}

/** Of the contact with this id, or of a new one. */
export const contactDraftKey = (id: string) => `contact:${id}`

/**
 * Stores what was changed of a contact since the form was opened. A list is only taken whole: what was changed in it goes into
 * that of the newest record.
 */
export async function saveContact(opened: ContactForm, form: ContactForm, contact: ContactRecord): Promise<ContactRecord> {
  const edited = fieldsOfForm(form)
  const before = fieldsOfForm(opened)
  const changed = changedFields(before, edited)
  if (!changed.emails && !changed.phones && !changed.tags) return updateContact(contact.id, changed)
  const newest = fieldsOfForm(contactFormOf(await newestOf(contact)))
  return updateContact(contact.id, changedFields(newest, mergeFields(before, edited, newest)))
}
