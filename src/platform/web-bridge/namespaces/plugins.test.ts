/*
 * Tests the plugin bridge from permissions and device storage to its server requests and failures.
 * The first import installs an in-memory IndexedDB as the global one, and it stands before the
 * bridge so that the storage code finds it. Server calls go to a fake server that records each
 * request as one line of text.
 */
import 'fake-indexeddb/auto'
import { expect, test, vi } from 'vitest'
import { standInServer } from '../testing/wire'
import { createPluginBridge } from './plugins'

vi.mock('~/platform/session/session', () => ({ initSession: async () => {}, getClientToken: () => 'T' }))

const server = standInServer()
/**
 * The lookup knows 'report' alone; any other id gives undefined, which must lead to null
 * permissions.
 */
const plugin = createPluginBridge(async (id) => (id === 'report' ? { version: '0.1.0', permissions: ['clipboard'] } : undefined))

test('a built-in plugin has what its manifest asks for', async () => {
  // toMatchObject leaves granted_at unchecked, as it holds the time of the call.
  expect(await plugin.permissions.get('report')).toMatchObject({
    plugin_id: 'report',
    permissions: ['clipboard'],
    manifest_version: '0.1.0',
  })
  expect(await plugin.permissions.get('unknown')).toBeNull()
})

test('each plugin has a store of its own on the device', async () => {
  // The methods can be taken off the object because none of them uses "this".
  const { kvGet, kvSet, kvList, kvDelete } = plugin.storage
  expect(await kvGet('memo', 'draft:1')).toBeNull()
  await kvSet('memo', 'draft:1', { text: '하나' })
  await kvSet('memo', 'size', 3)
  // 'memo2' begins with 'memo', so its entry would turn up in memo's list if the stored key had no
  // separator after the plugin id.
  await kvSet('memo2', 'draft:2', '남의 것')
  expect(await kvGet('memo', 'draft:1')).toEqual({ text: '하나' })
  // The prefix narrows the list, yet the key comes back whole, with 'draft:' and without the
  // plugin id.
  expect(await kvList('memo', 'draft:')).toEqual([{ key: 'draft:1', value: { text: '하나' } }])
  expect(await kvList('memo')).toHaveLength(2)
  await kvDelete('memo', 'draft:1')
  expect(await kvGet('memo', 'draft:1')).toBeNull()
})

// The 'a/b' key must stay one path segment. A null value is still sent, expected_updated_at
// appears just when it is given, and publish fills in the normal priority and leaves out the
// plugin id and the absent title.
test.each<[string, () => Promise<unknown>]>([
  ['GET /plugin-data/memo/a%2Fb', () => plugin.sync.get('memo', 'a/b')],
  ['PUT /plugin-data/memo/a%2Fb {"value":null}', () => plugin.sync.set('memo', 'a/b', null)],
  ['DELETE /plugin-data/memo/a%2Fb {}', () => plugin.sync.delete('memo', 'a/b')],
  ['GET /plugin-data/memo', () => plugin.sync.list('memo')],
  ['GET /plugin-data/memo?since=x', () => plugin.sync.list('memo', 'x')],
  ['GET /shared-plugin-data/memo/a%2Fb', () => plugin.shared.get('memo', 'a/b')],
  ['PUT /shared-plugin-data/memo/a%2Fb {"value":1}', () => plugin.shared.set('memo', 'a/b', 1)],
  ['PUT /shared-plugin-data/memo/a%2Fb {"value":1,"expected_updated_at":"x"}', () => plugin.shared.set('memo', 'a/b', 1, 'x')],
  ['DELETE /shared-plugin-data/memo/a%2Fb {}', () => plugin.shared.delete('memo', 'a/b')],
  ['GET /shared-plugin-data/memo?since=x', () => plugin.shared.list('memo', 'x')],
  ['GET /shared-plugin-data/memo/a%2Fb/history?limit=30', () => plugin.shared.history('memo', 'a/b', 30)],
  ['POST /messages {"channel":"dev","body":"끝","priority":"normal"}', () => plugin.publish('memo', 'dev', { body: '끝' })],
])('%s', async (request, call) => {
  await call()
  expect(server.requests).toEqual([request])
})

test('a missing entry is none, a refused one a failure', async () => {
  server.answer = () => new Response('', { status: 404 })
  expect(await plugin.shared.get('memo', 'x')).toBeNull()
  server.answer = () => new Response('', { status: 403 })
  await expect(plugin.sync.get('memo', 'x')).rejects.toMatchObject({ status: 403 })
})

test.each([
  [() => plugin.storage.sqlQuery('memo', 'SELECT 1'), '웹 버전은 플러그인 SQL 저장을 아직 지원하지 않습니다(데스크톱 앱 사용).'],
  [() => plugin.service('rtsp-player', 'snapshot'), '웹 버전은 플러그인 네이티브 기능을 지원하지 않습니다: rtsp-player:snapshot'],
])('what only the desktop host can do fails later, not at the call %#', async (call, text) => {
  // The call stands outside the expectation on purpose: an error thrown at once would end the test
  // here, so getting further proves that the promise rejects.
  const pending = call()
  await expect(pending).rejects.toThrow(text)
})
