/*
 * Checks the status board through its HTTP routes: what it shows and hides, how a PIN is traded
 * for a token, and how leave appears. Each test starts its own sandbox and sets its clock, so
 * neither data nor time carries over from one test to another.
 */
import { expect, onTestFinished, test } from 'vitest'
import { readBoardDay, readHallOfFame } from '~/platform/bridge/tool-records/status-board'
import { controlSandbox } from '../../../control'
import { planAnswer } from '../../../model/switches'
import { startSandbox } from '../../../start'

/**
 * Port 0 lets the system choose a free port. At three in the afternoon the noon slot for an ace
 * has passed and the one at 18:00 has not, so the day can already have an ace.
 */
async function onThursdayAfternoon() {
  const sandbox = await startSandbox({ port: 0 })
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  await control.setClock('2026-03-12T15:00:00+09:00')
  return { ...sandbox, control, doyun: await control.actAs('doyun.lee') }
}

test('the board follows tasks, keeps private events to their owner, and leaves hidden members out everywhere', async () => {
  const { control, doyun } = await onThursdayAfternoon()
  const [admin, guest] = await Promise.all([control.actAs('yerin.shin'), control.actAs('seoyul.jang')])
  const board = async () => readBoardDay((await admin.ask('GET', '/status-board')).body)
  const hall = async () => readHallOfFame((await admin.ask('GET', '/status-board/aces')).body)

  // Nothing is written on the board for this member. A task finished on the clock's day is enough
  // to turn the entry from missing to auto, with the title in its text.
  const { body } = await doyun.ask('POST', '/tasks', { title: '캐시 정리' })
  await doyun.ask('PATCH', `/tasks/${body.task.id}`, { status: 'done' })
  const before = await board()
  expect(before?.updates.find((entry) => entry.user_tag === 'doyun.lee')).toMatchObject({
    status: 'auto',
    today: expect.stringContaining('캐시 정리'),
  })
  // Searches the whole answer as text, so a private title would be caught in any field, not just
  // among the events.
  expect(JSON.stringify(before)).not.toContain('치과')
  expect(new Set((await hall())?.titles.map(({ tier }) => tier)).size).toBe(4)

  const ace = before?.worker_of_day?.user_tag ?? 'nobody'
  expect((await guest.ask('GET', '/status-board')).status).toBe(403)
  expect((await doyun.ask('PUT', '/status-board/config', { excluded_tags: [ace] })).status).toBe(403)
  // Hiding the current ace reaches further than hiding just anyone: the choice already made for
  // the slot has to give way, on the board and in the hall.
  await admin.ask('PUT', '/status-board/config', { excluded_tags: [ace] })
  const after = await board()
  expect(after?.counts?.total).toBe((before?.counts?.total ?? 0) - 1)
  expect(JSON.stringify([after, await hall()])).not.toContain(ace)

  const draft = async () => (await doyun.ask('POST', '/status-board/me/ai-draft', {})).body.draft
  expect(await draft()).toMatchObject({ ai: false, today: expect.stringContaining('캐시 정리') })
  // Before this the draft came from the tasks, with ai false. The planned answer is JSON text, and
  // its today must come back as the draft.
  await control.turn(planAnswer, { door: 'server', text: '{"today":"받아쓴 초안"}' })
  expect(await draft()).toEqual({ ai: true, today: '받아쓴 초안' })
}, 30_000)

test('a PIN is traded once and in time, for a token that opens nothing else', async () => {
  const { address, control, doyun } = await onThursdayAfternoon()
  const issue = async () => (await doyun.ask('POST', '/status-board/me/connect', {})).body
  const trade = (pairing: { connect_url: string }, pin: string) =>
    fetch(`${pairing.connect_url}/token`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ pin }),
    })
  // Both are issued before the clock moves: one is traded at once, the other is left to grow old.
  const [used, late] = [await issue(), await issue()]

  // A wrong PIN must not use up the pairing, for the right one still has to work on the next line.
  expect((await trade(used, 'wrong')).status).toBe(403)
  const { token } = await (await trade(used, used.pin)).json()
  expect((await trade(used, used.pin)).status).toBe(409)
  expect((await fetch(`${address}/api/v1/status-board`, { headers: { 'x-client-token': token } })).status).toBe(401)
  // 600,000 ms, ten minutes, after which the untouched pairing is answered as not found.
  await control.advanceClock(10 * 60_000)
  expect((await trade(late, late.pin)).status).toBe(404)
}, 30_000)

test('leave shows on the board once it is approved, and goes when it is cancelled', async () => {
  const { control, doyun } = await onThursdayAfternoon()
  const approver = await control.actAs('yerin.shin')
  const day = '2026-03-12'
  const shownLeave = async () =>
    readBoardDay((await approver.ask('GET', `/status-board?date=${day}`)).body)?.updates.find((entry) => entry.user_tag === 'doyun.lee')
      ?.leave

  const { body } = await doyun.ask('POST', '/leave/requests', { type: 'annual', start_date: day, end_date: day, submit: true })
  // A submitted request alone must not show; approval is what puts the label on the board.
  expect(await shownLeave()).toBeNull()
  await approver.ask('POST', `/leave/requests/${body.id}/approve`)
  expect(await shownLeave()).toEqual({ label: '연차' })
  await doyun.ask('POST', `/leave/requests/${body.id}/cancel`)
  expect(await shownLeave()).toBeNull()
})
