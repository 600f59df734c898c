import { expect, test, vi } from 'vitest'
import { hostCapabilities } from '~/platform/bridge/host'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { changeCctvCameras, loadCctvCameras } from './camera-list'

test('a password that the key store would not open for a moment outlives a change of the list', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(hostCapabilities, 'sshLocal', 'get').mockReturnValue(true)
  const stored = new Map<string, unknown>()
  const unwrapCredential = vi.fn(async (wrapped: string) => ({ method: 'password' as const, password: wrapped.slice('sealed '.length) }))
  standInApi({
    plugin: { storage: { kvGet: async (_id, key) => stored.get(key), kvSet: async (_id, key, value) => void stored.set(key, value) } },
    ssh: { wrapCredential: async (auth) => `sealed ${auth.method === 'password' && auth.password}`, unwrapCredential },
  })
  const camera = (id: string) => ({ id, name: id, ip: '10.0.0.5', username: 'admin', password: `secret of ${id}` })
  await changeCctvCameras(() => [camera('gate')])

  unwrapCredential.mockRejectedValueOnce(new Error('key store locked'))
  await changeCctvCameras((cameras) => [...cameras, camera('lobby')])
  expect(JSON.stringify([...stored])).not.toContain('"secret')
  expect(await loadCctvCameras()).toEqual([camera('gate'), camera('lobby')])
})
