import { addDays, toYmd } from '~/foundation/dates/local-days'

/** As the fields hold them: days as "2026-03-12", each empty while it is not set. */
interface ReportChoice {
  first: string
  last: string
  deviceId: string
}

export const localDateDaysAgo = (days: number): string => toYmd(addDays(new Date(), -days))

/** Without a zone, a text with a time of day is read in the device's own. */
const momentOf = (day: string, time: string) => day && new Date(`${day}T${time}`).toISOString()

/** Whole days of this device's calendar. */
export const queryOfChoice = ({ first, last, deviceId }: ReportChoice) => ({
  from: momentOf(first, '00:00:00.000'),
  to: momentOf(last, '23:59:59.999'),
  device_id: deviceId,
})
