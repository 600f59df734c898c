import { useEffect, useEffectEvent } from 'react'
import { isPhoneShell } from '~/platform/bridge/host'
import { getNativePlugin } from '~/platform/bridge/phone-shell'

type BackHandler = () => void

/** Whatever was opened last closes first. */
const handlers: BackHandler[] = []
let listening = false

function pressBack() {
  const handler = handlers.at(-1)
  if (!handler) return leaveApp()
  try {
    handler()
  } catch (error) {
    console.error('[back-button]', error)
  }
}

function leaveApp() {
  const app = getNativePlugin('App')
  void (app?.minimise ? app.minimise() : app?.exit())
}

/** Takes the phone's hardware back button until the returned function is called. */
export function pushBackHandler(handler: BackHandler): () => void {
  if (!listening) {
    listening = true
    getNativePlugin('App')?.addListener('backButton', pressBack)
  }
  handlers.push(handler)
  return () => {
    const place = handlers.lastIndexOf(handler)
    if (place >= 0) handlers.splice(place, 1)
  }
}

/** While `active`, the phone's back button calls the handler instead of leaving the app. Does nothing outside the phone shell. */
export function useBackButton(active: boolean, handler: BackHandler): void {
  const press = useEffectEvent(handler)
  useEffect(() => {
    if (active && isPhoneShell) return pushBackHandler(() => press())
  }, [active])
}
