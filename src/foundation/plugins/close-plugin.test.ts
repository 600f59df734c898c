import { expect, test, vi } from 'vitest'

test.each([
  ['kind=plugin&arg=ip-scanner', { view: 'plugin', currentPlugin: 'ip-scanner' }],
  ['kind=dm', { view: 'dm', currentPlugin: null }],
  ['kind=channel&arg=general', { view: 'channel', currentPlugin: null }],
])('a tool that was opened in another one’s window gives that back (%s)', async (request, shown) => {
  vi.resetModules()
  location.hash = `#app-window?${request}`
  const { useAppStore } = await import('~/foundation/store/app-store')
  const { closePlugin } = await import('./close-plugin')
  useAppStore.getState().setCurrentPlugin('ssh-terminal')
  closePlugin()
  expect(useAppStore.getState()).toMatchObject(shown)
})
