import {
  booleanOf,
  fieldOf,
  idOf,
  listOf,
  mapOf,
  numberOf,
  oneOf,
  optional,
  orElse,
  plainFileName,
  type Read,
  recordOf,
  recordOrDefaults,
  textOf,
} from '../json-fields'

const textOrNumberOf = (value: unknown) => textOf(value) ?? numberOf(value)
/** Milliseconds or an ISO text. */
const momentOf = orElse(textOrNumberOf, '')
/** Who holds the edit lock. */
const readEditor = recordOf({ name: '' })
/** For a list of which only the length is shown. */
const entriesOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])

/** An entry of the library: a file, picture, link, note or what another tool put there. */
export const readLibraryItem = recordOf({
  id: idOf,
  kind: 'file',
  /** Also the name that a download gets. */
  title: plainFileName,
  description: optional(textOf),
  body: optional(textOf),
  link_url: optional(textOf),
  file: optional(
    recordOf({
      url: '',
      mime: '',
      size: 0,
      thumb_url: optional(textOf),
      /** False for a file that another tool keeps. */
      owned: optional(booleanOf),
      duration_sec: optional(numberOf),
    }),
  ),
  /** The stored file that carries the content, its versions and its edit lock. */
  vault_file_id: optional(idOf),
  vault: optional(recordOf({ current_version_no: 1, version_count: 1, editing: optional(readEditor) })),
  owner_user_tag: '',
  created_at: momentOf,
  metadata: optional(mapOf(textOrNumberOf)),
  /** "org" is the company-wide box. */
  visibility: orElse(oneOf(['private', 'org']), 'private'),
  shares: recordOrDefaults({ count: 0, channels: entriesOf, users: entriesOf }),
  source: optional(recordOf({ plugin: textOf, ref_id: optional(idOf), ref_kind: optional(textOf) })),
  tags: listOf(textOf),
})
export type LibraryItem = Read<typeof readLibraryItem>

/** Where the next page begins, in whatever form the host likes; it is handed back as it came. */
const cursorOf = (value: unknown): unknown => (value === null || value === '' ? undefined : value)

export const readLibraryPage = recordOrDefaults({ items: listOf(readLibraryItem), next_before: optional(cursorOf) })
export type LibraryListPage = Read<typeof readLibraryPage>

export const readLibraryCollection = recordOf({ id: idOf, name: '' })
export type LibraryCollection = Read<typeof readLibraryCollection>

/** A file that the user keeps on the host. */
export const readFileVaultFile = recordOf({
  id: idOf,
  name: plainFileName,
  mime: '',
  /** Bytes of the current version. */
  size: 0,
  /** How it came in: "mail", "upload", "channel", "copy" or another text. */
  source: '',
  updated_at: momentOf,
  /** In how many channels the file is shared. */
  share_count: 0,
  editing: orElse(readEditor, null),
})
export type FileVaultFile = Read<typeof readFileVaultFile>

const readFileVaultVersion = recordOf({
  id: idOf,
  version_no: numberOf,
  size: 0,
  /** For an uploaded version the name of the uploaded file. */
  comment: plainFileName,
  created_at: momentOf,
  is_current: false,
})
export type FileVaultVersion = Read<typeof readFileVaultVersion>

/** Of the answer for one file. */
export const readFileVaultVersions = fieldOf('versions', listOf(readFileVaultVersion))
