import type { PhonePlugins } from '~/platform/bridge/phone-shell'
import { closeApp, goHome } from '../app-life'
import { pluginEvents } from '../plugin-events'

const events = pluginEvents('App')

export const App: PhonePlugins['App'] = {
  addListener: events.addListener,
  minimise: async () => goHome(),
  exit: async () => closeApp(),
  installedVersion: async () => '1.0.0',
}

/** The phone's own back button; an app that does not listen for it is left. */
export function pressBack(): void {
  if (!events.emit('backButton')) goHome()
}

/** An address that belongs to the app was opened somewhere on the phone. */
export function openInApp(url: string): void {
  events.emitOrKeep('urlOpened', { url })
}
