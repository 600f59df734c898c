/*
 * Serves the address books over HTTP, from listing and suggesting to merging duplicates, and has
 * transferRoutes add import and export. Contacts named in a request are looked up by contactAsked
 * among those visible to the asker. Creating, changing, promoting and approving then end in keep,
 * which checks the address, stores and announces. Merging and deleting write to the shared map
 * themselves. Deleting also tells the collector, so that later mail does not bring the address
 * back.
 */
import type { FastifyRequest } from 'fastify'
import { announceContactChange, type Contact, contactRecord, contactsOf, contactsVisibleTo, newContact } from '../../../company/contacts'
import { currentUnits, membersOf } from '../../../company/organisation'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, limitOf, textOf, textsOf } from '../../../request-fields'
import type { World } from '../../../world/world'
import { collectorOf } from './collecting'
import { duplicateGroups, joined } from './duplicates'
import { transferRoutes } from './transfer'
import { ownerAsked, withFields } from './writing'

const queryOf = (fields: Fields) => textOf(fields.q)?.trim().toLowerCase() ?? ''
/**
 * The query must be in lower case already, as queryOf returns it. Missing texts join as empty
 * strings, so a null never matches the word "null".
 */
const matches = ({ email, name, company, department }: Contact, query: string) =>
  [email, name, company, department].join('\n').toLowerCase().includes(query)
const scopeOf = (contact: Contact) => contactRecord(contact).scope

/** A list of 1,100 partners that somebody has imported into the shared book. */
async function addPartners(world: World): Promise<void> {
  // These go straight into the map, without the address check and the announcement in keep.
  const contacts = await contactsOf(world)
  for (let number = 1; number <= 1100; number += 1) {
    // Number 7 becomes 0007, so that sorting the names as text also sorts them by number.
    const place = String(number).padStart(4, '0')
    const contact = {
      ...newContact(null, 'import'),
      name: `협력사 ${place}`,
      email: `office-${place}@partners.example`,
      company: '전국 협력사',
    }
    contacts.set(contact.id, contact)
  }
}

/** The address books, as their own tool and the mail's recipient fields use them. */
export function routes(context: Context): void {
  const { app, world, asker, onGrowth } = context
  transferRoutes(context)
  // Registered only; the partners are added when the growth callback runs, not at start.
  onGrowth(() => addPartners(world))

  // The id comes from the path unless the caller passes one, as merging does with ids from the
  // body.
  async function contactAsked(request: FastifyRequest, askedId = fieldsOf(request.params).id): Promise<Contact> {
    const contact = (await contactsVisibleTo(world, asker(request))).find(({ id }) => id === askedId)
    if (!contact) throw new Refusal(404, '연락처를 찾을 수 없습니다.')
    return contact
  }

  async function keep(contact: Contact) {
    const contacts = await contactsOf(world)
    const { id, owner, email } = contact
    // Compares within one owner's book, and no await stands between this check and the storing, so
    // no other request can take the address in between.
    const isTaken = [...contacts.values()].some((other) => other.id !== id && other.owner === owner && other.email === email)
    // Skipped for a contact without an address, and for one whose stored address is not being
    // changed.
    if (email && isTaken && contacts.get(id)?.email !== email) throw new Refusal(409, '이미 주소록에 있는 이메일입니다.')
    contacts.set(id, contact)
    announceContactChange(world, contact)
    return { contact: contactRecord(contact) }
  }

  app.get('/api/v1/mail/contacts', async (request) => {
    const fields = fieldsOf(request.query)
    // The filters add up, and one that the query leaves out lets everything pass.
    const contacts = (await contactsVisibleTo(world, asker(request)))
      .filter((contact) => (!fields.scope || scopeOf(contact) === fields.scope) && matches(contact, queryOf(fields)))
      .filter(({ source, favorite }) => (!fields.source || source === fields.source) && (!fields.favorite || favorite))
      .filter(({ tags }) => !fields.tag || tags.some((tag) => tag === fields.tag))
      .sort((a, b) => (a.name ?? a.email ?? '').localeCompare(b.name ?? b.email ?? '', 'ko'))
    // A missing or unreadable offset counts as 0. With 1,100 matches and a limit of 1000, an
    // offset of 1000 slices from 1000 to 2000 and gives the last 100.
    const offset = Number(fields.offset) || 0
    return { contacts: contacts.slice(offset, offset + limitOf(fields.limit, 1000, 1000)).map(contactRecord) }
  })

  app.get('/api/v1/mail/contacts/suggest', async (request) => {
    const person = asker(request)
    const fields = fieldsOf(request.query)
    const [query, limit] = [queryOf(fields), limitOf(fields.limit, 8)]
    // Contacts without an address are left out, since a recipient field could not use them.
    // Sorting by use comes before the cut to the limit, so the most used ones survive it.
    const found = (await contactsVisibleTo(world, person))
      .filter((contact) => contact.email && matches(contact, query))
      .sort((a, b) => b.use_count - a.use_count)
      .map(contactRecord)
    const inBook = (book: string) => found.filter(({ scope }) => scope === book).slice(0, limit)
    const teams = (person.kind === 'internal' ? currentUnits(world) : [])
      .filter(({ kind, name }) => kind === 'team' && name.toLowerCase().includes(query))
      .map((team) => {
        const members = membersOf(world, team).map(({ email, name, tag }) => ({ email, name, user_tag: tag }))
        return { id: team.id, name: team.name, member_count: members.length, members }
      })
    return { personal: inBook('personal'), shared: inBook('shared'), teams: teams.slice(0, limit) }
  })

  app.post('/api/v1/mail/contacts', async (request) => {
    const fields = fieldsOf(request.body)
    return keep(withFields(newContact(ownerAsked(asker(request), fields), 'manual'), fields))
  })

  // Groups are formed over everything the asker sees, so a personal contact can be grouped with a
  // shared one.
  app.get('/api/v1/mail/contacts/duplicates', async (request) => ({
    groups: duplicateGroups(await contactsVisibleTo(world, asker(request))).map((group) => group.map(contactRecord)),
  }))

  app.post('/api/v1/mail/contacts/merge', async (request) => {
    // A missing primary_id becomes null, which keeps contactAsked from using its default, matches
    // no contact and so leads to a 404.
    const { primary_id = null, ids } = fieldsOf(request.body)
    const kept = await contactAsked(request, primary_id)
    // Every contact is looked up before any is deleted, so one unknown id refuses the merge and
    // leaves the books unchanged. The kept contact is skipped if it is listed too, or its
    // use_count would be added to itself.
    const others = await Promise.all(textsOf(ids).flatMap((id) => (id === kept.id ? [] : contactAsked(request, id))))
    const contacts = await contactsOf(world)
    for (const { id } of others) contacts.delete(id)
    // The id and owner of the kept contact stay. Its own texts win, then those of the others in
    // the order of the request.
    contacts.set(kept.id, others.reduce(joined, kept))
    // Announced one by one, because the merged contacts may belong to different books.
    for (const contact of [kept, ...others]) announceContactChange(world, contact)
    return { ok: true }
  })

  // Unlike approving, this also turns the source into manual, so a collected contact no longer
  // counts as automatic.
  app.post('/api/v1/mail/contacts/:id/promote', async (request) =>
    keep({ ...(await contactAsked(request)), source: 'manual', status: 'verified' }),
  )

  app.patch('/api/v1/mail/contacts/:id', async (request) => keep(withFields(await contactAsked(request), fieldsOf(request.body))))

  app.post('/api/v1/mail/contacts/:id/approve', async (request) => keep({ ...(await contactAsked(request)), status: 'verified' }))

  app.delete('/api/v1/mail/contacts/:id', async (request) => {
    const contact = await contactAsked(request)
    const contacts = await contactsOf(world)
    contacts.delete(contact.id)
    // Remembered for the person who deletes, and for every address of the contact, not just the
    // main one.
    collectorOf(world).forget(asker(request), contact)
    announceContactChange(world, contact)
    return { ok: true }
  })
}
