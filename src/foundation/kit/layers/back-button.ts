import { useEffect, useEffectEvent } from 'react'
import { isPhoneShell } from '~/platform/bridge/host'
import { getNativePlugin } from '~/platform/bridge/phone-shell'
import { dismissTop, type LayerId, openPart, useOwnLayer } from './layer-stack'

type BackHandler = () => void

let listening = false

function pressBack() {
  try {
    if (!dismissTop('back')) leaveApp()
  } catch (error) {
    console.error('[back-button]', error)
  }
}

function leaveApp() {
  const app = getNativePlugin('App')
  void (app?.minimise ? app.minimise() : app?.exit())
}

export function listenForBackButton(): void {
  if (listening || !isPhoneShell) return
  listening = true
  getNativePlugin('App')?.addListener('backButton', pressBack)
}

/** Takes the phone's hardware back button, while nothing lies above the page or the given layer, until the returned function is called. */
function pushBackHandler(handler: BackHandler, layer: LayerId, beneath: boolean): () => void {
  listenForBackButton()
  return openPart({ layer, dismissal: 'back', close: handler }, beneath)
}

/**
 * While `active`, the phone's back button calls the handler instead of leaving the app or closing the layer that the
 * component is rendered in. Does nothing outside the phone shell. A `Layer` needs none of its own. `beneath` all others
 * lies the way back from the view that they stand in.
 */
export function useBackButton(active: boolean, handler: BackHandler, beneath = false): void {
  const layer = useOwnLayer()
  const press = useEffectEvent(handler)
  useEffect(() => {
    if (active && isPhoneShell) return pushBackHandler(() => press(), layer, beneath)
  }, [active, layer, beneath])
}

/** Inside a view that shows a conversation beside a list of its own, on the narrow layout in place of it. */
const viewBackHandlers: BackHandler[] = []

/** While `active`, the back arrow of the conversation and the phone's back button stay in this view. */
export function useBackWithinView(active: boolean, handler: BackHandler): void {
  useBackButton(active, handler)
  const goBack = useEffectEvent(handler)
  useEffect(() => {
    if (!active) return
    const back = () => goBack()
    viewBackHandlers.push(back)
    return () => void viewBackHandlers.splice(viewBackHandlers.indexOf(back), 1)
  }, [active])
}

/** What the back arrow does first. Answers whether there was a way back inside the view. */
export function goBackWithinView(): boolean {
  const back = viewBackHandlers.at(-1)
  back?.()
  return back !== undefined
}
