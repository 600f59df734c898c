/*
 * Checks what the service makes of bad input: refusals become texts for the user, a request
 * without a server address fails before fetch, and a malformed match is still read.
 */
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { fetchGames, getMatch, minigameErrorMessage } from './service'

const notReady = '미니게임 서버가 아직 준비되지 않았습니다.'

// Status 401, 429 and 404 win over whatever the body says. Otherwise known reasons are translated,
// an unknown reason is shown as it came, and without a reason the status number is told.
test.each([
  [401, {}, '로그인이 필요합니다.'],
  [429, { error: 'slow down' }, '제출이 너무 잦습니다. 잠시 후 다시 시도하세요.'],
  [404, { error: '대국을 찾을 수 없습니다.' }, notReady],
  [400, { error: 'NOT FOUND' }, notReady],
  [500, { error: 'not_found' }, notReady],
  [403, { error: 'auth required' }, '로그인이 필요합니다.'],
  [409, { error: '상대 차례입니다.' }, '상대 차례입니다.'],
  [500, undefined, '요청 실패 (500)'],
])('status %s with %j reads "%s"', (status, body, text) => {
  expect(minigameErrorMessage({ status, body })).toBe(text)
})

test('without a server address nothing is sent', async () => {
  const fetched = vi.fn()
  vi.stubGlobal('fetch', fetched)
  standInApi({ getSettings: async () => ({ server_url: '' }) })
  await expect(fetchGames()).rejects.toThrow('서버 주소를 찾을 수 없습니다.')
  expect(fetched).not.toHaveBeenCalled()
})

test('a cell that makes no sense leaves the others where they are', async () => {
  // The text, the 9 and the null row are each out of place. The bad cells become 0 and the bad row
  // an empty one, so the 1 and the 2 keep their column and row.
  const match = { id: 7, status: 'active', size: 3, grid: [[0, 'x', 1], null, [2, 9, 0]], players: [null] }
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify(match)))
  standInApi({ getSettings: async () => ({ server_url: 'https://talk.example' }) })
  const grid = [[0, 0, 1], [], [2, 0, 0]]
  expect(await getMatch('7')).toMatchObject({ id: '7', grid, players: [], your_turn: false, win_line: null })
})
