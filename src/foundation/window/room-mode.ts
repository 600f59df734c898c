import type { AppSettings } from '~/platform/bridge/records'

/**
 * What a machine shows that is one screen for a whole room, by the page's address or the settings; null on a personal one.
 * Nothing private belongs on the other two.
 */
export function roomModeOf(settings: Pick<AppSettings, 'display_mode'> | null): 'display' | 'signage' | null {
  const query = new URLSearchParams(location.search)
  if (query.get('display') === '1' || settings?.display_mode === 'display') return 'display'
  return query.get('signage') === '1' || settings?.display_mode === 'signage' ? 'signage' : null
}
