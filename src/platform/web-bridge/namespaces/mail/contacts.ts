/*
 * Turns address book calls into requests to the server's contact endpoints. Creating, changing,
 * promoting and listing unwrap the answer by its field name, while the other calls hand the answer
 * on as it came. An id that becomes part of a path goes through the apiPath tag, which encodes it.
 */
import type { MailContactsBridge } from '~/platform/bridge/namespaces/mail'
import { apiFetch, restGet, restPatch, restPost } from '~/platform/rest'
import { pickList, pickRecord } from '../../answers'
import { apiPath } from '../../api-path'

export const contacts: Omit<MailContactsBridge, 'exportSave' | 'approve'> = {
  suggest: (text, limit) => restGet('/api/v1/mail/contacts/suggest', { q: text, limit }),
  list: async (scope) => pickList(await restGet('/api/v1/mail/contacts', { scope }), 'contacts'),
  search: (filter) => {
    // The spread comes first so that favorite can be replaced: true becomes '1', false stays
    // false. Falsy values are then dropped, so { q: '', limit: 5, offset: 0, favorite: false }
    // asks for limit=5 alone.
    const asked = Object.entries({ ...filter, favorite: filter.favorite && '1' }).filter(([, value]) => value)
    return restGet('/api/v1/mail/contacts', Object.fromEntries(asked))
  },
  create: async (contact) => pickRecord(await restPost('/api/v1/mail/contacts', contact), 'contact'),
  update: async (id, patch) => pickRecord(await restPatch(apiPath`/mail/contacts/${id}`, patch), 'contact'),
  delete: (id) => apiFetch(apiPath`/mail/contacts/${id}`, { method: 'DELETE' }),
  promote: async (id) => pickRecord(await apiFetch(apiPath`/mail/contacts/${id}/promote`, { method: 'POST' }), 'contact'),
  duplicates: () => restGet('/api/v1/mail/contacts/duplicates'),
  merge: (primaryId, otherIds) => restPost('/api/v1/mail/contacts/merge', { primary_id: primaryId, ids: otherIds }),
  import: (request) => restPost('/api/v1/mail/contacts/import', request),
  importBusinessCards: (scope, dryRun) => restPost('/api/v1/mail/contacts/import/business-cards', { scope, dry_run: dryRun }),
  export: (format, scope) => restGet('/api/v1/mail/contacts/export', { format, scope }),
}
