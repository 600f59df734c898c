import { useEffect, useState } from 'react'
import { useSubscription } from '~/foundation/async/use-subscription'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { mainViews } from '~/foundation/store/state'
import { readSlideNav, type SlideNav } from '~/platform/bridge/tool-records/slide-nav'

const captionMs = 6500

function followLink({ channel, plugin, view, messageMatch }: SlideNav): void {
  const { setCurrentPlugin, setView, setPendingScrollMatch } = useAppStore.getState()
  const knownView = mainViews.find((known) => known === view)
  if (channel) openConversation(channel)
  else if (plugin) setCurrentPlugin(plugin)
  else if (knownView) setView(knownView)
  setPendingScrollMatch(messageMatch ?? null)
}

/** Goes where the links of a presentation lead. Gives the last one for as long as its element is pointed at. */
export function useSlideLinks(): SlideNav | null {
  const [pointed, setPointed] = useState<SlideNav | null>(null)
  useSubscription(api.onSlideNavigate, (told) => {
    const nav = readSlideNav(told)
    if (!nav) return
    followLink(nav)
    // A new record each time, so that the same link again starts the time anew.
    setPointed(nav.target ? nav : null)
  })
  useEffect(() => {
    if (!pointed) return
    const timer = setTimeout(() => setPointed(null), captionMs)
    return () => clearTimeout(timer)
  }, [pointed])
  return pointed
}
