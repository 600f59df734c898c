import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { PluginContext } from '~/foundation/plugins/context'
import { createPluginContext } from '~/foundation/plugins/plugin-context'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { getToasts } from '~/foundation/toast/toast'
import { ApiError } from '~/platform/bridge/errors'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { newHostsOf } from './hosts/host-list'
import { manifest } from './index'
import { subscribeScannerEvents } from './session/host-events'
import { catchUpWithNetwork } from './session/opening'
import { createScannerSession, type ScannerSession } from './session/scanner-session'
import { runScan, subnetPrefixOf } from './session/scanning'
import { mergeSharedChange } from './sharing/change-feed'
import { pullSharedInventory } from './sharing/pull'
import { saveDeviceNote } from './sharing/save-note'
import { shareDevice, shareToInventory, unshareDevice } from './sharing/share'
import { database, findDevice, listScans, recordSighting } from './store/database'
import { hostsOf, type ScanRecord } from './store/records'

const me = 'me@firm.example'
const ip = '10.0.0.5'
const sql = memoryDatabase()
const sqlRun = vi.fn()
const shared = { list: vi.fn(), get: vi.fn(), set: vi.fn(), delete: vi.fn() }
const listeners = new Map<string, (payload: unknown) => void>()
const service = vi.fn()
let context: PluginContext
let session: ScannerSession
let unsubscribe: () => void

const tell = (event: string, payload: unknown) => listeners.get(event)?.(payload)

beforeEach(async () => {
  vi.resetAllMocks()
  // Some hosts give a bigint.
  sqlRun.mockImplementation(async (...given: Parameters<typeof sql.sqlRun>) => ({
    lastInsertRowid: BigInt((await sql.sqlRun(...given)).lastInsertRowid),
  }))
  standInApi({
    getSettings: async () => ({ user_tag: me }),
    plugin: {
      storage: { ...sql, sqlRun },
      shared,
      service,
      onEvent: (_id, event, listener) => {
        listeners.set(event, listener)
        return () => undefined
      },
    },
  })
  context = {
    ...createPluginContext({ ...manifest, platforms: ['desktop'], requiresDesktopHost: true }),
    notify: vi.fn(),
    log: { info: vi.fn(), warn: vi.fn(), error: vi.fn() },
  }
  for (const table of ['devices', 'scans']) await database.run(`DELETE FROM ${table}`)
  session = createScannerSession(context)
  unsubscribe = subscribeScannerEvents(session)
})
afterEach(() => {
  unsubscribe()
  vi.useRealTimers()
})

describe('a scan', () => {
  const scanWith = async (during: () => unknown) => {
    session.setState({ prefix: ' 10.0.0 ' })
    service.mockImplementation(async () => during())
    await runScan(session)
  }

  test('keeps names that come within twelve seconds, but no titles of web pages', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    await scanWith(() => [{ ip, alive: true }, { ip: '10.0.0.6', alive: true }, { alive: true }])
    tell('hostname-resolved', { ip, hostname: 'nas', source: 'netbios' })
    tell('hostname-resolved', { ip: '10.0.0.6', hostname: 'Login', source: 'http-title-meta' })
    await vi.advanceTimersByTimeAsync(12_000)
    await vi.waitFor(async () => {
      const [scan] = await listScans()
      expect(scan && hostsOf(scan).map(({ hostname }) => hostname)).toEqual(['nas', undefined])
    })
    expect(session.getState()).toMatchObject({ isScanning: false, selection: (await listScans())[0]?.id })
    expect((await findDevice('10.0.0.6'))?.hostname).toBe(null)
  })

  test('that fails halfway is stored with the hosts that were reported', async () => {
    await scanWith(() => {
      tell('host-found', { ip: '10.0.0.12', alive: true, mac: 'first' })
      tell('host-found', { ip, alive: false })
      tell('host-found', { ip: '10.0.0.12', alive: true, mac: 'second' })
      throw new Error('소켓 닫힘')
    })
    expect(context.notify).toHaveBeenCalledExactlyOnceWith('스캔 중 일부 오류 — 2건만 저장됨 (소켓 닫힘)', 'info')
    expect(session.getState().liveHosts).toMatchObject([{ ip }, { ip: '10.0.0.12', mac: 'second' }])
  })

  test('that ends while an earlier one is looked at leaves that open', async () => {
    await scanWith(() => [{ ip, alive: true }])
    const earlier = session.getState().selection
    session.setState({ selection: 'new' })
    await scanWith(() => {
      session.setState({ selection: earlier })
      return [{ ip, alive: true }]
    })
    expect(session.getState()).toMatchObject({ selection: earlier, scans: [{}, {}] })
  })

  test('that finds nothing stores nothing', async () => {
    await scanWith(() => [])
    expect(await listScans()).toEqual([])
    expect(context.notify).not.toHaveBeenCalled()
  })

  test('loses no host that is reported while the rows are being read', async () => {
    const reading = session.loadInventory()
    tell('host-found', { ip, alive: true })
    await reading
    expect(session.getState().devices.has(ip)).toBe(true)
  })
})

test.each([
  ['10.0.0', '10.0.0'],
  [' 10.0.0.0/24 ', '10.0.0'],
  ['10.0.0/24', '10.0.0'],
  ['10.0.0.17', '10.0.0'],
  ['10.0.0.', '10.0.0'],
  ['10.0.0.0/16', '10.0.0.0/16'],
])('"%s" is understood as the subnet %s', (typed, prefix) => expect(subnetPrefixOf(typed)).toBe(prefix))

test('only the scan before tells which hosts are new, and none that can’t be read', () => {
  const scan = (id: number, raw: string): ScanRecord => ({ id, raw, prefix: '', started_at: 0, completed_at: 0, host_count: 0 })
  const hosts = (...ips: string[]) => JSON.stringify(ips.map((found) => ({ ip: found })))
  const scans = [scan(4, hosts('a', 'b')), scan(3, hosts('a')), scan(2, '{"not": "a list"}'), scan(1, hosts('a'))]
  expect([4, 3, 2, 1].map((id) => [...newHostsOf(scans, id)])).toEqual([['b'], [], [], []])
})

describe('a shared device', () => {
  /** Keeps one entry as the server would, with a version for each write. */
  function standInStore() {
    let version = 0
    const entry = (note: string, by = me, subscribers = [by], fields = {}) => {
      version += 1
      const updated_at = new Date(version * 1000).toISOString()
      return { key: `device:${ip}`, value: { ip, note, ...fields }, created_by: by, last_updated_by: by, updated_at, subscribers }
    }
    let stored = entry('')
    shared.get.mockImplementation(async () => stored)
    shared.set.mockImplementation(async (_id, _key, { note }: { note: string }, expected?: string) => {
      if (expected && expected !== stored.updated_at) throw new ApiError('HTTP 409', 409)
      stored = entry(note, me, [...new Set([...stored.subscribers, me])])
      return stored
    })
    const change = (action = 'update') => ({ type: '', plugin_id: manifest.id, action, ...stored, actor_user_tag: stored.last_updated_by })
    return {
      change,
      /** A colleague writes, and nobody here has heard of it yet. */
      write: (note: string, fields = {}, subscribers = ['kim@firm.example', me]) => {
        stored = entry(note, 'kim@firm.example', subscribers, fields)
      },
      note: () => stored.value.note,
    }
  }

  async function share() {
    await recordSighting({ ip }, 1)
    await shareToInventory(session, ip)
    session.flush()
  }

  test('takes two quick edits, whatever echoes of the first come back meanwhile', async () => {
    const store = standInStore()
    await share()
    await saveDeviceNote(session, ip, '첫 메모', '')
    const echo = store.change()
    await Promise.all([
      saveDeviceNote(session, ip, '둘째 메모', '첫 메모'),
      saveDeviceNote(session, ip, '셋째 메모', '둘째 메모'),
      mergeSharedChange(session, echo),
    ])
    expect(store.note()).toBe('셋째 메모')
    expect(await findDevice(ip)).toMatchObject({ note: '셋째 메모', am_i_subscribed: true })
    expect(context.log.warn).not.toHaveBeenCalled()
  })

  test.each(['value', 'updated_at'])('is read anew where a change is told without its %s', async (lacking) => {
    const store = standInStore()
    await share()
    const mine = await findDevice(ip)
    store.write('동료의 메모')
    const change = { ...store.change(), [lacking]: undefined }
    shared.get.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce(null)
    await mergeSharedChange(session, change)
    await mergeSharedChange(session, change)
    expect(await findDevice(ip)).toEqual(mine)
    expect(await saveDeviceNote(session, ip, '내 메모', '')).toBe('동료의 메모')
    await saveDeviceNote(session, ip, '내 메모', '동료의 메모')
    await mergeSharedChange(session, change)
    expect(await findDevice(ip)).toMatchObject({ note: '내 메모', shared_updated_at: expect.any(String) })

    store.write('동료의 새 메모')
    await mergeSharedChange(session, change)
    store.write('동료의 새 메모', { open_ports: '[22]' })
    await mergeSharedChange(session, change)
    expect(vi.mocked(context.notify).mock.calls.slice(-2)).toEqual([
      [`kim 가 ${ip} 메모 변경: "동료의 새 메모"`, 'info'],
      [`kim 가 ${ip} 정보 수정`, 'info'],
    ])
    expect(await findDevice(ip)).toMatchObject({ note: '동료의 새 메모', open_ports: '[22]', am_i_subscribed: true })
  })

  test.each([true, false])('answers with a colleague’s new note instead of writing over it (heard of it: %s)', async (hasHeard) => {
    const store = standInStore()
    await share()
    store.write('동료의 메모')
    if (hasHeard) await mergeSharedChange(session, store.change())
    expect(await saveDeviceNote(session, ip, '내 메모', '')).toBe('동료의 메모')
    expect([store.note(), (await findDevice(ip))?.note]).toEqual(['동료의 메모', '동료의 메모'])
    expect(await saveDeviceNote(session, ip, '내 메모', '동료의 메모')).toBe(undefined)
    expect(store.note()).toBe('내 메모')
  })

  test('takes a note along with what a colleague has found out about it since', async () => {
    const store = standInStore()
    await share()
    store.write('', { open_ports: '[22]' })
    await saveDeviceNote(session, ip, '내 메모', '')
    expect(store.note()).toBe('내 메모')
    expect(await findDevice(ip)).toMatchObject({ note: '내 메모', open_ports: '[22]' })
  })

  test('is the user’s too from their first note on, but no note of a colleague goes with that', async () => {
    const store = standInStore()
    store.write('동료의 메모', {}, ['kim@firm.example'])
    await mergeSharedChange(session, store.change())
    // What an earlier release kept on this machine only.
    await database.run('UPDATE devices SET note = ?', ['몰래 쓴 메모'])
    expect(await saveDeviceNote(session, ip, '내 메모', '몰래 쓴 메모')).toBe('동료의 메모')
    shared.set.mockRejectedValueOnce(new Error('offline'))
    await expect(saveDeviceNote(session, ip, '내 메모', '동료의 메모')).rejects.toThrow('offline')
    expect(await findDevice(ip)).toMatchObject({ note: '동료의 메모', am_i_subscribed: false })
    await saveDeviceNote(session, ip, '내 메모', '동료의 메모')
    expect(store.note()).toBe('내 메모')
    expect(await findDevice(ip)).toMatchObject({ am_i_subscribed: true })
  })

  test('stays the user’s while nobody can tell who they are', async () => {
    const store = standInStore()
    await share()
    api.getSettings = () => Promise.reject(new Error('offline'))
    session = createScannerSession(context)
    store.write('동료의 메모')
    await mergeSharedChange(session, store.change())
    await mergeSharedChange(session, store.change('unsubscribe'))
    expect(await findDevice(ip)).toMatchObject({ note: '동료의 메모', am_i_subscribed: true })
  })

  test('is overwritten only in the version that was seen', async () => {
    const store = standInStore()
    store.write('동료의 메모')
    await shareDevice(session, ip)
    const seen = session.getState().conflict?.existing
    store.write('또 다른 메모')
    await shareToInventory(session, ip, seen)
    expect(context.notify).toHaveBeenLastCalledWith('공유 등록 실패: 다른 사용자가 먼저 수정함', 'error')
    expect(session.getState().conflict?.existing.value.note).toBe('또 다른 메모')
    await shareToInventory(session, ip, session.getState().conflict?.existing)
    expect(store.note()).toBe('')
  })

  test('keeps a note that could not be sent, and sends it at the next opening', async () => {
    const store = standInStore()
    await share()
    shared.list.mockResolvedValue([store.change()])
    shared.set.mockRejectedValueOnce(new Error('offline'))
    await saveDeviceNote(session, ip, '지하철에서 쓴 메모', '')
    await pullSharedInventory(session)
    await vi.waitFor(() => expect(store.note()).toBe('지하철에서 쓴 메모'))
    expect((await findDevice(ip))?.note).toBe('지하철에서 쓴 메모')

    shared.set.mockRejectedValueOnce(new Error('offline'))
    await saveDeviceNote(session, ip, '터널에서 쓴 메모', '지하철에서 쓴 메모')
    store.write('동료의 메모')
    await mergeSharedChange(session, store.change())
    expect((await findDevice(ip))?.note).toBe('동료의 메모')
    expect(getToasts()).toMatchObject([{ message: '터널에서 쓴 메모', copyable: true }])
  })

  test('that a colleague changed while there was no connection is caught up with, at the second try if need be', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    const store = standInStore()
    store.write('동료의 메모')
    shared.list.mockRejectedValueOnce(new Error('offline')).mockResolvedValue([store.change()])
    emit(api.onWelcome, { subscriptions: [] })
    await vi.advanceTimersByTimeAsync(1000)
    await vi.waitFor(async () => expect((await findDevice(ip))?.note).toBe('동료의 메모'))
  })

  test('keeps the ports that a scan finds while the colleagues’ list is still on its way', async () => {
    const store = standInStore()
    store.write('빌드 서버', { open_ports: '[22]' })
    const ports = [{ port: 22, service: 'ssh' }]
    shared.list.mockImplementation(async () => {
      tell('host-found', { ip, alive: true })
      tell('ports-found', { ip, open_ports: ports })
      return [store.change()]
    })
    await pullSharedInventory(session)
    expect(await findDevice(ip)).toMatchObject({ note: '빌드 서버', open_ports: JSON.stringify(ports) })
  })

  test('that is being withdrawn is not shared again by a note', async () => {
    standInStore()
    await share()
    shared.set.mockClear()
    const withdrawn = unshareDevice(session, ip)
    await saveDeviceNote(session, ip, '내 것만', '')
    await withdrawn
    await session.inTurn.run(ip, async () => undefined)
    expect(shared.delete).toHaveBeenCalledOnce()
    expect(shared.set).not.toHaveBeenCalled()
  })

  test('that was withdrawn keeps the user’s notes to them until they share it again', async () => {
    const store = standInStore()
    await share()
    await unshareDevice(session, ip)
    store.write('', {}, ['kim@firm.example'])
    shared.list.mockResolvedValue([store.change()])
    session = createScannerSession(context)
    await pullSharedInventory(session)
    await saveDeviceNote(session, ip, '나만 보는 메모', '')
    await pullSharedInventory(session)
    expect([store.note(), (await findDevice(ip))?.note]).toEqual(['', '나만 보는 메모'])

    store.write('동료의 메모', {}, ['kim@firm.example'])
    await mergeSharedChange(session, store.change())
    expect(getToasts().at(-1)).toMatchObject({ message: '나만 보는 메모', copyable: true })
    await shareToInventory(session, ip)
    await saveDeviceNote(session, ip, '우리 메모', '동료의 메모')
    expect(store.note()).toBe('우리 메모')
  })

  test('that could not be withdrawn stays shared, and the user hears of it', async () => {
    standInStore()
    await share()
    shared.delete.mockRejectedValueOnce(new Error('offline'))
    await unshareDevice(session, ip)
    expect(context.notify).toHaveBeenLastCalledWith('공유 해제 실패: offline', 'error')
    expect(await findDevice(ip)).toMatchObject({ am_i_subscribed: true })
  })

  test('of a colleague is offered for a choice before it is overwritten', async () => {
    standInStore().write('동료의 메모')
    shared.get.mockRejectedValueOnce(new Error('offline'))
    await shareDevice(session, ip)
    expect(context.notify).toHaveBeenLastCalledWith('공유 등록 실패: offline', 'error')
    await shareDevice(session, ip)
    expect(session.getState().conflict).toMatchObject({ ip, existing: { value: { note: '동료의 메모' } } })
    expect(shared.set).not.toHaveBeenCalled()
    expect(await findDevice(ip)).toMatchObject({ note: '', shared_updated_at: null })
  })

  test('that was withdrawn keeps its row, and malformed ones are passed over, also without a subnet', async () => {
    await recordSighting({ ip, mac: 'aa' }, 1)
    const entry = { created_by: 'kim@firm.example', last_updated_by: 'kim@firm.example', updated_at: '2026-01-01', subscribers: [me] }
    const listedAt = (address: string) => ({ key: `device:${address}`, value: { ip: address, note: '금고', open_ports: 7 }, ...entry })
    shared.list.mockResolvedValueOnce([listedAt(ip), { ...listedAt('x'), value: { note: 'no address' } }, null, listedAt('10.0.0.9')])
    service.mockRejectedValue(new Error('no network'))
    await catchUpWithNetwork(session)
    expect([...session.getState().devices.values()]).toMatchObject([
      { ip, mac: 'aa', note: '금고', am_i_subscribed: true, created_by: 'kim@firm.example' },
      { ip: '10.0.0.9', open_ports: null },
    ])
    shared.list.mockResolvedValueOnce([{ key: `device:${ip}`, value: null, deleted_at: 'now' }])
    await pullSharedInventory(session)
    expect(session.getState().devices.get(ip)).toMatchObject({ note: '금고', shared_updated_at: null, am_i_subscribed: false })
  })
})
