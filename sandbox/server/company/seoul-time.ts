/* The company's calendar is Seoul's, whatever the machine's zone. Korea keeps no summer time, so every day has the same length. */

export const minuteMs = 60_000
export const hourMs = 60 * minuteMs
export const dayMs = 24 * hourMs

const offsetMs = 9 * hourMs

/** "2026-03-05T15:30:00" */
export const seoulDateTime = (time: number) => new Date(time + offsetMs).toISOString().slice(0, 19)

/** "2026-03-05" */
export const seoulDay = (time: number) => seoulDateTime(time).slice(0, 10)

/** 0 is Sunday. */
export const seoulWeekday = (time: number) => new Date(time + offsetMs).getUTCDay()

/** When the day of that moment began. */
export const seoulMidnight = (time: number) => Math.floor((time + offsetMs) / dayMs) * dayMs - offsetMs

/** When that date begins; months count from 1, and a day beyond the month's end rolls over. */
export const seoulDate = (year: number, month: number, day: number) => Date.UTC(year, month - 1, day) - offsetMs
