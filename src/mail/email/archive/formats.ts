/*
 * Turns the archive's raw values into text for the screen, each with a fallback for what it
 * doesn't know: '-' for a date or size, the path itself for a folder.
 */
import { formatHm, toYmd } from '~/foundation/dates/local-days'
import { formatBytes } from '~/foundation/format/bytes'

/** "2026.03.05 14:07" */
export function formatArchiveDate(written: string | null | undefined, dateOnly = false): string {
  // Null mustn't reach `new Date` as it is, for it would give a valid date, the start of 1970, in
  // place of '-'.
  const date = new Date(written ?? '')
  if (Number.isNaN(date.getTime())) return '-'
  const day = toYmd(date).replaceAll('-', '.')
  return dateOnly ? day : `${day} ${formatHm(date)}`
}

export const formatArchiveBytes = (bytes: number | undefined) => formatBytes(bytes, { decimals: [0, 1], unknown: '-', zero: '0B' })

const folderNames = new Map([
  ['INBOX', '받은편지함'],
  ['Sent', '보낸편지함'],
  ['Drafts', '임시보관함'],
  ['Trash', '휴지통'],
  ['Junk', '스팸함'],
  ['Archive', '보관'],
])

/**
 * The match is exact and minds the case: 'Sent' is translated, while 'sent' or a path such as
 * 'INBOX/Sent' is shown unchanged.
 */
export const archiveFolderName = (path: string) => folderNames.get(path) ?? path
