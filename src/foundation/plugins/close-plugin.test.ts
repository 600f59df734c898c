import { expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { closePlugin } from './close-plugin'

const opened = vi.hoisted(() => ({ hash: '' }))
vi.mock('~/foundation/window/app-window', async (importOriginal) => {
  const original = await importOriginal<typeof import('~/foundation/window/app-window')>()
  return {
    ...original,
    get appWindowRequest() {
      return original.parseAppWindowHash(opened.hash)
    },
  }
})

test.each([
  ['kind=plugin&arg=ip-scanner', { view: 'plugin', currentPlugin: 'ip-scanner' }],
  ['kind=dm', { view: 'dm', currentPlugin: null }],
  ['kind=channel&arg=general', { view: 'channel', currentPlugin: null }],
])('a tool that was opened in another one’s window gives that back (%s)', (request, shown) => {
  opened.hash = `#app-window?${request}`
  useAppStore.getState().setCurrentPlugin('ssh-terminal')
  closePlugin()
  expect(useAppStore.getState()).toMatchObject(shown)
})
