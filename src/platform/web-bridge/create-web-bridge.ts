import type { CoreBridge } from '~/platform/bridge/core'
import { channelMembers } from './channels'
import { eventMembers } from './events'
import { fileMembers } from './files'
import { feedMembers, messageMembers } from './messages'
import { desktopOnlyMembers, pageMembers } from './page'
import { peopleMembers } from './people'
import { preferenceMembers } from './preferences'
import * as serverNamespaces from './server-namespaces'
import { getSettings, saveSettings } from './settings'
import { signInMembers } from './sign-in'

/** The bridge of browser and phone: each member becomes a request, a frame of the connection, or something the page can do. */
export function createWebBridge() {
  const core: CoreBridge = {
    __web: true,
    __desktop: false,
    getSettings,
    saveSettings,
    ...pageMembers,
    ...signInMembers,
    ...channelMembers,
    ...preferenceMembers,
    ...messageMembers,
    ...feedMembers,
    ...peopleMembers,
    ...fileMembers,
    ...desktopOnlyMembers,
    ...eventMembers,
  }
  return { ...serverNamespaces, ...core }
}
