import { hourMs } from './durations'

/** Korea keeps no summer time. */
const seoulOffsetMs = 9 * hourMs

/** The company's day, "2026-03-05", wherever the device is. */
export const seoulToday = (): string => new Date(Date.now() + seoulOffsetMs).toISOString().slice(0, 10)
