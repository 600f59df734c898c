/*
 * Runs with a location hash that marks an app window, and checks that choosing another
 * conversation asks the host for a second window while this one's store keeps its view and plugin.
 */
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useAppStore } from '../store/app-store'
import { openOtherConversation } from './message-navigation'

// Imports run before ordinary statements, so the hash is set in a hoisted block to be there when
// the modules under test load.
vi.hoisted(() => {
  location.hash = '#app-window?kind=mail'
})
vi.mock('~/platform/bridge/host', () => ({ hostCapabilities: { multiWindow: true } }))

test('a window that was opened for mail keeps that, and a conversation opens beside it', () => {
  const openAppWindow = vi.fn(async () => undefined)
  standInApi({ openAppWindow })
  useAppStore.getState().setCurrentPlugin('email')
  openOtherConversation('dm:harin.park')
  expect(openAppWindow).toHaveBeenCalledWith({ kind: 'channel', arg: 'dm:harin.park' })
  expect(useAppStore.getState()).toMatchObject({ view: 'plugin', currentPlugin: 'email' })
})
