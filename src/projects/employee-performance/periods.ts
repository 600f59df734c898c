/* A period is a month in UTC, written "2026-03". */

export const isPeriod = (text: string) => /^\d{4}-\d{2}$/.test(text)

export const periodOf = (time: number) => new Date(time).toISOString().slice(0, 7)

export const currentPeriod = () => periodOf(Date.now())

export function shiftPeriod(period: string, months: number): string {
  return periodOf(new Date(0).setUTCFullYear(Number(period.slice(0, 4)), Number(period.slice(5)) - 1 + months, 1))
}

/** The review cycle that a month lies in: "2026-H1". Any other text stays as it is. */
export function halfYearLabel(period: string): string {
  if (!isPeriod(period)) return period
  return `${period.slice(0, 4)}-${Number(period.slice(5)) <= 6 ? 'H1' : 'H2'}`
}
