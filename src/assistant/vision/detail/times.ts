import { formatDateNumeric, formatDateTimeLong, formatDateTimeNumeric } from '~/foundation/format/time'

/** A time from a file or an agent may be none; it is then shown as it was written. */
const readable = (format: (ms: number) => string) => (text: string) => {
  const ms = Date.parse(text)
  return Number.isNaN(ms) ? text : format(ms)
}

/** "2026. 3. 5." */
export const dayOnly = readable((ms) => formatDateNumeric(new Date(ms)))
/** "2026년 3월 5일 오전 09:05" */
export const fullTime = readable(formatDateTimeLong)
/** "3. 5. 오전 09:05" */
export const shortTime = readable(formatDateTimeNumeric)
