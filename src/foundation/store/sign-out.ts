import { flushSync } from 'react-dom'
import { admitDrafts } from '~/foundation/drafts/drafts'
import { readLocal, writeLocal } from '~/foundation/storage/local-storage'
import { clearToasts } from '~/foundation/toast/toast'
import { useAppStore } from './app-store'
import { announceUserChange } from './user-change'

/** Whose conversations this device holds, also while nobody is signed in. */
const lastUserKey = 'parlora.last-user.v1'
let lastUser = readLocal(lastUserKey)

/** The tag of who is signed in, or was last; null before the first sign-in. Every window of the device knows it at once. */
export const lastUserTag = (): string | null => readLocal(lastUserKey)

/** Signs the user out and forgets what they saw. In a browser the page then leaves for the identity provider. */
export async function signOut(): Promise<void> {
  const settings = await api.logout()
  useAppStore.getState().setSettings(settings)
  forgetConversations()
}

/** Drops what belonged to the user who signed out, so that the next one at this device finds none of it. */
function forgetConversations(): void {
  const { settings, connection, zoomFactor, profiles, hydratedChannels } = useAppStore.getState()
  const emptied = { ...useAppStore.getInitialState(), settings, connection, zoomFactor, profiles, hydratedChannels }
  // Some views keep something as they leave the screen, so they have to be gone before it is forgotten.
  flushSync(() => useAppStore.setState(emptied))
  announceUserChange()
  clearToasts()
}

/**
 * After a session has expired: the lists go, the messages stay, since the same user will want those that were not sent.
 * Anybody else's sign-in removes them.
 */
export function closeConversations(): void {
  useAppStore.setState({ channels: [], subscriptions: [], unreadByChannel: {}, totalByChannel: {}, missingLists: {} })
  useAppStore.getState().setCurrentChannel(null)
}

/** To be told who signed in, before anything of theirs is loaded. */
export function admitUser(userTag: string): void {
  if (lastUser && lastUser !== userTag) forgetConversations()
  admitDrafts()
  lastUser = userTag
  writeLocal(lastUserKey, userTag)
}
