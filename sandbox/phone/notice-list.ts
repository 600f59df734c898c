/*
 * Keeps the phone's notices in storage and draws them with their count, newest first. Each change
 * to the list or to `isOpen` ends in `render`, which rebuilds the panel from both and from whether
 * the app is in front. The list outlives a reload of the phone, `isOpen` does not.
 */
import type { DeliveredPush } from '~/platform/bridge/phone-shell'
import { isAppInFront } from './app-life'
import { keptValue } from './kept-value'
import { element, onPress } from './page-elements'

interface PhoneNotice extends DeliveredPush {
  title: string
  body: string
}

const notices = keptValue<PhoneNotice[]>('notices', [])
const panel = element('notices', HTMLElement)
const statusBar = element('status-bar', HTMLButtonElement)
let isOpen = false
let tap: (notice: PhoneNotice) => void = () => {}

export const deliveredNotices = notices.get

function button(act: () => void, ...content: (string | Node)[]): HTMLButtonElement {
  const made = document.createElement('button')
  made.type = 'button'
  // Strings are appended as text nodes, so markup in a notice shows as plain characters.
  made.append(...content)
  made.addEventListener('click', act)
  return made
}

function row(notice: PhoneNotice): HTMLLIElement {
  const title = document.createElement('strong')
  title.append(notice.title)
  const choose = () => {
    // The notice leaves the list before `tap` runs; the listener gets the object itself and needs
    // no look-up.
    removeNotices([notice.id])
    closeNotices()
    tap(notice)
  }
  const item = document.createElement('li')
  item.append(
    button(choose, title, notice.body),
    button(() => removeNotices([notice.id]), '지우기'),
  )
  return item
}

/** The home screen shows the notices by itself; over the app they are pulled down. */
function render(): void {
  const all = notices.get()
  panel.hidden = isAppInFront() ? !isOpen : all.length === 0
  statusBar.setAttribute('aria-expanded', String(!panel.hidden))
  const count = element('notice-count', HTMLSpanElement)
  count.textContent = String(all.length)
  count.hidden = all.length === 0
  element('no-notices', HTMLParagraphElement).hidden = all.length > 0
  element('clear-notices', HTMLButtonElement).hidden = all.length === 0
  element('notice-list', HTMLUListElement).replaceChildren(...all.map(row))
}

export function addNotice(notice: PhoneNotice): void {
  notices.set([notice, ...notices.get()])
  render()
}

export function removeNotices(ids: string[]): void {
  notices.set(notices.get().filter((notice) => !ids.includes(notice.id)))
  render()
}

/** Answers whether there was anything to close. */
export function closeNotices(): boolean {
  const wasOpen = isOpen
  isOpen = false
  render()
  return wasOpen
}

export function onNoticeTap(listener: (notice: PhoneNotice) => void): void {
  tap = listener
}

statusBar.addEventListener('click', () => {
  // Stays false outside the app. Otherwise `closeNotices` would report a panel to close there, and
  // the back button would stop at it.
  isOpen = !isOpen && isAppInFront()
  render()
})
onPress('clear-notices', () => removeNotices(notices.get().map((notice) => notice.id)))
// `setState` assigns the new state before it sends this event, so the redraw already sees it.
document.addEventListener('phone:app-state', closeNotices)
