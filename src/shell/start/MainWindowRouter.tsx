/*
 * Chooses the screen of a main window from the query of its address. The screens for a single
 * purpose are loaded by dynamic import, so their code is not fetched for a window that shows
 * something else, while the app itself is imported directly. The route's kind also narrows its
 * type, so each case can pass on just the values its screen takes.
 */
import { AppShell } from '~/shell/AppShell'
import { readMainWindowRoute } from './main-route'
import { userWindow } from './user-window'
import { windowOnDemand } from './window-on-demand'

const SshSessionWindow = userWindow(async () => (await import('~/tools/windows/ssh/SshSessionWindow')).SshSessionWindow)
const CaptureOverlayWindow = windowOnDemand(
  async () => (await import('~/tools/windows/capture-overlay/CaptureOverlayWindow')).CaptureOverlayWindow,
)
const MailMessageWindow = userWindow(async () => (await import('./MailMessageWindow')).MailMessageWindow)
const AiAssistant = userWindow(async () => (await import('~/assistant/AiAssistant')).AiAssistant)

/** What a window without a kind of its own shows: the screen its query asks for, else the app. */
export function MainWindowRouter() {
  const route = readMainWindowRoute()
  // The usual main window has no route: `route?.kind` is then undefined and falls to the default.
  switch (route?.kind) {
    case 'ssh':
      return <SshSessionWindow sessionId={route.sessionId} label={route.label} />
    case 'capture-overlay':
      return <CaptureOverlayWindow displayId={route.displayId} sessionId={route.sessionId} />
    case 'mail-msg':
      return <MailMessageWindow accountId={route.accountId} folder={route.folder} uid={route.uid} label={route.label} />
    case 'mail-ai':
      return <AiAssistant />
    default:
      return <AppShell />
  }
}
