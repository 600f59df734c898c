import { beforeEach, expect, test, vi } from 'vitest'
import { memoryDatabase } from '~/foundation/storage/testing/memory-database'
import { announceUserChange } from '~/foundation/store/user-change'
import { getToasts } from '~/foundation/toast/toast'
import { ApiError } from '~/platform/bridge/errors'
import { hostCapabilities } from '~/platform/bridge/host'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { deleteCamera, listCameras, saveCamera } from './cameras'
import { type CameraRecord, newCameraRecord } from './records'
import { pullCameras } from './sync'

const sql = memoryDatabase()
/** The server's copies, and what this device has noted. */
let copies: Map<string, unknown>
let isOffline = false
let notes: Map<string, unknown>

async function reachServer<Answer>(answer: () => Answer): Promise<Answer> {
  if (isOffline) throw new Error('Failed to fetch')
  return answer()
}
const sync = {
  set: (_plugin: string, key: string, value: unknown) => reachServer(() => copies.set(key, structuredClone(value))),
  delete: (_plugin: string, key: string) =>
    reachServer(() => {
      if (!copies.delete(key)) throw new ApiError('not found', 404)
    }),
  list: () => reachServer(() => [...copies].map(([key, value]) => ({ key, value }))),
}
const keyValues = {
  kvSet: async (_plugin: string, key: string, value: unknown) => void notes.set(key, value),
  kvDelete: async (_plugin: string, key: string) => void notes.delete(key),
  kvList: async (_plugin: string, prefix = '') => [...notes].flatMap(([key, value]) => (key.startsWith(prefix) ? [{ key, value }] : [])),
}

beforeEach(async () => {
  copies = new Map()
  notes = new Map()
  isOffline = false
  standInApi({ plugin: { storage: { ...sql, ...keyValues }, sync } })
  await listCameras()
  await sql.sqlExec('', 'DELETE FROM cameras')
})

function camera(fields: Partial<CameraRecord> = {}, url = 'rtsp://host/live'): CameraRecord {
  const fresh = newCameraRecord()
  return { ...fresh, name: '정문', streams: fresh.streams.map((stream) => ({ ...stream, url })), ...fields }
}
const settled = () => vi.waitFor(() => expect(notes.size).toBe(0))
const names = async () => (await listCameras()).map(({ name }) => name)

test('a camera is stored trimmed, and the server learns neither its login nor the one in its address', async () => {
  const saved = camera({ name: ' 정문 ', username: ' ', password: ' p ' }, 'rtsp://me:se/cret@host/live')
  expect(await saveCamera(saved)).toEqual({ ok: true })
  await settled()
  expect((await listCameras()).map(({ name, username, password }) => [name, username, password])).toEqual([['정문', undefined, ' p ']])
  expect(JSON.stringify([...copies.values()])).toContain('"rtsp://host/live"')
  expect(JSON.stringify([...copies.values()])).not.toMatch(/secret|cret|password/)

  await pullCameras()
  expect((await listCameras())[0]?.streams[0]?.url).toBe('rtsp://me:se/cret@host/live')
})

test('without a key store a camera is renamed and keeps its password; a new one is left out', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  await saveCamera(camera({ password: 'old' }))
  vi.spyOn(hostCapabilities, 'sshLocal', 'get').mockReturnValue(true)
  const rename = async (changes: Partial<CameraRecord>) => {
    for (const stored of await listCameras()) expect(await saveCamera({ ...stored, ...changes })).toEqual({ ok: true })
    return listCameras()
  }
  expect(await rename({ name: '후문' })).toMatchObject([{ name: '후문', password: 'old' }])
  expect(await rename({ name: '창고', password: 'new' })).toMatchObject([{ name: '창고', password: 'old' }])
  expect(getToasts()).toHaveLength(1)
})

test.each([
  [{ name: ' ', streams: [] }, ['이름을 입력하세요', '최소 한 개의 스트림이 필요합니다']],
  [camera({ name: '' }, ' '), ['이름을 입력하세요', '첫 번째 스트림 URL 을 입력하세요']],
])('what is missing is told in order', async (fields, errors) => {
  expect(await saveCamera(camera(fields))).toEqual({ ok: false, errors })
  expect(await listCameras()).toEqual([])
})

test('what was changed and deleted offline stays so at the next opening, and reaches the server then', async () => {
  const [kept, gone] = [camera({ id: 'kept' }), camera({ id: 'gone', name: '로비' })]
  await saveCamera(kept)
  await saveCamera(gone)
  await settled()

  isOffline = true
  await saveCamera({ ...kept, name: '후문' })
  await deleteCamera('gone')
  vi.spyOn(console, 'warn').mockImplementation(() => undefined)
  await pullCameras()
  expect(await names()).toEqual(['후문'])

  isOffline = false
  await pullCameras()
  expect(await names()).toEqual(['후문'])
  expect([...copies.values()]).toMatchObject([{ id: 'kept', name: '후문' }])
  expect(notes.size).toBe(0)
})

test('a pull does not undo what is saved while it runs, and takes over the rest', async () => {
  const edited = camera({ id: 'edited' })
  await saveCamera(edited)
  await settled()
  copies.set('other', { ...camera({ id: 'other', name: '옥상' }), username: 'them' })
  copies.set('broken', 'no camera')
  // The server has answered before the change, and its answer arrives after it.
  const list = async () => {
    const answer = await sync.list()
    await saveCamera({ ...edited, name: '새 이름' })
    return answer
  }
  standInApi({ plugin: { storage: { ...sql, ...keyValues }, sync: { ...sync, list } } })
  await pullCameras()
  expect((await names()).toSorted()).toEqual(['새 이름', '옥상'])
  expect(await listCameras()).not.toContainEqual(expect.objectContaining({ username: 'them' }))
})

test('a row that only has an address is one stream; streams that are no list count as none', async () => {
  const insert = 'INSERT INTO cameras (id, name, streams, rtsp_url, created_at) VALUES (?, ?, ?, ?, ?)'
  await sql.sqlRun('', insert, ['a', 'a', null, 'rtsp://host/a', 3])
  await sql.sqlRun('', insert, ['b', 'b', '{"0":{}}', 'rtsp://host/b', 2])
  await sql.sqlRun('', insert, ['c', 'c', '[broken', '', 1])
  expect((await listCameras()).map(({ streams }) => streams.map(({ label, url, protocol }) => [label, url, protocol]))).toEqual([
    [['Main', 'rtsp://host/a', 'rtsp']],
    [['Main', 'rtsp://host/b', 'rtsp']],
    [],
  ])
})

test('what is under way as the user signs out changes neither the cameras nor the server copies of the next one', async () => {
  await saveCamera(camera())
  await settled()
  await sql.sqlExec('', 'DELETE FROM cameras')
  const answers: (() => void)[] = []
  const late = () => new Promise<void>((resolve) => answers.push(resolve))
  const theirs = await sync.list()
  vi.spyOn(sync, 'list').mockImplementationOnce(() => late().then(() => theirs))
  const set = vi.spyOn(sync, 'set').mockImplementationOnce(() => late().then(() => copies))
  const pull = pullCameras()
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  await saveCamera(camera({ name: '후문' }))
  await vi.waitFor(() => expect(answers).toHaveLength(2))
  await saveCamera(camera({ name: '창고' }))

  announceUserChange()
  await sql.sqlExec('', "DELETE FROM cameras WHERE name = '후문'")
  for (const answer of answers) answer()
  await pull
  // Its turn comes after those of the last user.
  await saveCamera(camera({ name: '로비' }))
  await vi.waitFor(() => expect(JSON.stringify(set.mock.lastCall)).toContain('로비'))
  expect(set).toHaveBeenCalledTimes(2)
  expect(await names()).not.toContain('정문')
})
