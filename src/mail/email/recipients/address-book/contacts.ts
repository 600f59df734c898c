/*
 * Turns contacts into form fields and back, and filters the list that is shown. Missing values are
 * empty strings in the form but null in what is sent to the bridge.
 */
import { normalizeEmail } from '~/foundation/text/email-address'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { mailApi } from '../../service'

/** Empty without a contact. */
export const contactFormOf = (contact?: ContactRecord) => ({
  email: contact?.email ?? '',
  name: contact?.name ?? '',
  company: contact?.company ?? '',
  department: contact?.department ?? '',
  title: contact?.title ?? '',
  phone: contact?.phone ?? '',
})

/** Changes the contact with the id; without one it adds a contact to the book. */
export async function saveContactForm(form: ReturnType<typeof contactFormOf>, scope: ContactScope, id?: string): Promise<void> {
  // The email is taken out because it is normalized, and it is never turned into null as the other
  // texts are.
  const { email, ...texts } = form
  // A text of blanks only becomes null, so clearing a field clears the stored value: " Sales " is
  // sent as "Sales", "  " as null.
  const stored = Object.entries(texts).map(([name, text]) => [name, text.trim() || null])
  const contact = { email: normalizeEmail(email), ...Object.fromEntries(stored) }
  await (id ? mailApi().contacts.update(id, contact) : mailApi().contacts.create({ ...contact, scope }))
}

export const isPending = (contact: ContactRecord) => contact.status === 'pending'

/**
 * The search ignores case and looks in email, name, company and department, but not in title or
 * phone. A blank search matches each contact, and the order of the list is kept.
 */
export function visibleContacts(contacts: ContactRecord[], search: string, onlyPending: boolean): ContactRecord[] {
  const text = search.trim().toLowerCase()
  const matches = ({ email, name, company, department }: ContactRecord) =>
    !text || [email, name, company, department].some((field) => field?.toLowerCase().includes(text))
  return (onlyPending ? contacts.filter(isPending) : contacts).filter(matches)
}
