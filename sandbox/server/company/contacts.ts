import { randomUUID } from 'node:crypto'
import type { Person } from '../../people/types'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'
import { employeesOf } from './organisation'

/** An entry of an address book. Clients write these fields under the same names, with null for an empty text. */
export interface Contact {
  id: string
  /** Whose personal book holds it; null for the company's shared one. */
  owner: string | null
  /** Entered by hand, collected from mail, imported from a file, or copied from a business card. */
  source: 'manual' | 'auto' | 'import' | 'card'
  /** A collected address is pending until somebody approves it. */
  status: 'pending' | 'verified'
  favorite: boolean
  name: string | null
  name_en: string | null
  email: string | null
  /** Further addresses. */
  emails: string[]
  phone: string | null
  /** Further numbers. */
  phones: { value: string; label: (typeof phoneLabels)[number] }[]
  company: string | null
  department: string | null
  title: string | null
  url: string | null
  address: string | null
  memo: string | null
  tags: string[]
  /** How many mails were exchanged with the address. */
  use_count: number
}

export const contactTexts = ['name', 'name_en', 'email', 'phone', 'company', 'department', 'title', 'url', 'address', 'memo'] as const
export const phoneLabels = ['mobile', 'work', 'home', 'fax', 'other'] as const

export function newContact(owner: Contact['owner'], source: Contact['source']): Contact {
  const reach = { name: null, name_en: null, email: null, emails: [], phone: null, phones: [] }
  const details = { company: null, department: null, title: null, url: null, address: null, memo: null, tags: [] }
  return { id: randomUUID(), owner, source, status: 'verified', favorite: false, use_count: 0, ...reach, ...details }
}

export const addressesOf = ({ email, emails }: Contact) => (email ? [email, ...emails] : emails)

/** Of all books, by id. */
export const contactsOf = perWorld(async (world): Promise<Map<string, Contact>> => {
  const { seedContacts } = await import('../../people/seeds/contacts')
  return new Map(seedContacts(employeesOf(world)).map((contact) => [contact.id, contact]))
})

/** Somebody's own book and, unless they are a guest, the shared one. */
export async function contactsVisibleTo(world: World, person: Person): Promise<Contact[]> {
  const contacts = await contactsOf(world)
  return [...contacts.values()].filter(({ owner }) => owner === person.tag || (owner === null && person.kind === 'internal'))
}

export function contactRecord({ owner, ...contact }: Contact) {
  return { ...contact, scope: owner === null ? 'shared' : 'personal' }
}

/** Tells everybody who can see the contact that it was added, changed or removed. */
export function announceContactChange(world: World, { owner }: Pick<Contact, 'owner'>): void {
  world.push(owner === null ? employeesOf(world).map(({ tag }) => tag) : [owner], { type: 'mail.contacts.changed' })
}
