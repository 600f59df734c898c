import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { normalizeManifest } from '~/foundation/plugins/platforms'
import type { PluginPermission } from '~/foundation/plugins/requirement-labels'
import { samplePlugin } from '~/foundation/plugins/testing/sample-plugin'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { getToasts } from '~/foundation/toast/toast'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createPluginContext } from './plugin-context'
import { publishLimitMs } from './publish'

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

describe('a post that the server has is not posted twice', () => {
  const publish = vi.fn<() => Promise<object>>()
  const file = (place: number) => ({ url: `/uploads/${place}`, name: 'color.png', mime: 'image/png', size: 9 })
  /** Each try uploads the file anew. */
  const post = (body: string) =>
    contextOf('messenger.publish').publish?.('design', { title: '색상', body, attachments: [file(publish.mock.calls.length)] })
  const echo = (body: string) =>
    emit(api.onMessage, sampleMessage({ id: body, sender: { type: 'user', id: 'han' }, body, attachments: [file(0)] }))
  beforeEach(async () => {
    vi.useFakeTimers()
    publish.mockReset()
    standInApi({ plugin: { publish }, getSettings: async () => ({ user_tag: 'han' }) })
    useAppStore.setState({ settings: await api.getSettings() })
  })
  afterEach(() => vi.useRealTimers())

  test('when its echo comes and no answer', async () => {
    publish.mockReturnValue(new Promise(() => {}))
    const posting = post('하나')
    echo('하나')
    await posting
    expect(publish).toHaveBeenCalledOnce()
  })

  test('when its echo comes after its failure', async () => {
    publish.mockRejectedValue(new Error('HTTP 504'))
    await expect(post('둘')).rejects.toThrow('504')
    echo('둘')
    await post('둘')
    expect(publish).toHaveBeenCalledOnce()
  })

  test('when it is tried again while it is on its way, or after it came too late', async () => {
    publish.mockReturnValue(new Promise(() => {}))
    const first = post('셋')
    await vi.advanceTimersByTimeAsync(publishLimitMs)
    const second = post('셋')
    await vi.advanceTimersByTimeAsync(publishLimitMs)
    echo('셋')
    await Promise.all([first, second])
    await post('셋')
    expect(publish).toHaveBeenCalledOnce()

    publish.mockResolvedValue({ notification_id: 'm2' })
    await post('셋')
    expect(publish).toHaveBeenCalledTimes(2)
  })

  test('but the same is posted again the next day, though its first answer came late', async () => {
    publish.mockReturnValue(new Promise(() => {}))
    const first = post('넷')
    await vi.advanceTimersByTimeAsync(publishLimitMs)
    echo('넷')
    await first
    await vi.advanceTimersByTimeAsync(24 * 60 * 60_000)
    publish.mockResolvedValue({ notification_id: 'm4' })
    await post('넷')
    expect(publish).toHaveBeenCalledTimes(2)
  })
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
