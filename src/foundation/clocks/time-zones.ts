/** For platforms that cannot list their zones. */
export const fallbackTimeZones: readonly string[] = [
  'Asia/Seoul',
  'America/New_York',
  'Europe/Warsaw',
  'America/Los_Angeles',
  'America/Chicago',
  'America/Denver',
  'Europe/London',
  'Europe/Paris',
  'Europe/Berlin',
  'Asia/Tokyo',
  'Asia/Shanghai',
  'Asia/Singapore',
  'Asia/Kolkata',
  'Asia/Dubai',
  'Australia/Sydney',
  'Pacific/Auckland',
  'America/Sao_Paulo',
  'UTC',
]

/** Every zone that the platform knows, as "Asia/Seoul". */
export function listTimeZones(): readonly string[] {
  try {
    const zones = Intl.supportedValuesOf('timeZone')
    return zones.length > 0 ? zones : fallbackTimeZones
  } catch {
    return fallbackTimeZones
  }
}

/** "Buenos Aires" for "America/Argentina/Buenos_Aires" */
export function timeZoneCityName(zone: string): string {
  return zone.slice(zone.lastIndexOf('/') + 1).replaceAll('_', ' ')
}
