/*
 * Renders the side panels as on a phone and sends the user to a message. The channel's information
 * has to close either way, while the thread stays open only if that message is a reply in it.
 */
import { act, render } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { navigateToMessage } from '~/foundation/conversations/message-navigation'
import { useAppStore } from '~/foundation/store/app-store'
import { SidePanels } from './SidePanels'

// Being narrow makes the panels full screen, which is what lets a chosen conversation close them.
vi.mock('~/foundation/window/viewport', async (original) => ({ ...(await original<object>()), useIsNarrow: () => true }))
vi.mock('~/messaging/threads/ThreadPanel', () => ({ ThreadPanel: () => null }))

it.each([
  ['a message beneath it', {}, null],
  ['a reply in it', { reply_to_id: 'p' }, 'p'],
])("a thread that fills the phone's screen, at the notice of %s", (_what, place, threadOpen) => {
  useAppStore.setState({ currentChannel: 'design', threadOpen: 'p', hydrateChannelCounts: vi.fn() })
  const onCloseInfo = vi.fn()
  render(<SidePanels channel={undefined} infoOpen={false} onCloseInfo={onCloseInfo} width={390} />)
  act(() => navigateToMessage({ id: 'm1', channel_slug: 'design', ...place }))
  expect(useAppStore.getState().threadOpen).toBe(threadOpen)
  expect(onCloseInfo).toHaveBeenCalled()
})
