import { readLocal, removeLocal, writeLocal } from '~/foundation/storage/local-storage'
import type { AppSettings } from '~/platform/bridge/records'

type RoomMode = 'display' | 'signage'
type ModeSetting = Pick<AppSettings, 'display_mode'> | null

/**
 * What a machine shows that is one screen for a whole room, by the page's address or the settings; null on a personal one.
 * Nothing private belongs on the other two.
 */
export function roomModeOf(settings: ModeSetting): RoomMode | null {
  const query = new URLSearchParams(location.search)
  if (query.get('display') === '1' || settings?.display_mode === 'display') return 'display'
  return query.get('signage') === '1' || settings?.display_mode === 'signage' ? 'signage' : null
}

const mainWindowKey = 'parlora.room-screen'

/** For the start of the main window, whose address the machine's other windows don't see. */
export function tellRoomAddress(): void {
  if (roomModeOf(null)) writeLocal(mainWindowKey, 'true')
  else removeLocal(mainWindowKey)
}

/** Whether the machine is a screen for a whole room, for windows beside the main one. */
export const isRoomMachine = (settings: ModeSetting): boolean => roomModeOf(settings) !== null || readLocal(mainWindowKey) === 'true'
