import { formatMonthDay } from '~/foundation/dates/labels'
import { isSameDay } from '~/foundation/dates/local-days'
import { formatDateTimeLong, formatHalfDayTime } from '~/foundation/format/time'
import type { MailAddress } from '~/platform/bridge/tool-records/mail'

/** "한지우 <jiwoo@firm.example>", or the bare address. */
export function formatMailAddress(address: MailAddress | null | undefined): string {
  if (!address) return ''
  return address.name ? `${address.name} <${address.addr}>` : address.addr
}

export const formatMailAddressList = (addresses: readonly MailAddress[]) => addresses.map(formatMailAddress).join(', ')

export const mailSenderLabel = ({ from }: { from?: MailAddress | null }) => (from ? from.name || from.addr : '(보낸사람 없음)')

export const mailSubjectLabel = ({ subject }: { subject: string }) => subject || '(제목 없음)'

/** "2026년 3월 7일 오후 03:07"; empty for what is no date. */
export function formatMailDateTime(date: string | null | undefined): string {
  const ms = Date.parse(date ?? '')
  return Number.isNaN(ms) ? '' : formatDateTimeLong(ms)
}

/** "오후 03:07" today, "3월 7일" this year, else "24년 3월 7일"; empty for what is no date. */
export function formatListDate(written: string | null | undefined, now = new Date()): string {
  const date = new Date(written ?? '')
  if (Number.isNaN(date.getTime())) return ''
  if (isSameDay(date, now)) return formatHalfDayTime(date)
  const year = date.getFullYear() === now.getFullYear() ? '' : `${String(date.getFullYear()).slice(-2)}년 `
  return year + formatMonthDay(date)
}
