/*
 * Runs the service with standInIam in place of the server, which notes the requests and gives the
 * answers a test sets. The tests fix how requests are written, how answers are read and whose
 * words a refusal carries; the last one covers the rights check.
 */
import { expect, test } from 'vitest'
import { holderOf, standInIam } from '../testing/stand-in-iam'
import { holds } from './rights'
import { fetchAuditCsv, iamApi } from './service'

// A slash in a user tag has to be encoded, or "a/b" would become two path segments, while the
// colon of the server's id "t:1" stays. A hard of false leaves no trace in the request.
test.each<[string, () => Promise<unknown>]>([
  ['GET /members?limit=200', () => iamApi.members({ q: '', status: '', limit: 200 })],
  ['GET /members?q=+&status=active', () => iamApi.members({ q: ' ', status: 'active' })],
  ['POST /members/a%2Fb%20c%40d/offboard {}', () => iamApi.offboardMember('a/b c@d')],
  ['DELETE /teams/t:1/members/a%2Fb', () => iamApi.removeTeamMember('t:1', 'a/b')],
  ['PATCH /teams/t1 {"lead_user_tag":null}', () => iamApi.updateTeam('t1', { lead_user_tag: null })],
  ['DELETE /groups/g1', () => iamApi.deleteGroup('g1', false)],
  ['DELETE /teams/t1?hard=1', () => iamApi.deleteTeam('t1', true)],
])('sends %s', async (request, call) => {
  // Has to come before the call, which fills this array as its request goes out.
  const requests = standInIam()
  await call()
  expect(requests).toEqual([request])
})

test('an empty list of grade definitions is not the same as none', async () => {
  standInIam({ 'GET /leadership': { grade_defs: [] } })
  expect((await iamApi.leadership()).grade_defs).toEqual([])
  // Takes the place of the answers set above, so the leadership now comes without grade_defs.
  standInIam()
  expect((await iamApi.leadership()).grade_defs).toBeUndefined()
})

// One second after the epoch gives 1000, and the number 2000 already counts milliseconds.
// "yesterday" is no date, and 1e20 lies beyond the 8.64e15 that a Date can hold, so both end as
// undefined.
test('an entry of the log whose time is no date is kept without one', async () => {
  standInIam({ 'GET /audit': { logs: ['1970-01-01T00:00:01Z', 2000, 'yesterday', 1e20].map((at, place) => ({ id: `a${place}`, at })) } })
  expect((await iamApi.audit()).map(({ at }) => at)).toEqual([1000, 2000, undefined, undefined])
})

test('a refusal speaks in the words of the server, but for the export', async () => {
  standInIam({ 'GET /audit': Response.json({ error: '권한이 없습니다' }, { status: 403 }) })
  await expect(iamApi.audit()).rejects.toThrow('권한이 없습니다')
  // The same 403 as above, but the export builds its message from the status alone.
  await expect(fetchAuditCsv('')).rejects.toThrow('HTTP 403')
})

test('wildcards open nothing in the console', () => {
  expect(holds(holderOf('*', 'teams.*'), 'teams.edit')).toBe(false)
  expect(holds(holderOf('teams.edit'), 'teams.edit')).toBe(true)
})
