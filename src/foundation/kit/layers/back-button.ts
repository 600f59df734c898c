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

/** Inside a view that shows a conversation beside a list of its own, on the narrow layout in place of it. */
const waysBack: BackHandler[] = []

/** While `active`, the back arrow of the conversation and the phone's back button stay in this view. */
export function useWayBack(active: boolean, handler: BackHandler): void {
  useBackButton(active, handler)
  const goBack = useEffectEvent(handler)
  useEffect(() => {
    if (!active) return
    const way = () => goBack()
    waysBack.push(way)
    return () => void waysBack.splice(waysBack.indexOf(way), 1)
  }, [active])
}

/** What the back arrow does first. Answers whether there was a way back inside the view. */
export function takeWayBack(): boolean {
  const way = waysBack.at(-1)
  way?.()
  return way !== undefined
}
