import { idOf, listOf, numberOf, optional, orElse, plainFileName, type Read, recordOf, textOf, textOrNull } from '../json-fields'
import { readMailAddress } from './mail'

const row = {
  id: idOf,
  subject: '',
  from: orElse(readMailAddress, null),
  /** Also the cursor for the next page. */
  date: '',
  has_attach: false,
  /** The mail server no longer has it. */
  origin_deleted: false,
}

export const readMailArchiveRow = recordOf(row)

export const readMailArchiveEntry = recordOf({
  ...row,
  /** Every folder that it was seen in. */
  folders: listOf(recordOf({ folder: textOf, uid: 0, deleted: false })),
  attachments: listOf(recordOf({ index: numberOf, filename: plainFileName, size: optional(numberOf) })),
  /** Cleaned by the server, with its pictures marked. */
  html: '',
  has_remote_images: false,
})

export const readArchiveStats = recordOf({ count: numberOf, bytes: optional(numberOf), oldest: textOrNull, deleted: 0 })

export type MailArchiveRow = Read<typeof readMailArchiveRow>
export type MailArchiveEntry = Read<typeof readMailArchiveEntry>
export type ArchiveStats = Read<typeof readArchiveStats>
