import { expect, test, vi } from 'vitest'
import { hostCapabilities } from '~/platform/bridge/host'
import type { SshAuth } from '~/platform/bridge/namespaces/desktop/ssh'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { changeCctvCameras, loadCctvCameras } from './camera-list'

test('stored passwords outlive a change of the list, whatever the key store refuses, and none is stored in the clear', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(hostCapabilities, 'sshLocal', 'get').mockReturnValue(true)
  const stored = new Map<string, unknown>()
  const unwrapCredential = vi.fn(async (wrapped: string) => ({ method: 'password' as const, password: wrapped.slice('sealed '.length) }))
  const wrapCredential = vi.fn(async (auth: SshAuth) => `sealed ${auth.method === 'password' && auth.password}`)
  standInApi({
    plugin: { storage: { kvGet: async (_id, key) => stored.get(key), kvSet: async (_id, key, value) => void stored.set(key, value) } },
    ssh: { wrapCredential, unwrapCredential },
  })
  const camera = (id: string) => ({ id, name: id, ip: '10.0.0.5', username: 'admin', password: `secret of ${id}` })
  await changeCctvCameras(() => [camera('gate')])

  unwrapCredential.mockRejectedValueOnce(new Error('key store locked'))
  await changeCctvCameras((cameras) => [...cameras, camera('lobby')])
  expect(JSON.stringify([...stored])).not.toContain('"secret')
  expect(await loadCctvCameras()).toMatchObject([camera('gate'), camera('lobby')])

  wrapCredential.mockRejectedValue(new Error('no key store'))
  await changeCctvCameras(([, lobby]) => [...(lobby ? [lobby] : []), camera('roof')])
  expect(JSON.stringify([...stored])).not.toContain('"secret')
  expect(await loadCctvCameras()).toMatchObject([camera('lobby'), { ...camera('roof'), password: '' }])
})
