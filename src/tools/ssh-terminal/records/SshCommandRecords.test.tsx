import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { readCommandRecord } from '~/platform/bridge/tool-records/ssh'
import { manifest } from '..'
import type { SshHostRecord } from '../hosts/host-table'
import { SshCommandRecords } from './SshCommandRecords'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const ctx = createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true })
const host: SshHostRecord = {
  id: 1,
  name: '빌드',
  host: 'build',
  port: 22,
  user: 'deploy',
  credential_entry_id: null,
  encrypted_credential: null,
  auth_method: 'password',
  favorite: 0,
  last_connected_at: null,
}

test('a burst of commands on this server causes one query, and those elsewhere none', async () => {
  const query = vi.fn(async ({ port }: { port: number }) => ({ records: [{ id: `${port}`, command: `on ${port}` }, {}] }))
  const stats = async () => ({ total: 1, failures: 0, analyzed: 0, criticalRisks: 0 })
  standInApi({ ssh: { listSessions: async () => [], recordings: { query, stats, config: { get: async () => undefined } } } })
  const { rerender } = render(<SshCommandRecords ctx={ctx} host={host} />)
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(screen.getByText('on 22')).toBeTruthy()
  query.mockClear()

  const command = readCommandRecord({ id: 'x' })
  if (!command) throw new Error('unreadable')
  for (const port of [22, 22, 2222, 22]) {
    emit(api.ssh?.onCommand, { ...command, sessionId: 's', host: 'build', port })
    await act(() => vi.advanceTimersByTimeAsync(100))
  }
  expect(query).not.toHaveBeenCalled()
  await act(() => vi.advanceTimersByTimeAsync(300))
  expect(query).toHaveBeenCalledOnce()

  // Another server's records never stand under this one's name.
  rerender(<SshCommandRecords ctx={ctx} host={{ ...host, port: 2222 }} />)
  expect(screen.queryByText('on 22')).toBeNull()
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(screen.getByText('on 2222')).toBeTruthy()
})

test.each([
  ['the server', { host: 'shop' }],
  ['the user', { user: 'root' }],
])('no command goes to %s that was chosen before', async (_, change) => {
  const listSessions = vi.fn(async () => [{ id: 's', host: 'build', port: 22, user: 'deploy', state: 'connected' as const }])
  const recordings = { query: async () => ({ records: [] }), stats: async () => ({}), config: { get: async () => undefined } }
  standInApi({ ssh: { listSessions, recordings } })
  const { rerender } = render(<SshCommandRecords ctx={ctx} host={host} />)
  await act(() => vi.advanceTimersByTimeAsync(0))
  const isReady = () => !screen.getByRole<HTMLInputElement>('textbox', { name: '진단 명령' }).disabled
  expect(isReady()).toBe(true)

  rerender(<SshCommandRecords ctx={ctx} host={{ ...host, id: 2, ...change }} />)
  expect(isReady()).toBe(false)
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(isReady()).toBe(false)

  rerender(<SshCommandRecords ctx={ctx} host={host} />)
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(isReady()).toBe(true)
  listSessions.mockRejectedValue(new Error('no answer'))
  rerender(<SshCommandRecords ctx={ctx} host={{ ...host, id: 2, ...change }} />)
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(isReady()).toBe(false)
})
