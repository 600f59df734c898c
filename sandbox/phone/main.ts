/*
 * Wires the phone's own buttons to the app's life and hands the app's page its bridge. Importing
 * the plugins also runs their set-up. `showApp` comes last, when `startApp` is already global,
 * because the app's page calls it before any of its scripts.
 */
import type { PhoneShell } from '~/platform/bridge/phone-shell'
import { closeApp, goHome, prepareAppPage, showApp } from './app-life'
import { closeNotices } from './notice-list'
import { onPress } from './page-elements'
import { App, pressBack } from './plugins/app'
import { closeBrowser, InAppBrowser } from './plugins/in-app-browser'
import { LiveUpdate } from './plugins/live-update'
import { NativeHttp } from './plugins/native-http'
import { PrivateStore } from './plugins/private-store'
import { Push } from './plugins/push'
import { ParloraShare } from './plugins/share'

declare global {
  /** Called by the app's page before any script of its own. */
  var startApp: (page: Document) => PhoneShell
}

globalThis.startApp = (page) => {
  prepareAppPage(page)
  return {
    platform: 'android',
    plugins: { App, InAppBrowser, LiveUpdate, NativeHttp, ParloraShare, PrivateStore, Push },
    convertFileSrc: (path) => path,
  }
}

function showTime(): void {
  const now = new Date()
  const time = `${now.getHours()}:${String(now.getMinutes()).padStart(2, '0')}`
  for (const clock of document.querySelectorAll('.clock')) clock.textContent = time
}

onPress('launch', showApp)
onPress('home-button', goHome)
// The browser is no part of the app's frame, so emptying that frame would leave it open.
onPress('quit-button', () => {
  closeBrowser()
  closeApp()
})
// One press closes one layer: an open notice panel ends the chain, then an open browser, and with
// neither the press reaches the app.
onPress('back-button', () => {
  if (!closeNotices() && !closeBrowser()) pressBack()
})
showTime()
setInterval(showTime, 5000)
showApp()
