/**
 * Turns scores into text, without fractions and with negative values shown as 0.
 */
const wholePart = (value: number) => Math.max(0, Math.floor(value))

/** "00042", as arcades count. */
export const padScore = (value: number, digits = 5): string => String(wholePart(value)).padStart(digits, '0')

/** "12,340" */
export const formatScore = (value: number): string => wholePart(value).toLocaleString()
