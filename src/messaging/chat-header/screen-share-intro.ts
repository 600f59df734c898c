import { createStaleGuard } from '~/foundation/async/stale-guard'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { onUserChange } from '~/foundation/store/user-change'

export const screenShareIntroLocalKey = 'parlora:screen-share-intro-dismissed'
const screenShareIntroPrefKey = 'ui.screen_share_intro_dismissed'

export function isScreenShareIntroDismissed(): boolean {
  return readLocal(screenShareIntroLocalKey) === '1'
}

/** Of what the server holds. A choice that is made here meanwhile is newer. */
const readings = createStaleGuard()

const saveLocally = (dismissed: boolean) => writeLocal(screenShareIntroLocalKey, dismissed ? '1' : '0')

/** Holds at once on this device, and on the user's others from their next start. */
export function setScreenShareIntroDismissed(dismissed: boolean): void {
  readings.invalidate()
  saveLocally(dismissed)
  api.prefs?.set({ [screenShareIntroPrefKey]: dismissed }).catch(() => undefined)
}

let synced: Promise<void> | undefined
onUserChange(() => {
  synced = undefined
})

async function readPreference(): Promise<void> {
  const isCurrent = readings.begin()
  const preferences = await api.prefs?.get('ui.').catch(() => undefined)
  const dismissed = preferences?.[screenShareIntroPrefKey]
  if (typeof dismissed === 'boolean' && isCurrent()) saveLocally(dismissed)
}

/** Takes over what the user chose on another device, once for each user of the page. */
export function syncScreenShareIntroPref(): Promise<void> {
  synced ??= readPreference()
  return synced
}
