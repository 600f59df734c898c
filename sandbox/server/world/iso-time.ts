/** The text that times cross the wire as; null stands for a time that never was. */
export function isoTime(time: number): string
export function isoTime(time: number | null | undefined): string | null
export function isoTime(time: number | null | undefined): string | null {
  return time ? new Date(time).toISOString() : null
}
