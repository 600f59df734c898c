import { dayMs } from '~/foundation/dates/durations'
import { toYmd } from '~/foundation/dates/local-days'
import { formatDateNumeric, formatHalfDayTime } from '~/foundation/format/time'
import type { ChannelLogEntry } from '~/platform/bridge/tool-records/mail-settings'
import { formatAttachmentSize } from '../../compose/attachments/attachment-size'

/** As the file was shown when it was attached. */
export const formatShareLinkSize = formatAttachmentSize

/** A day that has begun counts. */
export function formatShareLinkExpiry(expiresAt: string, now = Date.now()): string {
  const leftMs = Date.parse(expiresAt) - now
  return leftMs > 0 ? `${Math.ceil(leftMs / dayMs)}일 남음` : '만료'
}

/** "2026. 3. 5."; empty for what is no date. */
export function formatDownloadDate(time: string): string {
  const date = new Date(time)
  return Number.isNaN(date.getTime()) ? '' : formatDateNumeric(date)
}

/** "03. 05. 오후 02:07"; empty for what is no date. */
export function formatSendTime(time: string): string {
  const date = new Date(time)
  if (Number.isNaN(date.getTime())) return ''
  const [, month, day] = toYmd(date).split('-')
  return `${month}. ${day}. ${formatHalfDayTime(date)}`
}

export function formatRecipients({ recipients, recipient_count }: Pick<ChannelLogEntry, 'recipients' | 'recipient_count'>): string {
  const unlisted = recipient_count - recipients.length
  return recipients.join(', ') + (unlisted > 0 ? ` 외 ${unlisted}명` : '')
}
