import { expect, test, vi } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { bodyOf, draftOf, mergeCampaign } from './campaigns/campaign-draft'
import { filterDisplays, noFilter, toggleShown } from './displays/display-filter'
import { formatHeartbeatAge } from './displays/display-texts'
import { patchOfDisplay } from './displays/settings/display-edit'
import { formatAssetSize, formatSeconds } from './formats'
import { dwellOf, patchOfForm } from './library/asset-edit'
import { readAsset, readCampaign, readDisplay } from './records'
import { queryOfChoice } from './report/report-query'
import { isFullAnswer, signageApi, signageErrorText, signageRequest } from './service'

// A JSON answer yields its error or message field; other JSON is quoted as it came. Plain text is
// cut after 200 characters, while an HTML page or an empty body gives way to a general message
// with the status.
test.each([
  [500, '{"error":"disk full"}', '500: disk full'],
  [500, '{"message":"x"}', '500: x'],
  [400, '{"detail":"x"}', '400: {"detail":"x"}'],
  [400, 'null', '400: null'],
  [400, 'a'.repeat(300), `400: ${'a'.repeat(200)}`],
  [502, '<html><body>Bad Gateway</body></html>', '요청 실패 (HTTP 502)'],
  [404, '', '요청 실패 (HTTP 404)'],
])('a refusal %i of %j reads "%s"', (status, text, message) => {
  expect(signageErrorText(status, text)).toBe(message)
})

// A Response made from a body alone has status 200, so the failure has to come from reading the
// body. Guest networks answer with such sign-in pages.
test('an answer that is no JSON is a failure, also with a status of success', async () => {
  standInApi({ getSettings: async () => ({ server_url: 'http://server', client_token: 't' }) })
  for (const page of ['<!doctype html><p>Sign in to the guest network</p>', '']) {
    vi.stubGlobal('fetch', async () => new Response(page))
    await expect(signageRequest('/displays')).rejects.toThrow('요청 실패 (HTTP 200)')
  }
})

// The columns are the contents the server has, the most it gives per answer, and the expected
// length with whether the answer is full. A most of 0 stands for a server that refuses a limit
// above 300 with status 400, so the last case passes only if the library asks again with a smaller
// limit.
test.each([
  ['has 299', 299, 500, [299, false]],
  ['has 332', 332, 500, [332, false]],
  ['has 900', 900, 500, [500, true]],
  ['gives 300 at most', 332, 300, [300, true]],
  ['refuses to be asked for more than 300', 332, 0, [300, true]],
])('of a server that %s, the library shows as many contents as it can get', async (_, count, most, shown) => {
  standInApi({ getSettings: async () => ({ server_url: 'http://server', client_token: 't' }) })
  vi.stubGlobal('fetch', async (url: string) => {
    const limit = Number(new URL(url).searchParams.get('limit'))
    if (limit > 300 && !most) return new Response('', { status: 400 })
    // With most at 0 the limit itself takes its place, or the length would be 0. For 332 contents
    // and a most of 300, the answer holds 300.
    const length = Math.min(count, limit, most || limit)
    return Response.json({ items: Array.from({ length }, (_, n) => ({ _id: `${n}`, type: 'image' })) })
  })
  const assets = await signageApi.listAssets()
  expect([assets.length, isFullAnswer(assets)]).toEqual(shown)
})

// Values round to the nearest unit: 1536 bytes are 1.5 KB and read 2 KB. Seconds round before they
// are split into minutes, so 119.7 becomes 120 and reads 2 minutes 0 seconds, not 1 minute 60.
test.each([
  [1023, '1023 B', 0, '0초'],
  [1536, '2 KB', 45, '45초'],
  [1_048_576, '1.0 MB', 125, '2분 5초'],
  [1_073_741_824, '1.00 GB', 119.7, '2분 0초'],
])('%i bytes are %s, %d seconds %s', (bytes, size, seconds, time) => {
  expect([formatAssetSize(bytes), formatSeconds(seconds)]).toEqual([size, time])
})

// The rounded value decides the unit. 3570 seconds are 59.5 minutes, which round to 60 and so read
// as one hour; 36 hours are 1.5 days and read as two.
test.each([
  [45, '45초 전'],
  [89, '1분 전'],
  [90, '2분 전'],
  [3570, '1시간 전'],
  [30 * 3600, '1일 전'],
  [36 * 3600, '2일 전'],
])('a report %i seconds ago is %s', (seconds, text) => {
  // The present is passed in as a fixed moment, so the result does not depend on the clock.
  expect(formatHeartbeatAge(new Date(1e12 - seconds * 1000).toISOString(), 1e12)).toBe(text)
})

// d1 is offline and therefore filtered out, yet it was selected before. The first toggle adds d0
// and d2 behind it; the second finds all shown ones selected and takes out just those.
test('selecting all concerns the shown displays only', () => {
  const displays = [true, false, true].flatMap((online, n) => readDisplay({ _id: `d${n}`, name: `로비 ${n}`, online }) ?? [])
  const shown = filterDisplays(displays, { ...noFilter, search: ' 로비 ', state: 'online' })
  const selected = toggleShown(['d1'], shown)
  expect(selected).toEqual(['d1', 'd0', 'd2'])
  expect(toggleShown(selected, shown)).toEqual(['d1'])
})

// A blank title and a missing time fall back to the asset's values, and empty tags between commas
// are dropped. Of the times, 0.5 has no whole second and keeps the old 8, 2.5 becomes 2, and -3 is
// raised to 1.
test('what is left empty in an asset keeps its old value, and so does a display time of 0', () => {
  const asset = readAsset({ _id: 'a', title: '포스터', default_dwell_sec: 8 })
  if (!asset) throw new Error('This is an asset')
  const patch = patchOfForm(asset, { title: ' ', dwell: null, tags: 'a , , b,' })
  expect(patch).toEqual({ title: '포스터', default_dwell_sec: 8, tags: ['a', 'b'] })
  expect([0, 0.5, 2.5, -3].map((seconds) => dwellOf(8, seconds))).toEqual([8, 8, 2, 1])
})

// The changed location is not in the patch, because it was not edited here. The added tag joins
// the colleague's list instead of replacing it. The playlist id counts for nothing while the
// assignment's kind is still 'none'.
test('saving a display leaves alone what a colleague may have changed meanwhile', () => {
  const display = readDisplay({ _id: 'd', name: '로비', location: '1층', tags: ['입구'] })
  if (!display) throw new Error('This is a display')
  const edited = { ...display, name: ' 정문 ', tags: ['입구', '행사'], assignment: { ...display.assignment, playlist_id: 'p' } }
  const newest = { ...display, location: '2층', tags: ['직영', '입구'] }
  expect(patchOfDisplay(display, edited, newest)).toEqual({ name: '정문', tags: ['직영', '입구', '행사'] })
})

// The draft still holds a tag from another kind of target, which must not reach the server.
test('only the targets of the chosen kind are sent, and an empty priority is the usual one', () => {
  const draft = { ...draftOf(undefined, 'p'), kind: 'groups' as const, tags: ['입구'], groupIds: ['g'], priority: null }
  expect(bodyOf(draft)).toMatchObject({
    target: { kind: 'groups', tags: [], group_ids: ['g'], display_ids: [] },
    priority: 100,
    end_at: null,
  })
})

// Removing a here and adding c there leaves b and c, and the colleague's priority of 250 survives
// because it was not touched here. The start has 30 seconds that must outlast the way through the
// draft.
test('a campaign keeps what a colleague changed, and the screens that both have chosen', () => {
  const target = { kind: 'groups', group_ids: ['a', 'b'] }
  const opened = mustRead(readCampaign, { _id: 'c', name: '봄', playlist_id: 'p', target, start_at: '2031-04-02T00:00:30.000Z' })
  const newest = { ...opened, priority: 250, target: { ...opened.target, group_ids: ['a', 'b', 'c'] } }
  // The id and the status are not part of a campaign's body, so they are taken off before
  // comparing.
  const { _id, status, ...body } = newest
  expect(mergeCampaign(opened, { ...draftOf(opened), name: '봄 특별전', groupIds: ['b'] }, newest)).toEqual({
    ...body,
    name: '봄 특별전',
    target: { ...opened.target, group_ids: ['b', 'c'] },
  })
  // Changing the kind here replaces the whole target, including the group that the colleague
  // added.
  const tags = mergeCampaign(opened, { ...draftOf(opened), kind: 'tags', tags: ['입구'] }, newest).target
  expect(tags).toEqual({ kind: 'tags', tags: ['입구'], group_ids: [], display_ids: [] })
})

test('a report of one day runs from midnight to midnight of this device', () => {
  const { from, to } = queryOfChoice({ first: '2026-03-12', last: '2026-03-12', deviceId: '' })
  expect([from, to]).toEqual([new Date(2026, 2, 12).toISOString(), new Date(2026, 2, 12, 23, 59, 59, 999).toISOString()])
})
