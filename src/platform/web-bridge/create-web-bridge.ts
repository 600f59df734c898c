import type { CoreBridge } from '~/platform/bridge/core'
import { channelMembers } from './core/channels'
import { eventMembers } from './core/events'
import { fileMembers } from './core/files'
import { feedMembers, messageMembers } from './core/messages'
import { desktopOnlyMembers, pageMembers } from './core/page'
import { peopleMembers } from './core/people'
import { preferenceMembers } from './core/preferences'
import { getSettings, saveSettings } from './core/settings'
import { signInMembers } from './core/sign-in'
import { calendar } from './namespaces/calendar'
import { mail } from './namespaces/mail'
import { threads } from './namespaces/threads'
import { tasks } from './namespaces/work'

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
  return { threads, tasks, calendar, mail, ...core }
}
