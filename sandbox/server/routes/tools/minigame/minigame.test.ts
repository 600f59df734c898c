/*
 * Tests the arcade through a running sandbox, as players who send requests under their own names.
 * Each test starts a sandbox of its own through arcade(), so scores and matches do not carry over.
 * Where days or the one-minute limit matter, the sandbox's clock is set or moved instead of
 * waiting.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { smallCompany } from '../../../testing/small-company'

async function arcade() {
  // Port 0 lets the system choose a free port, so sandboxes can run side by side.
  const sandbox = await startSandbox({ port: 0, company: smallCompany })
  // Registered right after the start, so the sandbox is stopped even when a later step fails.
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  const [ara, bom, dan] = await Promise.all([control.actAs('ara'), control.actAs('bom'), control.actAs('dan')])
  return { control, ara, bom, dan }
}

type Player = Awaited<ReturnType<typeof arcade>>['ara']
const base = '/minigame'
/**
 * The default of 60,000 ms allows dino up to 20 × 61 = 1220 points, so 300 counts and 9000 is
 * flagged.
 */
const score = async (player: Player, points: number, duration_ms = 60_000) =>
  player.ask('POST', `${base}/scores`, { game_id: 'dino', score: points, duration_ms, client: {} })

test('people rank by their best, the earlier first, within Seoul’s days and weeks', async () => {
  const { control, ara, bom, dan } = await arcade()
  const ranking = async (period: string) => {
    const { entries } = (await ara.ask('GET', `${base}/leaderboard/dino?period=${period}`)).body
    return entries.map((entry: { user_tag: string; score: number }) => `${entry.user_tag} ${entry.score}`)
  }
  // A Sunday evening in Seoul.
  await control.setClock('2027-03-07T23:50:00+09:00')
  expect((await score(ara, 300)).body).toMatchObject({ isCompanyRecord: true, personalBest: true, rank: 1 })
  // An equal score is no company record, yet it is bom's first and so a personal best. The earlier
  // 300 stays ahead.
  expect((await score(bom, 300)).body).toMatchObject({ isCompanyRecord: false, personalBest: true, rank: 2 })
  // Twenty minutes later, but now Monday: a new day and a new week have begun.
  await control.setClock('2027-03-08T00:10:00+09:00')
  // The rank comes from ara's best of all time, the 300 from Sunday, not from the 200 just sent.
  expect((await score(ara, 200)).body).toMatchObject({ personalBest: false, rank: 1, score: 200 })
  expect((await score(dan, 9000)).body).toMatchObject({ flagged: true, isCompanyRecord: false, rank: null })

  expect(await ranking('all')).toEqual(['ara 300', 'bom 300'])
  // Sunday's plays fall out, and bom, who has no others, with them.
  expect(await ranking('week')).toEqual(['ara 200'])
  expect(await ranking('today')).toEqual(['ara 200'])
  await control.setClock('2027-03-09T00:10:00+09:00')
  // On Tuesday Monday's play still belongs to the week, but no longer to the day.
  expect([await ranking('week'), await ranking('today')]).toEqual([['ara 200'], []])
  // The flagged play leaves dan without a score and out of the total.
  expect((await dan.ask('GET', `${base}/me/dino`)).body).toEqual({ best_score: null, rank: null, total_players: 2 })
})

test('a flood of scores is refused', async () => {
  const { control, ara, bom } = await arcade()
  const statuses = []
  for (let count = 0; count < 31; count++) statuses.push((await score(ara, 10)).status)
  // Of 31 scores 30 are taken and one is refused.
  expect(statuses.filter((status) => status !== 200)).toEqual([429])
  // The limit is counted for each person, so ara's flood does not hold bom back.
  expect((await score(bom, 10)).status).toBe(200)
  // One second more than the window, which puts all earlier plays outside it.
  await control.advanceClock(61_000)
  expect((await score(ara, 10)).status).toBe(200)
  expect((await score(ara, -1)).status).toBe(400)
})

test('gomoku holds to its turns, its cells and its two players until five stand in a row', async () => {
  const { ara, bom, dan } = await arcade()
  const { id } = (await ara.ask('POST', `${base}/matches`, { game: 'gomoku' })).body
  const match = `${base}/matches/${id}`
  const move = (player: Player, x: number, y: number) => player.ask('POST', `${match}/move`, { x, y })
  // Black cannot move before somebody has joined.
  expect((await move(ara, 7, 7)).status).toBe(409)
  expect((await bom.ask('POST', `${match}/join`, {})).body).toMatchObject({ status: 'active', your_color: 'white', your_turn: false })
  expect((await dan.ask('POST', `${match}/join`, {})).status).toBe(409)
  expect((await dan.ask('GET', match)).status).toBe(403)

  expect((await move(bom, 7, 7)).status).toBe(409)
  // The gap in the middle is closed last, and makes six.
  for (const [turn, x] of [0, 1, 2, 4, 5].entries()) {
    // Black's stones lie on the diagonal where x + y is 14: first 0, 1 and 2, then 4 and 5.
    expect((await move(ara, x, 14 - x)).status).toBe(200)
    // The cell that black has just taken. The refusal does not use up bom's turn, so the next move
    // still counts.
    if (turn === 0) expect((await move(bom, 0, 14)).status).toBe(409)
    // White fills rows 0 to 3 of the last column and then skips to row 10, so as not to reach five
    // first.
    expect((await move(bom, 14, turn < 4 ? turn : 10)).status).toBe(200)
  }
  // Columns run from 0 to 14, so 15 is outside.
  expect((await move(ara, 15, 0)).status).toBe(400)
  const { body } = await move(ara, 3, 11)
  expect(body).toMatchObject({ status: 'finished', winner_tag: 'ara', your_turn: false })
  // From x = 3 the walk finds 4 and 5 one way and 2, 1 and 0 the other: 1 + 2 + 3 = 6.
  expect(body.win_line).toHaveLength(6)
  expect((await move(bom, 9, 9)).status).toBe(409)
})

test('who resigns loses, and an open room can be taken back', async () => {
  const { ara, bom } = await arcade()
  const open = async () => `${base}/matches/${(await ara.ask('POST', `${base}/matches`, { game: 'gomoku' })).body.id}`
  // Two rooms: one is given up before anybody joins, the other after.
  const [left, lost] = [await open(), await open()]
  expect((await ara.ask('POST', `${left}/resign`, {})).body).toMatchObject({ status: 'abandoned', winner_tag: null })
  expect((await bom.ask('POST', `${left}/join`, {})).status).toBe(409)
  await bom.ask('POST', `${lost}/join`, {})
  // Black resigns, so the win goes to bom as white.
  expect((await ara.ask('POST', `${lost}/resign`, {})).body).toMatchObject({ status: 'finished', winner_tag: 'bom' })
})
