/** How far the seeded entries and the hall of fame reach back. */
export const daysOfHistory = 42

/** When a day, "2026-03-05", begins in Seoul. */
export const startOf = (day: string) => Date.parse(`${day}T00:00:00+09:00`)

export const entryKey = (tag: string, day: string) => `${day} ${tag}`
