/*
 * Runs the client's plugin bridge against a started sandbox and checks the shared and the personal
 * stores from end to end. One client plays both people: `become` swaps the token that the mocked
 * session hands out, so it must be called before the requests of the other person.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { PluginBridge } from '~/platform/bridge/namespaces/plugins'
import { controlSandbox, type SandboxControl } from '../../control'
import { type Sandbox, startSandbox } from '../../start'
import { framesOf } from '../../testing/frames'
import { smallCompany } from '../../testing/small-company'

/**
 * Vitest lifts `vi.mock` above the imports, so the object its factory uses has to be lifted as
 * well. The token is read at each call, which lets a later change take effect.
 */
const session = vi.hoisted(() => ({ token: '' }))
vi.mock('~/platform/session/session', () => ({ initSession: async () => {}, getClientToken: () => session.token }))

let sandbox: Sandbox
let people: Record<'ara' | 'bom', Awaited<ReturnType<SandboxControl['actAs']>>>
/** The stores as the client's plugins get them. */
let shared: PluginBridge['shared']
let sync: PluginBridge['sync']

beforeAll(async () => {
  sandbox = await startSandbox({ port: 0, company: smallCompany })
  const control = controlSandbox(sandbox.address)
  people = { ara: await control.actAs('ara'), bom: await control.actAs('bom') }
  vi.stubEnv('VITE_SERVER_URL', sandbox.address)
  // Imported only now, because the address is unknown until the server has started, and a module
  // that reads the variable on load would otherwise miss it.
  const { createPluginBridge } = await import('~/platform/web-bridge/namespaces/plugins')
  ;({ shared, sync } = createPluginBridge(async () => undefined))
})
afterAll(() => sandbox.stop())

function become(person: keyof typeof people): void {
  session.token = people[person].token
}

test('two people change one shared entry, and neither loses the other’s words', async () => {
  // Listening starts before the first change, or the "create" frame would be lost.
  const frames = await framesOf(sandbox.address, people.ara)
  become('ara')
  const first = await shared.set('memo', 'note', '처음')
  become('bom')
  const second = await shared.set('memo', 'note', '봄의 말', first.updated_at)
  expect(second).toMatchObject({ created_by: 'ara', last_updated_by: 'bom', subscribers: ['ara', 'bom'] })

  become('ara')
  // Ara still holds the first version, which Bom's change has replaced, so the server refuses hers
  // and the entry stays as Bom left it.
  await expect(shared.set('memo', 'note', '아라의 말', first.updated_at)).rejects.toMatchObject({ status: 409, message: 'HTTP 409' })
  expect(await shared.get('memo', 'note')).toEqual(second)

  await shared.delete('memo', 'note')
  become('bom')
  // Ara's leaving did not move the version, so the one Bom got earlier still passes.
  const third = await shared.set('memo', 'note', '또 봄', second.updated_at)
  expect(third.subscribers).toEqual(['bom'])
  // Bom is now the last subscriber, so this delete really empties the entry.
  await shared.delete('memo', 'note')
  expect(await shared.get('memo', 'note')).toBeNull()
  expect(await shared.list('memo')).toMatchObject([{ key: 'note', deleted_at: expect.any(String) }])
  // Newest first. The limit cuts off the first two of four revisions; leaving is not a revision,
  // so Ara's does not appear.
  expect(await shared.history('memo', 'note', 2)).toMatchObject([
    { actor: 'bom', action: 'delete', prev_value: '또 봄' },
    { actor: 'bom', action: 'update', value: '또 봄', prev_value: '봄의 말' },
  ])
  // Frames arrive apart from the answers, hence the wait. The refused change sent none.
  await vi.waitFor(() =>
    expect(frames.filter((frame) => frame.type === 'shared-plugin-data:changed').map((frame) => frame.action)).toEqual([
      'create',
      'update',
      'unsubscribe',
      'update',
      'delete',
    ]),
  )
})

test('what a plugin keeps for one person is nobody else’s', async () => {
  become('ara')
  // The slash would split the route's path if the client did not encode the key.
  await sync.set('memo', 'a/b', { size: 3 })
  const [kept] = await sync.list('memo')
  expect(await sync.get('memo', 'a/b')).toEqual(kept)
  become('bom')
  expect(await sync.get('memo', 'a/b')).toBeNull()
  become('ara')
  await sync.delete('memo', 'a/b')
  expect(await sync.get('memo', 'a/b')).toBeNull()
  expect(await sync.list('memo')).toMatchObject([{ key: 'a/b', deleted_at: expect.any(String) }])
})
