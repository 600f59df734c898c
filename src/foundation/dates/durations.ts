export const minuteMs = 60_000
export const hourMs = 60 * minuteMs
/** For lengths. A day of the calendar is an hour shorter or longer when the clocks change: step through those with `addDays`. */
export const dayMs = 24 * hourMs
