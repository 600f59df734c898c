import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'

test('a window that was opened for mail keeps that, and a conversation opens beside it', async () => {
  vi.resetModules()
  vi.doMock('~/platform/bridge/host', () => ({ hostCapabilities: { multiWindow: true } }))
  location.hash = '#app-window?kind=mail'
  const openAppWindow = vi.fn(async () => undefined)
  standInApi({ openAppWindow })
  const { useAppStore } = await import('../store/app-store')
  const { openOtherConversation } = await import('./message-navigation')
  useAppStore.getState().setCurrentPlugin('email')
  openOtherConversation('dm:harin.park')
  expect(openAppWindow).toHaveBeenCalledWith({ kind: 'channel', arg: 'dm:harin.park' })
  expect(useAppStore.getState()).toMatchObject({ view: 'plugin', currentPlugin: 'email' })
})
