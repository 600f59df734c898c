import { useAppStore } from '~/foundation/store/app-store'
import { lastUserTag } from '~/foundation/store/sign-out'
import type { Subscribe, Unsubscribe } from '~/platform/bridge/events'

/** What one window tells the others. */
export interface WindowTold {
  signal: string
  user: string | null
  ids: unknown
}

export interface WindowSignal<Ids> {
  name: string
  /** Tells all other windows, never this one. */
  send(ids: Ids): void
  listen: Subscribe<Ids>
}

export const windowChannelName = 'parlora:windows'

// Opened ahead, since a channel that is opened while its window closes carries nothing any more.
const others = 'BroadcastChannel' in globalThis ? new BroadcastChannel(windowChannelName) : null

/** Some windows never read the settings. */
const openedBy = lastUserTag()
const windowUser = () => useAppStore.getState().settings?.user_tag ?? openedBy

/**
 * Tells the user's other windows, on the desktop or in the browser, that something changed on the server or on this
 * machine, for which the bridge has no event. It names what changed and carries no content: whoever hears it reads again.
 * Only a window that goes away hands over what it can no longer keep itself.
 *
 *   export const cardsChanged = createWindowSignal<{ cardId: string }>('business-cards-changed')
 *   cardsChanged.send({ cardId })
 *   useSubscription(cardsChanged.listen, cards.refresh)
 */
export function createWindowSignal<Ids = void>(name: string): WindowSignal<Ids> {
  const listen = (handler: (ids: Ids) => void): Unsubscribe => {
    const hear = ({ data }: MessageEvent) => {
      // A window may still belong to somebody else.
      if (data.signal === name && data.user === windowUser()) handler(data.ids)
    }
    others?.addEventListener('message', hear)
    return () => others?.removeEventListener('message', hear)
  }
  return {
    name,
    listen,
    send: (ids) => others?.postMessage({ signal: name, user: windowUser(), ids } satisfies WindowTold),
  }
}

/** As `createWindowSignal`, for what this window shows in several places: it hears the signal itself, too. */
export function createSharedSignal<Ids = void>(name: string): WindowSignal<Ids> {
  const others = createWindowSignal<Ids>(name)
  const here = new Set<(ids: Ids) => void>()
  return {
    name,
    listen(handler) {
      here.add(handler)
      const stopHearing = others.listen(handler)
      return () => {
        here.delete(handler)
        stopHearing()
      }
    },
    send(ids) {
      for (const handler of [...here]) handler(ids)
      others.send(ids)
    },
  }
}
