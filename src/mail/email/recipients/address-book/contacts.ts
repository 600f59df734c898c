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

function storedFields(values: Partial<ContactFormValues>) {
  const stored = (name: string, text = '') => (name === 'email' ? normalizeEmail(text) : text.trim() || null)
  return Object.fromEntries(Object.entries(values).map(([name, text]) => [name, stored(name, text)]))
}

export async function addContact(values: ContactFormValues, scope: ContactScope): Promise<void> {
  await mailApi().contacts.create({ ...storedFields(values), scope })
}

/** Sends what was changed and nothing else, since colleagues and other views edit the same record. */
export async function changeContact(id: string, changes: Partial<ContactFormValues>): Promise<void> {
  if (Object.keys(changes).length > 0) await mailApi().contacts.update(id, storedFields(changes))
}

export const isPending = (contact: ContactRecord) => contact.status === 'pending'

export function visibleContacts(contacts: ContactRecord[], search: string, onlyPending: boolean): ContactRecord[] {
  const text = search.trim().toLowerCase()
  const matches = ({ email, name, company, department }: ContactRecord) =>
    !text || [email, name, company, department].some((field) => field?.toLowerCase().includes(text))
  return (onlyPending ? contacts.filter(isPending) : contacts).filter(matches)
}
