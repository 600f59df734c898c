import { formatDateNumeric } from '~/foundation/format/time'

type Moment = string | number | null

/** "2026. 3. 5." */
export const analysisDay = (moment: Moment) => (moment === null ? '—' : formatDateNumeric(new Date(moment)))

/** "2026. 3. 5. 오후 2:07:09" */
export function analysisTime(moment: Moment): string {
  if (moment === null) return '—'
  const date = new Date(moment)
  const hour = date.getHours()
  const rest = [date.getMinutes(), date.getSeconds()].map((part) => String(part).padStart(2, '0')).join(':')
  return `${formatDateNumeric(date)} ${hour < 12 ? '오전' : '오후'} ${hour % 12 || 12}:${rest}`
}
