/*
 * Turns the fields of a contact request into the values that get stored: which book is meant, and
 * what the contact looks like afterwards. `withFields` takes the copy that `changed` makes and
 * refuses it if nobody could be recognised from it, so a refused request leaves the contact it was
 * given untouched.
 */
import type { Person } from '../../../../people/types'
import { type Contact, contactTexts, phoneLabels } from '../../../company/contacts'
import { refuseGuests } from '../../../company/rights'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, oneOf, textOf, textsOf } from '../../../request-fields'

/** Whose book a request writes to. */
export function ownerAsked(person: Person, { scope }: Fields): Contact['owner'] {
  // Only the exact word `shared` leads to the shared book, whose owner is null.
  if (scope !== 'shared') return person.tag
  refuseGuests(person)
  return null
}

function phonesOf(rows: unknown): Contact['phones'] {
  return (Array.isArray(rows) ? rows : []).map(fieldsOf).flatMap((row) => {
    const value = textOf(row.value)?.trim()
    return value ? { value, label: oneOf(phoneLabels, row.label) ?? 'other' } : []
  })
}

/** The contact with the fields that are given; the others stay. */
export function changed(contact: Contact, fields: Fields): Contact {
  const next = { ...contact }
  // Presence of the key decides: a blank text clears the field to null, a missing key keeps it.
  for (const name of contactTexts) if (name in fields) next[name] = textOf(fields[name])?.trim() || null
  next.email = next.email?.toLowerCase() ?? null
  const emails = 'emails' in fields ? textsOf(fields.emails) : contact.emails
  // Runs even without `emails` in the request, since a new main address must leave the list of
  // further ones.
  next.emails = [...new Set(emails.map((email) => email.trim().toLowerCase()))].filter((email) => email && email !== next.email)
  if ('phones' in fields) next.phones = phonesOf(fields.phones)
  if ('tags' in fields) next.tags = [...new Set(textsOf(fields.tags))]
  if ('favorite' in fields) next.favorite = fields.favorite === true
  return next
}

export const isSomebody = ({ name, name_en, email, phone, company }: Contact) => Boolean(name || name_en || email || phone || company)

export function withFields(contact: Contact, fields: Fields): Contact {
  const next = changed(contact, fields)
  if (!isSomebody(next)) throw new Refusal(400, '이름이나 이메일이 필요합니다.')
  return next
}
