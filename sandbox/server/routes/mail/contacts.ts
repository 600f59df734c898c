/*
 * Serves the mail's address books over HTTP: listing, suggesting, creating, changing, approving
 * and deleting contacts. Reads start from what contactsVisibleTo yields for the asker, while
 * writes go to the map from contactsOf, which the routes share. Creating, changing and approving
 * build a new contact object and hand it to keep, which checks the address, stores and announces.
 * Deleting bypasses keep and does its own removal and announcement.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { announceContactChange, type Contact, contactRecord, contactsOf, contactsVisibleTo } from '../../company/contacts'
import { currentUnits, membersOf } from '../../company/organisation'
import { refuseGuests } from '../../company/rights'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { type Fields, fieldsOf, limitOf, textOf } from '../../request-fields'

/**
 * Only these can be set by a request; a url or memo that is sent along is ignored.
 */
const writtenTexts = ['email', 'name', 'company', 'department', 'title', 'phone'] as const

/**
 * Holds plain values only, so spreading it shares nothing between contacts. The arrays are made
 * afresh for each new contact instead.
 */
const emptyContact = {
  favorite: false,
  name: null,
  name_en: null,
  email: null,
  phone: null,
  company: null,
  department: null,
  title: null,
  url: null,
  address: null,
  memo: null,
  use_count: 0,
}

/** The contact with the texts that the request carries; the others stay. */
function withTexts(contact: Contact, fields: Fields): Contact {
  // Works on a copy, so that the refusal below leaves the stored contact as it was.
  const changed = { ...contact }
  // An absent field keeps its value, but one sent blank is cleared: a phone of two spaces is
  // trimmed to nothing and becomes null.
  for (const name of writtenTexts) if (name in fields) changed[name] = textOf(fields[name])?.trim() || null
  if (!changed.email && !changed.name) throw new Refusal(400, '이름이나 이메일이 필요합니다.')
  return changed
}

/**
 * Without q this is the empty string, which every contact matches.
 */
const queryOf = (fields: Fields) => textOf(fields.q)?.trim().toLowerCase() ?? ''
const matches = ({ email, name, company, department }: Contact, query: string) =>
  [email, name, company, department].join('\n').toLowerCase().includes(query)
const scopeOf = (contact: Contact) => contactRecord(contact).scope

/** The address books, as the mail's recipient fields use them. */
export function routes({ app, world, asker }: Context): void {
  // A contact that exists but is not visible to the asker gets the same 404 as an unknown id.
  async function contactAsked(request: FastifyRequest): Promise<Contact> {
    const contact = (await contactsVisibleTo(world, asker(request))).find(({ id }) => id === fieldsOf(request.params).id)
    if (!contact) throw new Refusal(404, '연락처를 찾을 수 없습니다.')
    return contact
  }

  async function keep(contact: Contact) {
    const contacts = await contactsOf(world)
    const { id, owner, email } = contact
    // An address has to be unique within one owner's book only, so a personal and a shared contact
    // may have the same one.
    const isTaken = [...contacts.values()].some((other) => other.id !== id && other.owner === owner && other.email === email)
    // A contact that already shares its address can still be edited while that address stays the
    // same. A new contact has no stored address to compare, so a taken one is refused.
    if (email && isTaken && contacts.get(id)?.email !== email) throw new Refusal(409, '이미 주소록에 있는 이메일입니다.')
    contacts.set(id, contact)
    announceContactChange(world, contact)
    return { contact: contactRecord(contact) }
  }

  app.get('/api/v1/mail/contacts', async (request) => {
    const fields = fieldsOf(request.query)
    // Contacts without a name are sorted in by their address.
    const contacts = (await contactsVisibleTo(world, asker(request)))
      .filter((contact) => (!fields.scope || scopeOf(contact) === fields.scope) && matches(contact, queryOf(fields)))
      .sort((a, b) => (a.name ?? a.email ?? '').localeCompare(b.name ?? b.email ?? '', 'ko'))
    return { contacts: contacts.map(contactRecord) }
  })

  app.get('/api/v1/mail/contacts/suggest', async (request) => {
    const person = asker(request)
    const fields = fieldsOf(request.query)
    const [query, limit] = [queryOf(fields), limitOf(fields.limit, 8)]
    const found = (await contactsVisibleTo(world, person))
      .filter((contact) => contact.email && matches(contact, query))
      .sort((a, b) => b.use_count - a.use_count)
      .map(contactRecord)
    // The limit applies to each book separately, after the sorting by use, so a full personal book
    // cannot crowd out the shared one.
    const inBook = (book: string) => found.filter(({ scope }) => scope === book).slice(0, limit)
    // People of another kind than internal get an empty list of teams.
    const teams = (person.kind === 'internal' ? currentUnits(world) : [])
      .filter(({ kind, name }) => kind === 'team' && name.toLowerCase().includes(query))
      .map((team) => {
        const members = membersOf(world, team).map(({ email, name, tag }) => ({ email, name, user_tag: tag }))
        return { id: team.id, name: team.name, member_count: members.length, members }
      })
    return { personal: inBook('personal'), shared: inBook('shared'), teams: teams.slice(0, limit) }
  })

  app.post('/api/v1/mail/contacts', async (request) => {
    const person = asker(request)
    const fields = fieldsOf(request.body)
    if (fields.scope === 'shared') refuseGuests(person)
    // A null owner marks the shared book; any scope other than "shared" ends up in the asker's
    // own.
    const owner = fields.scope === 'shared' ? null : person.tag
    const blank: Contact = {
      ...emptyContact,
      id: randomUUID(),
      owner,
      source: 'manual',
      status: 'verified',
      emails: [],
      phones: [],
      tags: [],
    }
    return keep(withTexts(blank, fields))
  })

  app.patch('/api/v1/mail/contacts/:id', async (request) => keep(withTexts(await contactAsked(request), fieldsOf(request.body))))

  // The address is unchanged here, so the duplicate check in keep lets it pass.
  app.post('/api/v1/mail/contacts/:id/approve', async (request) => keep({ ...(await contactAsked(request)), status: 'verified' }))

  app.delete('/api/v1/mail/contacts/:id', async (request) => {
    // Read before the removal, because the announcement still needs the contact.
    const contact = await contactAsked(request)
    const contacts = await contactsOf(world)
    contacts.delete(contact.id)
    announceContactChange(world, contact)
    return { ok: true }
  })
}
