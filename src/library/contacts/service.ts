/*
 * Carries the address book's calls to the mail API and the auto-collect choice to the host's
 * preferences. Records, duplicate groups and the results of imports and exports pass through
 * readers before they are returned, so callers work with typed values. Deleting, merging, saving
 * an export and writing the preference hand on the answer as it comes.
 */
import { loadContacts, mailApi } from '~/mail/email/service'
import { hostPart } from '~/platform/bridge/host-part'
import { fieldsOf, listOf, mustRead } from '~/platform/bridge/json-fields'
import type { ContactScope } from '~/platform/bridge/namespaces/mail'
import {
  type ContactFields,
  type ContactFileFormat,
  type ContactRecord,
  readContactExport,
  readContactImport,
  readContactRecord,
} from '~/platform/bridge/tool-records/contacts'

const scopes: ContactScope[] = ['personal', 'shared']
/**
 * Used for both reading and writing. The read asks for 'contacts.' and picks this key from the
 * answer, so the key has to keep that beginning.
 */
const autoCollectKey = 'contacts.autoCollect'

/**
 * Asks for the API at each call, so that importing this module does not need it yet.
 */
const book = () => mailApi().contacts
const readContacts = listOf(readContactRecord)
const storedContact = (answer: unknown) => mustRead(readContactRecord, answer)

/** The contact as it is stored now, or as given when it is gone. */
export const newestOf = async (contact: ContactRecord) => (await loadContacts()).find(({ id }) => id === contact.id) ?? contact

/**
 * The scope stands after the spread and so wins over one that fields might carry.
 */
export const createContact = async (scope: ContactScope, fields: ContactFields) => storedContact(await book().create({ ...fields, scope }))

export const updateContact = async (id: string, fields: ContactFields) => storedContact(await book().update(id, fields))

export const deleteContact = (id: string) => book().delete(id)

export const promoteContact = async (id: string) => storedContact(await book().promote(id))

/** A merge deletes all but one: it must neither take the company's contact away nor publish a private one. */
export async function findDuplicates(): Promise<ContactRecord[][]> {
  const groups = listOf(readContacts)(fieldsOf(await book().duplicates()).groups)
  // Splits a group by scope: two personal contacts and a shared one become a group of two and a
  // group of one. The filter below then drops the single one, as it has nothing to merge with.
  const ofOneBook = groups.flatMap((group) => scopes.map((scope) => group.filter((contact) => contact.scope === scope)))
  return ofOneBook.filter((group) => group.length > 1)
}

export const mergeContacts = (keptId: string, otherIds: string[]) => book().merge(keptId, otherIds)

export const importContactFile = async (data: string, scope: ContactScope, { dryRun }: { dryRun: boolean }) =>
  readContactImport(await book().import({ data, scope, dry_run: dryRun }))

/** Null when there is no card to copy. */
export async function importBusinessCardContacts(scope: ContactScope) {
  // A first call with true finds out whether anything was parsed; if not, the second call is never
  // made. Otherwise the result returned is that of the second call.
  const { parsed } = readContactImport(await book().importBusinessCards(scope, true))
  return parsed ? readContactImport(await book().importBusinessCards(scope, false)) : null
}

export const fetchContactFile = async (format: ContactFileFormat, scope?: ContactScope) =>
  mustRead(readContactExport, await book().export(format, scope))

export const saveContactFile = (format: ContactFileFormat, scope?: ContactScope) => book().exportSave(format, scope)

/**
 * Only a stored false means off; a missing key reads as on.
 */
export const readAutoCollect = async () => (await hostPart('prefs').get('contacts.'))[autoCollectKey] !== false

export const writeAutoCollect = async (isOn: boolean) => hostPart('prefs').set({ [autoCollectKey]: isOn })
