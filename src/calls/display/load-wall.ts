import { repeatUntilDone } from '~/foundation/async/catch-up'
import { currentMessages } from '~/foundation/conversations/current-page'
import { useAppStore } from '~/foundation/store/app-store'
import type { Unsubscribe } from '~/platform/bridge/events'

const firstPage = 80

/**
 * Makes the channel current and fills it, at first with what this machine has kept. It tries until it succeeds, since nobody
 * stands there to press a button.
 */
export function loadWall(slug: string): Unsubscribe {
  const closing = new AbortController()
  async function fetchPage(): Promise<void> {
    const page = await currentMessages(() => api.fetchMessages({ channel: slug }))
    if (!closing.signal.aborted) useAppStore.getState().replaceMessagesFromSnapshot(page)
  }
  async function load(): Promise<void> {
    await fetchPage()
    const { inserted, updated } = await api.hydrateChannelHistory(slug, { limit: firstPage })
    if (!closing.signal.aborted && (inserted > 0 || updated > 0)) await fetchPage()
  }
  useAppStore.getState().setCurrentChannel(slug)
  void repeatUntilDone(load, closing.signal)
  return () => closing.abort()
}
