/*
 * Runs `createEditLock` against a faked host part and a faked clock, so heartbeats come only when
 * a test advances the time. The tests follow a lock from `acquire` through heartbeats and saves to
 * `release`, with replies that are refused, rejected or late on the way. The defaults before each
 * test: the lock is granted, heartbeats confirm it, and `v1` is current.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { createEditLock } from './edit-lock'

const vault = {
  get: vi.fn(),
  editAcquire: vi.fn(),
  editHeartbeat: vi.fn(),
  editSave: vi.fn(),
  editRelease: vi.fn(),
}
const onTaken = vi.fn()
/**
 * Unless a test sets an answer it gives undefined, which counts as a no, so a question that nobody
 * expected makes the save fail.
 */
const mayReplace = vi.fn()
const currentIs = (id: string) => vault.get.mockResolvedValue({ versions: [{ id, version_no: 1, created_at: 1, is_current: true }] })

beforeEach(() => {
  vi.useFakeTimers()
  // Drops the replies that an earlier test has set, so the defaults have to come after it.
  vi.resetAllMocks()
  vault.editAcquire.mockResolvedValue({ ok: true, content: '안녕' })
  vault.editHeartbeat.mockResolvedValue({ mine: true })
  currentIs('v1')
  standInApi({ vault })
})
afterEach(() => vi.useRealTimers())

test('keeps a lock alive until the editor closes, also after a failed heartbeat', async () => {
  const lock = createEditLock('f1', onTaken, mayReplace)
  expect(await lock.acquire('김민수')).toEqual({ ok: true, text: '안녕', version: 'v1' })
  expect(vault.editAcquire).toHaveBeenCalledWith('f1', { name: '김민수', force: false })
  vault.editHeartbeat.mockRejectedValueOnce(new Error('offline'))
  // Beats fall at 15 and 30 seconds; the first is rejected, and the second shows that the interval
  // went on.
  await vi.advanceTimersByTimeAsync(30_000)
  expect(vault.editHeartbeat.mock.calls).toEqual([['f1'], ['f1']])
  expect(onTaken).not.toHaveBeenCalled()

  vault.editRelease.mockRejectedValue(new Error('offline'))
  await lock.release()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(vault.editHeartbeat).toHaveBeenCalledTimes(2)
})

test('tells who is editing, and takes the lock over only on demand', async () => {
  const lock = createEditLock('f1', onTaken, mayReplace)
  vault.editAcquire.mockResolvedValueOnce({ ok: false, locked_by: '이서연' }).mockResolvedValueOnce({ ok: true })
  expect(await lock.acquire('김민수')).toEqual({ ok: false, holder: '이서연' })
  await vi.advanceTimersByTimeAsync(15_000)
  expect(vault.editHeartbeat).not.toHaveBeenCalled()
  expect(await lock.acquire('김민수', true)).toEqual({ ok: true, text: '', version: 'v1' })
  expect(vault.editAcquire).toHaveBeenLastCalledWith('f1', { name: '김민수', force: true })
})

test('learns from a heartbeat that the lock was taken; the host decides about the next save', async () => {
  const lock = createEditLock('f1', onTaken, mayReplace)
  await lock.acquire('김민수')
  vault.editHeartbeat.mockResolvedValue({ mine: false })
  await vi.advanceTimersByTimeAsync(15_000)
  expect(onTaken).toHaveBeenCalledOnce()
  // A refusal that names nobody gets the general holder name. Losing the lock does not stop
  // `save`: both calls reach the host.
  vault.editSave.mockResolvedValueOnce({ ok: false }).mockResolvedValueOnce({ ok: true })
  expect(await lock.save('새 글')).toEqual({ ok: false, holder: '다른 사용자' })
  expect(await lock.save('새 글')).toEqual({ ok: true, version: 'v1' })
  expect(vault.editSave).toHaveBeenLastCalledWith('f1', '새 글', null)
})

test('a version that somebody else has saved since is replaced only when the user agrees, and lines end as before', async () => {
  const lock = createEditLock('f1', onTaken, mayReplace)
  vault.editAcquire.mockResolvedValue({ ok: true, content: '가\r\n나' })
  vault.editSave.mockResolvedValue({ ok: true })
  expect(await lock.acquire('김민수')).toMatchObject({ text: '가\n나' })
  // The text was opened at `v1`, so the next save finds another version and has to ask.
  currentIs('v2')
  mayReplace.mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  expect(await lock.save('가\n다')).toEqual({ ok: false })
  expect(vault.editSave).not.toHaveBeenCalled()
  expect(await lock.save('가\n다')).toMatchObject({ ok: true })
  expect(vault.editSave).toHaveBeenCalledWith('f1', '가\r\n다', null)
  await lock.save('가')
  // The save before took `v2` as the opened version. When the newest can't be read, that one
  // stands in for it, the two match, and the count of questions stays at two.
  vault.get.mockRejectedValueOnce(new Error('offline'))
  expect(await lock.save('나')).toMatchObject({ ok: true })
  expect(mayReplace).toHaveBeenCalledTimes(2)
})

test('opens and saves also where the version can be read only under the lock, or never', async () => {
  vault.editSave.mockResolvedValue({ ok: true })
  vault.get.mockRejectedValueOnce(new Error('locked'))
  expect(await createEditLock('f1', onTaken, mayReplace).acquire('김민수')).toMatchObject({ ok: true, version: 'v1' })

  // Now both sides of the version comparison are undefined, hence equal, and the save goes through
  // unasked.
  vault.get.mockRejectedValue(new Error('refused'))
  const lock = createEditLock('f1', onTaken, mayReplace)
  expect(await lock.acquire('김민수')).toMatchObject({ ok: true, text: '안녕' })
  expect(await lock.save('새 글')).toMatchObject({ ok: true })
  expect(mayReplace).not.toHaveBeenCalled()
})

test('a lock that comes after the editor was closed is given up again', async () => {
  const lock = createEditLock('f1', onTaken, mayReplace)
  await lock.release()
  await lock.acquire('김민수')
  // One comes from `release` itself, the other from `acquire`, which finds the editor closed and
  // starts no interval.
  expect(vault.editRelease).toHaveBeenCalledTimes(2)
  await vi.advanceTimersByTimeAsync(15_000)
  expect(vault.editHeartbeat).not.toHaveBeenCalled()
})

test('fails with a reason on a host without stored files', async () => {
  standInApi()
  await expect(createEditLock('f1', onTaken, mayReplace).acquire('김민수')).rejects.toThrow('window.api.vault 사용 불가')
})
