import { currentMessages } from '~/foundation/conversations/current-page'
import { useAppStore } from '~/foundation/store/app-store'
import type { Unsubscribe } from '~/platform/bridge/events'

const firstPage = 80

/** Makes the channel current and fills it, at first with what this machine has kept. What fails leaves the wall as it is. */
export function loadWall(slug: string): Unsubscribe {
  let isCurrent = true
  async function fetchPage(): Promise<void> {
    const page = await currentMessages(() => api.fetchMessages({ channel: slug }))
    if (isCurrent) useAppStore.getState().replaceMessagesFromSnapshot(page)
  }
  async function load(): Promise<void> {
    await fetchPage().catch(() => undefined)
    const { inserted, updated } = await api.hydrateChannelHistory(slug, { limit: firstPage })
    if (isCurrent && (inserted > 0 || updated > 0)) await fetchPage()
  }
  useAppStore.getState().setCurrentChannel(slug)
  void load().catch(() => undefined)
  return () => {
    isCurrent = false
  }
}
