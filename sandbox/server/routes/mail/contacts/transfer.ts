/*
 * Imports contacts from a file's text or from stored business cards, and exports the visible ones.
 * Both imports turn their input into fields and pass them to take, which compares each entry with
 * one owner's book and creates, extends or skips. Matching uses the identities that also find
 * duplicates, so a repeated import recognises its own contacts.
 */
import { isDeepStrictEqual } from 'node:util'
import type { FastifyRequest } from 'fastify'
import { announceContactChange, type Contact, contactRecord, contactsOf, contactsVisibleTo, newContact } from '../../../company/contacts'
import type { Context } from '../../../context'
import { csvType } from '../../../csv'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, textOf } from '../../../request-fields'
import { sharedStoreOf } from '../../shell/shared-plugin-data'
import { identitiesOf, joined } from './duplicates'
import { readContactTable, writeContactTable } from './table'
import { isVCard, readVCards, writeVCards } from './vcard'
import { changed, isSomebody, ownerAsked } from './writing'

/**
 * With phone 02 and mobile 010 the mobile becomes a second number; without a phone it becomes the
 * main one and phones stays empty.
 */
function fieldsOfBusinessCard(card: Fields): Fields {
  const { phone, mobile, notes } = card
  return { ...card, phone: phone || mobile, phones: phone && mobile ? [{ value: mobile, label: 'mobile' }] : [], memo: notes }
}

/** Somebody with neither address nor number is known again by name and company. */
function importKeysOf(contact: Contact): string[] {
  const identities = identitiesOf(contact)
  // A number without a name gives no identity either, which is why the phone is part of this key.
  return identities.length > 0 ? identities : [JSON.stringify([contact.name, contact.name_en, contact.phone, contact.company])]
}

export function transferRoutes({ app, world, asker }: Context): void {
  /** Whom the book knows already gains what is new about them; with nothing new the entry is skipped. */
  async function take(request: FastifyRequest, entries: Fields[], source: Contact['source']) {
    const fields = fieldsOf(request.body)
    const owner = ownerAsked(asker(request), fields)
    const stored = await contactsOf(world)
    // A preview works on a copy of the map. Copying the map alone is enough, because the steps
    // below replace contacts and do not alter them.
    const contacts = fields.dry_run === true ? new Map(stored) : stored
    const idOf = new Map<string, string>()
    // Indexes what it stores, so a person who appears twice in one file is matched with their
    // first entry and not created again.
    const keep = (contact: Contact) => {
      contacts.set(contact.id, contact)
      for (const key of importKeysOf(contact)) idOf.set(key, contact.id)
    }
    // Only the chosen owner's book is searched; the same person in another book does not count as
    // known. Setting a key that the map has already does not prolong this loop.
    for (const contact of contacts.values()) if (contact.owner === owner) keep(contact)

    const counts = { parsed: entries.length, created: 0, updated: 0, skipped: 0 }
    for (const entry of entries) {
      const offered = changed(newContact(owner, source), entry)
      const known = importKeysOf(offered)
        .map((key) => contacts.get(idOf.get(key) ?? ''))
        .find(Boolean)
      // What is known wins over what is offered. A contact that was collected automatically also
      // takes the source of this import and becomes verified, so it counts as updated even if
      // nothing else is new.
      const next = known ? joined(known.source === 'auto' ? { ...known, source, status: 'verified' } : known, offered) : offered
      // For a new contact known is undefined, so only isSomebody can cause a skip.
      if (!isSomebody(offered) || isDeepStrictEqual(next, known)) {
        counts.skipped += 1
        continue
      }
      counts[known ? 'updated' : 'created'] += 1
      keep(next)
    }
    // True unless this is a preview. One announcement covers the whole import.
    if (contacts === stored) announceContactChange(world, { owner })
    return counts
  }

  app.post('/api/v1/mail/contacts/import', async (request) => {
    const text = textOf(fieldsOf(request.body).data) ?? ''
    // The client decodes the file as UTF-8, which leaves these where it was something else.
    if (text.includes('\uFFFD') || text.includes('\0')) throw new Refusal(400, 'UTF-8 로 저장된 파일만 가져올 수 있습니다.')
    // The text's beginning decides the format, and what does not open as a vCard is read as CSV.
    const format = isVCard(text) ? 'vcard' : 'csv'
    return { format, ...(await take(request, format === 'vcard' ? readVCards(text) : readContactTable(text), 'import')) }
  })

  app.post('/api/v1/mail/contacts/import/business-cards', async (request) => {
    const entries = [...sharedStoreOf(world, 'business-card').entries.values()]
    // Deleted cards stay in the store with a deleted_at, and other kinds of entries have other
    // keys.
    const cards = entries.filter(({ key, deleted_at }) => key.startsWith('card:') && !deleted_at)
    return take(
      request,
      cards.map(({ value }) => fieldsOfBusinessCard(fieldsOf(value))),
      'card',
    )
  })

  app.get('/api/v1/mail/contacts/export', async (request) => {
    const { format, scope } = fieldsOf(request.query)
    const contacts = (await contactsVisibleTo(world, asker(request))).filter((contact) => !scope || contactRecord(contact).scope === scope)
    // Any format other than "csv", or none, gives vCards.
    const file =
      format === 'csv'
        ? { data: writeContactTable(contacts), mime: csvType, filename: 'contacts.csv' }
        : { data: writeVCards(contacts), mime: 'text/vcard; charset=utf-8', filename: 'contacts.vcf' }
    return { ...file, count: contacts.length }
  })
}
