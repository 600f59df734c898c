import { addressesOf, type Contact, contactTexts } from '../../../company/contacts'

const digitsOf = (phone: string) => phone.replace(/\D/g, '')

/** Contacts that have one of these in common are the same person. */
export function identitiesOf(contact: Contact): string[] {
  const { name, phone } = contact
  return name && phone ? [...addressesOf(contact), `${name}\n${digitsOf(phone)}`] : addressesOf(contact)
}

/** Also through a third: who shares an address with one and a number with another brings the two together. */
export function duplicateGroups(contacts: Contact[]): Contact[][] {
  const groupOf = new Map<string, Contact[]>()
  for (const contact of contacts) {
    const met = new Set(identitiesOf(contact).flatMap((identity) => groupOf.get(identity) ?? []))
    const group = [...met, contact]
    for (const identity of group.flatMap(identitiesOf)) groupOf.set(identity, group)
  }
  return [...new Set(groupOf.values())].filter((group) => group.length > 1)
}

/** `kept` with the addresses, numbers and tags of `other`, and its texts where it has none. */
export function joined(kept: Contact, other: Contact): Contact {
  const next = { ...kept, favorite: kept.favorite || other.favorite, use_count: kept.use_count + other.use_count }
  for (const name of contactTexts) next[name] ??= other[name]
  next.emails = [...new Set([...kept.emails, ...addressesOf(other)])].filter((email) => email !== next.email)
  next.tags = [...new Set([...kept.tags, ...other.tags])]
  next.phones = [...kept.phones]
  const offered: Contact['phones'] = other.phone ? [...other.phones, { value: other.phone, label: 'other' }] : other.phones
  for (const phone of offered) {
    const known = [next.phone ?? '', ...next.phones.map(({ value }) => value)].map(digitsOf)
    if (!known.includes(digitsOf(phone.value))) next.phones.push(phone)
  }
  return next
}
