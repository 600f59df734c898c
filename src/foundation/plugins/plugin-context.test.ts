import { expect, test, vi } from 'vitest'
import type { PluginPermission } from '~/foundation/plugins/labels'
import { normalizeManifest } from '~/foundation/plugins/platforms'
import { samplePlugin } from '~/foundation/plugins/testing/sample-plugin'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { getToasts } from '~/foundation/toast/toast'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createPluginContext } from './plugin-context'

const contextOf = (...permissions: PluginPermission[]) =>
  createPluginContext(normalizeManifest(samplePlugin('memo', { name: '메모', permissions })))

test.each<[PluginPermission[], string[], boolean]>([
  [[], ['kv', 'sql'], false],
  [['storage.local', 'storage.sync'], ['kv', 'sql', 'sync'], false],
  [['storage.shared'], ['kv', 'sql', 'shared'], false],
  [['messenger.publish'], ['kv', 'sql'], true],
])('%j gives the stores %j, and posting: %s', (permissions, stores, canPublish) => {
  const context = contextOf(...permissions)
  expect(Object.keys(context.storage)).toEqual(stores)
  expect('publish' in context).toBe(canPublish)
})

test('every call carries the plugin’s own id', async () => {
  const calls: unknown[][] = []
  const record =
    (name: string) =>
    async (...values: unknown[]) =>
      void calls.push([name, ...values])
  standInApi({
    plugin: {
      storage: { kvSet: record('kvSet'), sqlRun: record('sqlRun') },
      shared: { set: record('shared.set'), history: record('shared.history') },
      service: record('service'),
      publish: record('publish'),
    },
  })
  const { storage, service, publish } = contextOf('storage.shared', 'messenger.publish')
  await storage.kv.set('size', 3)
  await storage.sql.run('DELETE FROM memo WHERE id = ?', [1])
  await storage.shared?.set('a', 1, '2026-01-01')
  await storage.shared?.history('a', 30)
  await service('open-window', { wide: true })
  await publish?.('dev', { body: '끝' })
  expect(calls).toEqual([
    ['kvSet', 'memo', 'size', 3],
    ['sqlRun', 'memo', 'DELETE FROM memo WHERE id = ?', [1]],
    ['shared.set', 'memo', 'a', 1, '2026-01-01'],
    ['shared.history', 'memo', 'a', 30],
    ['service', 'memo', 'open-window', { wide: true }],
    ['publish', 'memo', 'dev', { body: '끝' }],
  ])
})

test.each(['before', 'after'])('a post whose echo comes %s its failure is not posted twice', async (order) => {
  const publish = vi.fn(() => Promise.reject(new Error('HTTP 504')))
  standInApi({ plugin: { publish }, getSettings: async () => ({ user_tag: 'han' }) })
  useAppStore.setState({ settings: await api.getSettings() })
  const context = contextOf('messenger.publish')
  const post = { title: '주간보고', body: order }
  const posting = context.publish?.('design', post)
  const echo = () => emit(api.onMessage, sampleMessage({ id: order, sender: { type: 'user', id: 'han' }, body: order }))
  if (order === 'after') await expect(posting).rejects.toThrow('504')
  echo()
  await (order === 'after' ? context.publish?.('design', post) : posting)
  expect(publish).toHaveBeenCalledTimes(1)
})

test('a plugin hears of changes to its own shared entries only', () => {
  standInApi({ plugin: { shared: {} } })
  const heard: string[] = []
  contextOf('storage.shared').storage.shared?.onChange(({ key }) => heard.push(key))
  emit(api.plugin.shared.onChange, { plugin_id: 'bookmark', key: 'theirs' })
  emit(api.plugin.shared.onChange, { plugin_id: 'memo', key: 'ours' })
  expect(heard).toEqual(['ours'])
})

test('its notices stand under its name', () => {
  contextOf().notify('저장했습니다')
  expect(getToasts()).toMatchObject([{ title: '메모', level: 'info', message: '저장했습니다' }])
})
