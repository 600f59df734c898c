/*
 * Lets the page open a viewer window for a deck, and passes slide navigation to and from the host
 * process.
 */
import type { Subscribe } from '~/platform/bridge/events'
import type { SlideNav } from '~/platform/bridge/namespaces/desktop/members'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess } from '../../page/process'

const host = inProcess<{ navigate(nav: SlideNav): Promise<unknown>; onNavigate: Subscribe<SlideNav> }>('slides')

export const members: PageMembers = () => ({
  openSlideViewer: async ({ deckId }) => {
    // `URLSearchParams` escapes the deck id, so an id containing `&` stays one value in the
    // address.
    openWindow(`/desktop/#slide-viewer?${new URLSearchParams({ deckId })}`, `slides:${deckId}`, { width: 1280, height: 776 })
  },
  slideNavigate: host.navigate,
  onSlideNavigate: host.onNavigate,
})
