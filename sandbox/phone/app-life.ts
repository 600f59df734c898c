import { keptValue } from './kept-value'
import { element } from './page-elements'
import { forgetListeners, pluginEvents } from './plugin-events'

/** The app is on screen, behind the home screen, or not running. */
type AppState = 'front' | 'behind' | 'closed'

const frame = element('app', HTMLIFrameElement)
const events = pluginEvents('App')
let state: AppState = 'closed'

const installedPage = 'app/'
/** Which bundle of the page the app starts with. One that was started and never said that it came up is given up. */
const startPage = keptValue('start-page', { address: installedPage, isUnproven: false })

function startApp(): void {
  const { address, isUnproven } = startPage.get()
  startPage.set({ address: isUnproven ? installedPage : address, isUnproven: !isUnproven && address !== installedPage })
  frame.src = startPage.get().address
}

export function startWith(address: string): void {
  startPage.set({ address, isUnproven: false })
}

export function startAnewWith(address: string): void {
  startWith(address)
  startApp()
}

export function proveStartPage(): void {
  startPage.set({ ...startPage.get(), isUnproven: false })
}

function setState(next: AppState): void {
  const wasInFront = state === 'front'
  state = next
  document.body.dataset.app = next
  document.dispatchEvent(new Event('phone:app-state'))
  if (wasInFront === isAppInFront()) return
  frame.contentDocument?.dispatchEvent(new Event('visibilitychange'))
  events.emit('stateChanged', { active: isAppInFront() })
}

export const isAppInFront = (): boolean => state === 'front'

export function showApp(): void {
  if (state === 'closed') startApp()
  setState('front')
}

export function goHome(): void {
  if (state === 'front') setState('behind')
}

export function closeApp(): void {
  frame.src = 'about:blank'
  forgetListeners()
  setState('closed')
}

/** A page in a frame counts as visible as long as the window is; an app behind the home screen does not. */
export function prepareAppPage(page: Document): void {
  forgetListeners()
  const isHidden = () => !isAppInFront() || document.hidden
  Object.defineProperties(page, {
    hidden: { get: isHidden },
    visibilityState: { get: () => (isHidden() ? 'hidden' : 'visible') },
  })
}
