import { element } from './page-elements'
import { forgetListeners, pluginEvents } from './plugin-events'

/** The app is on screen, behind the home screen, or not running. */
type AppState = 'front' | 'behind' | 'closed'

const frame = element('app', HTMLIFrameElement)
const events = pluginEvents('App')
let state: AppState = 'closed'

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
  if (state === 'closed') frame.src = 'app/'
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
