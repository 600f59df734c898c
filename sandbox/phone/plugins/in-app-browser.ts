import type { PhonePlugins } from '~/platform/bridge/phone-shell'
import { element, onPress } from '../page-elements'
import { openInApp } from './app'

const browser = element('browser', HTMLElement)
const page = element('browser-page', HTMLIFrameElement)

/** Answers whether it was open. */
export function closeBrowser(): boolean {
  const wasOpen = !browser.hidden
  browser.hidden = true
  page.src = 'about:blank'
  return wasOpen
}

export const InAppBrowser: PhonePlugins['InAppBrowser'] = {
  async open(address) {
    element('browser-host', HTMLSpanElement).textContent = new URL(address).host
    page.src = address
    browser.hidden = false
  },
  async close() {
    closeBrowser()
  },
}

// The server sends addresses that belong to the app here, since a browser can't follow them.
page.addEventListener('load', () => {
  const { pathname, searchParams } = new URL(page.contentWindow?.location.href ?? 'about:blank')
  const address = pathname.endsWith('/phone/app-link') && searchParams.get('to')
  if (address) openInApp(address)
})
onPress('browser-close', closeBrowser)
