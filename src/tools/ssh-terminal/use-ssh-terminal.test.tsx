import { act, renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { manifest } from '.'
import { sessionChanged } from './connection/when-connected'
import { deleteSshHost, insertSshHost, listSshHosts, type SshLogin } from './hosts/host-table'
import { useSshTerminal } from './use-ssh-terminal'

const ctx = createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true })
const storage = memoryDatabase()
const address = { host: 'build', port: 22, user: 'deploy' }

const login = (auth_method: SshLogin['auth_method'], encrypted_credential: string | null = 'kept') => ({
  auth_method,
  encrypted_credential,
})
const password = { method: 'password', password: '…' } as const
const key = { method: 'key', privateKey: '…' } as const

test.each([
  ['a password goes to a host of its own, and a kept key stays', password, [login('key')], [login('key'), login('password', 'typed')]],
  ['a password goes to another host', password, [login('key'), login('password')], [login('key'), login('password', 'typed')]],
  ['a password goes to a host whose key is not kept', password, [login('key', null)], [login('password', 'typed')]],
  ['a key goes to the chosen host', key, [login('key'), login('password')], [login('key', 'typed'), login('password')]],
])('of what is typed for a saved address, %s', async (_, auth, before, after) => {
  standInApi({ plugin: { storage }, ssh: { wrapCredential: async () => 'typed', openInWindow: async () => undefined } })
  const listen = vi.spyOn(sessionChanged, 'listen')
  for (const { id } of await listSshHosts()) await deleteSshHost(id)
  for (const [index, saved] of before.entries()) await insertSshHost({ ...address, ...saved, name: `${index}` })
  const { result } = renderHook(() => useSshTerminal(ctx, false))
  await waitFor(() => expect(result.current.selected?.name).toBe('0'))

  await act(() => result.current.addAndConnect({ ...address, auth }))
  act(() => listen.mock.lastCall?.[0]({ ...address, sessionId: '1', state: 'connected' }))
  await waitFor(() => expect(result.current.hosts.data).toMatchObject(after))
})
