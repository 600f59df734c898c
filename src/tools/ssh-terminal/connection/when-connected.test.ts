import { expect, test, vi } from 'vitest'
import { otherWindow } from '~/foundation/window/testing/other-window'
import { sessionChanged, whenConnected } from './when-connected'

test('a mistyped login that is refused late does not end the waiting for the right one', async () => {
  const address = { host: 'build', port: 22, user: 'deploy' }
  const window = otherWindow(sessionChanged)
  const onConnected = vi.fn()
  whenConnected(address, onConnected)
  window.send({ ...address, sessionId: 'mistyped', state: 'error' })
  window.send({ ...address, sessionId: 'right', state: 'connected' })
  await vi.waitFor(() => expect(onConnected).toHaveBeenCalledOnce())
})
