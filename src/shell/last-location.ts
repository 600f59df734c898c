import { notYetBuilt } from '~/foundation/not-yet-built'
import type { AppData } from '~/foundation/store/state'
import type { ChannelRecord } from '~/platform/bridge/records'

/** Keeps where the user is, for the next start on this or another device. */
export function saveLastLocation(_userTag: string, _location: Pick<AppData, 'view' | 'currentChannel' | 'currentPlugin'>): void {
  notYetBuilt()
}

/** Reopens where the user left off; false when there is nothing to reopen. Never fails. */
export async function restoreLastLocation(_userTag: string, _channels: ChannelRecord[]): Promise<boolean> {
  notYetBuilt()
  return false
}
