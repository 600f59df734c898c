import { normalizeEmail } from '~/foundation/text/email-address'
import { listOf } from '~/platform/bridge/json-fields'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import { type ContactRecord, readContactRecord } from '~/platform/bridge/tool-records/contacts'
import { mailApi } from '../../service'

export const emptyContactForm = { email: '', name: '', company: '', department: '', title: '', phone: '' }

export type ContactFormValues = typeof emptyContactForm

export function contactFormOf({ email, name, company, department, title, phone }: ContactRecord): ContactFormValues {
  return {
    email: email ?? '',
    name: name ?? '',
    company: company ?? '',
    department: department ?? '',
    title: title ?? '',
    phone: phone ?? '',
  }
}

export const listContacts = async (scope: ContactScope) => listOf(readContactRecord)(await mailApi().contacts.list(scope))

/** An edit sends only the form's six fields, so that the scope and what other views keep stay as they are. */
export async function saveContactForm({ email, ...others }: ContactFormValues, scope: ContactScope, editedId?: string): Promise<void> {
  const fields = {
    email: normalizeEmail(email),
    ...Object.fromEntries(Object.entries(others).map(([name, text]) => [name, text.trim() || null])),
  }
  if (editedId) await mailApi().contacts.update(editedId, fields)
  else await mailApi().contacts.create({ ...fields, scope })
}

export const isPending = (contact: ContactRecord) => contact.status === 'pending'

export function visibleContacts(contacts: ContactRecord[], search: string, onlyPending: boolean): ContactRecord[] {
  const text = search.trim().toLowerCase()
  const matches = ({ email, name, company, department }: ContactRecord) =>
    !text || [email, name, company, department].some((field) => field?.toLowerCase().includes(text))
  return (onlyPending ? contacts.filter(isPending) : contacts).filter(matches)
}
