/** The Korean public holidays by day key. The government adds substitute days late; what is not listed is an ordinary day. */
const publicHolidays: Readonly<Record<string, string>> = {
  '2026-01-01': '신정',
  '2026-02-16': '설날 연휴',
  '2026-02-17': '설날',
  '2026-02-18': '설날 연휴',
  '2026-03-01': '삼일절',
  '2026-03-02': '대체공휴일',
  '2026-05-05': '어린이날',
  '2026-05-24': '부처님오신날',
  '2026-05-25': '대체공휴일',
  '2026-06-06': '현충일',
  '2026-08-15': '광복절',
  '2026-08-17': '대체공휴일',
  '2026-09-24': '추석 연휴',
  '2026-09-25': '추석',
  '2026-09-26': '추석 연휴',
  '2026-10-03': '개천절',
  '2026-10-05': '대체공휴일',
  '2026-10-09': '한글날',
  '2026-12-25': '성탄절',
  '2027-01-01': '신정',
  '2027-02-06': '설날 연휴',
  '2027-02-07': '설날',
  '2027-02-08': '설날 연휴',
  '2027-03-01': '삼일절',
  '2027-05-05': '어린이날',
  '2027-05-13': '부처님오신날',
  '2027-06-06': '현충일',
  '2027-08-15': '광복절',
  '2027-09-14': '추석 연휴',
  '2027-09-15': '추석',
  '2027-09-16': '추석 연휴',
  '2027-10-03': '개천절',
  '2027-10-09': '한글날',
  '2027-12-25': '성탄절',
}

export function holidayName(dayKey: string): string | null {
  return publicHolidays[dayKey] ?? null
}

/** Whether the calendar date is a Saturday or Sunday, wherever the device is. False for a text that names no date. */
export function isWeekendKst(dayKey: string): boolean {
  const midnight = `${dayKey}T00:00:00.000Z`
  const date = new Date(midnight)
  // A day such as 30 February would roll over into March.
  if (Number.isNaN(date.getTime()) || date.toISOString() !== midnight) return false
  return [0, 6].includes(date.getUTCDay())
}

/** Whether people are off: a weekend or a public holiday. */
export function isRestDay(dayKey: string): boolean {
  return isWeekendKst(dayKey) || holidayName(dayKey) !== null
}
