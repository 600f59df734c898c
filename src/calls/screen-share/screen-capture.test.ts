/*
 * Runs the capture functions against a faked permission state and a faked getUserMedia, to tell a
 * refusal by the system from a failure of the capture itself. Plain strings stand for streams, as
 * the code passes them through unread.
 */
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { findShareSources, getScreenPermissionGuide, getScreenStream, withScreenAccess } from './screen-capture'

const limits = { maxWidth: 1920, maxHeight: 1080, fps: 24 }

/**
 * Each permission() call takes the next status, and 'granted' follows when they run out. The order
 * therefore matters: first the check before the work, then the one after it fails.
 */
function standInSystem(statuses: string[], getUserMedia: (wanted: MediaStreamConstraints) => Promise<unknown>) {
  const primePermission = vi.fn(async () => undefined)
  standInApi({ capture: { permission: async () => ({ status: statuses.shift() ?? 'granted' }), primePermission } })
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  return primePermission
}

const capture = () => withScreenAccess(() => getScreenStream('window:9', limits))
const refuse = async () => {
  throw new Error('no picture')
}

// In the first row the work never starts; in the second it starts, fails, and the second check
// finds 'denied'.
test.each([
  ['the system forbids it', ['denied'], refuse],
  ['the user says no when the system asks', ['not-determined', 'denied'], refuse],
])('when %s, the user is told where the switch is', async (_when, statuses, getUserMedia) => {
  const primePermission = standInSystem(statuses, getUserMedia)
  expect(await capture()).toEqual({ kind: 'forbidden', guide: expect.stringContaining('화면 기록 권한') })
  expect(primePermission).toHaveBeenCalled()
})

// A rejected list is treated as an empty one, so both rows go on to the permission check.
test.each([
  ['refuses to list its screens', refuse],
  ['lists none of them', async () => []],
])('a system that %s says where the switch is', async (_how, listSources) => {
  standInApi({ capture: { listSources, permission: async () => ({ status: 'denied' }), primePermission: async () => undefined } })
  expect(await findShareSources()).toMatchObject({ kind: 'forbidden' })
})

test('a source that is gone is a failure of its own', async () => {
  // Still granted after the failure, so the original error is thrown on.
  standInSystem(['granted', 'granted'], refuse)
  await expect(capture()).rejects.toThrow('no picture')
})

test('without the sound of the system the picture alone is shared', async () => {
  // The first request, with sound, is refused; the second asks with audio false and succeeds.
  standInSystem([], async ({ audio }) => (audio ? refuse() : 'picture'))
  expect(await getScreenStream('screen:1', limits, { audio: true })).toBe('picture')
})

// Equal names merge and empty ones drop out. The last row has four candidates, of which the first
// three are kept.
test.each([
  [{ appName: 'Parlora Beta', executableName: 'Parlora Beta', isPackaged: true }, 'Parlora Beta / Parlora'],
  [{ appName: '', executableName: 'host', isPackaged: false }, 'host / Parlora / 데스크톱 런타임'],
  [{ appName: 'a', executableName: 'b', isPackaged: false }, 'a / b / Parlora'],
])('the guide names what the system may list: %j', async (application, names) => {
  standInApi({ capture: { permission: async () => ({ status: 'denied', ...application }) } })
  expect(await getScreenPermissionGuide()).toContain(`에서 ${names} 항목을`)
})
