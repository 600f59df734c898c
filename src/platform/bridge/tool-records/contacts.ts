import { idOf, listOf, oneOf, orElse, type Read, recordOf, recordOrDefaults, textOf, textOrNull } from '../json-fields'

export const readContactRecord = recordOf({
  id: idOf,
  scope: orElse(oneOf(['personal', 'shared']), 'personal'),
  /** "auto" was collected from mail, "card" comes from a business card. */
  source: orElse(oneOf(['manual', 'auto', 'import', 'card']), 'manual'),
  /** "pending" was collected, and nobody has approved it yet. */
  status: orElse(oneOf(['pending', 'verified']), 'verified'),
  favorite: false,
  name: textOrNull,
  name_en: textOrNull,
  email: textOrNull,
  emails: listOf(textOf),
  phone: textOrNull,
  phones: listOf(recordOf({ label: orElse(oneOf(['mobile', 'work', 'home', 'fax', 'other']), 'other'), value: textOf })),
  company: textOrNull,
  department: textOrNull,
  title: textOrNull,
  url: textOrNull,
  address: textOrNull,
  memo: textOrNull,
  tags: listOf(textOf),
  /** How many mails were exchanged with the address. */
  use_count: 0,
})

const readTeamSuggestion = recordOf({
  id: idOf,
  name: '',
  member_count: 0,
  members: listOf(recordOf({ email: '', name: textOrNull, user_tag: textOrNull })),
})

export const readContactSuggestions = recordOrDefaults({
  personal: listOf(readContactRecord),
  shared: listOf(readContactRecord),
  teams: listOf(readTeamSuggestion),
})

/** `format` is "vcard" for a vCard file; anything else means CSV. */
export const readContactImport = recordOrDefaults({ format: '', parsed: 0, created: 0, updated: 0, skipped: 0 })

export const readContactExport = recordOf({ data: '', mime: 'text/plain', filename: textOf, count: 0 })

export type ContactRecord = Read<typeof readContactRecord>
export type TeamSuggestion = Read<typeof readTeamSuggestion>
export type ContactSuggestions = Read<typeof readContactSuggestions>
export type ContactImport = Read<typeof readContactImport>
export type ContactExport = Read<typeof readContactExport>
export type ContactFileFormat = 'vcf' | 'csv'
export type ContactPhone = ContactRecord['phones'][number]

/** What a write may carry, with null for a text left empty. */
export type ContactFields = Partial<Omit<ContactRecord, 'id' | 'scope' | 'source' | 'status' | 'use_count'>>
