import { dayMs } from '~/foundation/dates/durations'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'

const soonMs = 7 * dayMs

/** How many passwords are to be replaced within a week, or should have been by now. */
export function rotationDueCount(entries: readonly VaultEntry[], now: number): number {
  return entries.filter(({ lastRotatedAt, rotationIntervalDays }) => {
    if (!lastRotatedAt || !rotationIntervalDays) return false
    return Date.parse(lastRotatedAt) + rotationIntervalDays * dayMs <= now + soonMs
  }).length
}

const hasWebScheme = (url: string) => /^https?:/i.test(url)

/** An entry's address may lack its scheme. */
export const addressOf = (url: string): string => (hasWebScheme(url) ? url : `https://${url}`)

/** Empty for what is no address. */
export function hostNameOf(url: string): string {
  const address = addressOf(url)
  return URL.canParse(address) ? new URL(address).hostname : ''
}
