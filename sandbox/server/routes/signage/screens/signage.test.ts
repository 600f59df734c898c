/*
 * Tests signage through HTTP requests to a running sandbox whose clock the tests set themselves.
 * Each test starts its own sandbox with startService. One account plays both parts: it edits
 * records as the console does and, under /displays/me, acts as a player. A second account is there
 * to be refused.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { pairingCode } from './seed'

/** A Wednesday morning in Seoul. */
const wednesday = Date.parse('2026-03-11T09:00:00+09:00')

async function startService() {
  // Port 0 lets the system pick a free port, so several sandboxes can run side by side.
  const sandbox = await startSandbox({ port: 0, now: wednesday })
  // Registered before the remaining set-up, so the sandbox is stopped even if a later step fails.
  onTestFinished(sandbox.stop)
  const control = controlSandbox(sandbox.address)
  await control.setClock(wednesday)
  const [jiwoo, guest] = await Promise.all([control.actAs('jiwoo.han'), control.actAs('seoyul.jang')])
  const ask = (method: string, path: string, body?: unknown) => jiwoo.ask(method, `/signage${path}`, body)
  const playing = async () => (await ask('GET', '/displays/me/playlist')).body
  return { control, ask, playing, askAsGuest: (path: string) => guest.ask('GET', `/signage${path}`) }
}

/**
 * Builds the key from the kind: plays('schedule', 'pier-day') gives { kind: 'schedule',
 * schedule_id: 'pier-day' }.
 */
const plays = (kind: string, id: string) => ({ kind, [`${kind}_id`]: id })

test('a device becomes a display with its first heartbeat, and plays campaign before own assignment before group', async () => {
  const { control, ask, playing } = await startService()
  // The device has not reported yet, so there is no display to play for.
  expect(await playing()).toMatchObject({ display: null, items: [], empty: true })
  await ask('POST', '/displays/me/heartbeat', { app_version: null, screen_w: 1920, screen_h: 1080 })
  const before = await playing()
  expect(before).toMatchObject({ display: { name: '' }, playlist_id: null })

  const { items } = (await ask('GET', '/displays')).body
  // The newest display is expected last in the list, here the one just made by the heartbeat.
  const own = items.at(-1)
  expect(own).toMatchObject({ online: true, assignment: { kind: 'none' } })
  const path = `/displays/${own._id}`
  await ask('PATCH', path, { group_id: 'busan' })
  const grouped = await playing()
  expect(grouped.playlist_id).toBe('busan')
  expect(grouped.revision).not.toBe(before.revision)

  // The group is still 'busan', so a change of playlist shows that the display's own assignment
  // goes first. At 09:00 only the day rule of the schedule applies.
  await ask('PATCH', path, { assignment: plays('schedule', 'pier-day') })
  expect((await playing()).playlist_id).toBe('day-pier')
  // One second before the sunset rule starts the clock still reads 16:59. At 17:00 both rules
  // match, and priority 10 beats 0.
  await control.setClock(Date.parse('2026-03-11T16:59:59+09:00'))
  expect((await playing()).playlist_id).toBe('day-pier')
  await control.setClock(Date.parse('2026-03-11T17:00:00+09:00'))
  expect((await playing()).playlist_id).toBe('evening-pier')
  // Five past midnight lies outside all the rules, so the schedule's default plays.
  await control.setClock(Date.parse('2026-03-12T00:05:00+09:00'))
  expect((await playing()).playlist_id).toBe('day-pier')

  const target = { kind: 'displays', display_ids: [own._id] }
  const ends = '2026-03-12T01:00:00+09:00'
  // Both get the default priority of 100 and are active at once for want of a start, so the one
  // made later has to win. The seeded 'opening' campaign does not interfere, as it reaches only
  // tagged screens.
  for (const playlist_id of ['clinic', 'opening']) await ask('POST', '/campaigns', { name: playlist_id, playlist_id, target, end_at: ends })
  expect((await playing()).playlist_id).toBe('opening')
  // At the very moment of its end a campaign no longer counts, and the schedule's default returns.
  await control.setClock(Date.parse(ends))
  expect((await playing()).playlist_id).toBe('day-pier')
  // The only heartbeat was sent at 09:00, sixteen hours earlier on this clock.
  expect((await ask('GET', '/displays')).body.items.at(-1).online).toBe(false)
})

test('screens leave out what is switched off or archived, and reports what was on for no second', async () => {
  const { ask, playing } = await startService()
  await ask('POST', '/displays/pair', { name: '회의실', orientation: 'portrait' })
  const { items } = (await ask('GET', '/displays')).body
  await ask('PATCH', `/displays/${items.at(-1)._id}`, { assignment: plays('playlist', 'opening') })
  const item = (asset_id: string, enabled = true) => ({ asset_id, dwell_sec: 8, transition: 'fade', enabled })
  // Of the three items one is switched off and the next line archives another, which leaves the
  // video alone.
  await ask('PATCH', '/playlists/opening', { items: [item('poster-a', false), item('poster-b'), item('entrance-loop')] })
  // Before this edit and after it, 'opening' is the one playlist that names poster-b.
  expect((await ask('DELETE', '/assets/poster-b')).body.in_use_playlists).toBe(1)
  expect((await playing()).items).toMatchObject([{ asset_id: 'entrance-loop', type: 'video', duration_sec: 4 }])

  const showing = (duration_shown_sec: number) => ({
    asset_id: 'poster-b',
    played_at: new Date(wednesday).toISOString(),
    duration_shown_sec,
  })
  // The showing of no second is accepted but must not count as a play: two plays remain, with 8 +
  // 7 = 15 seconds.
  await ask('POST', '/displays/me/play-events', { events: [showing(8), showing(0), showing(7)] })
  // Asking for this device alone keeps the seeded month out of the sums. The title must still
  // appear although the asset is archived.
  const report = await ask('GET', `/reports/proof-of-play?device_id=${items.at(-1).device_id}`)
  expect(report.body).toMatchObject({ total_plays: 2, total_seconds: 15, by_asset: [{ title: '성수 포스터 B안', plays: 2 }] })
})

test('says why it refuses', async () => {
  const { ask, askAsGuest } = await startService()
  const claim = { code: pairingCode, name: '승강장', orientation: 'landscape' }
  // Awaited before the refusals below, since the second claim can fail only once the code is used
  // up.
  expect((await ask('POST', '/pair/claim', claim)).body).toMatchObject({ name: '승강장', online: true })
  const refusals = await Promise.all([
    ask('POST', '/pair/claim', claim),
    ask('PATCH', '/displays/nobody', { name: 'x' }),
    ask('POST', '/rollout', { stable_version: '9.9.9', canary_version: null }),
    ask('POST', '/campaigns', { name: 'x', playlist_id: 'busan', start_at: '2026-04-02T00:00:00Z', end_at: '2026-04-01T00:00:00Z' }),
    askAsGuest('/displays'),
  ])
  // In the order of the requests: code already used, unknown display, unregistered version, end
  // before start, and an account without access.
  expect(refusals.map(({ status }) => status)).toEqual([404, 404, 400, 400, 403])
  for (const { body } of refusals) expect(body.error).toMatch(/[가-힣]/)
})

test('the world has screens in every state', async () => {
  const { ask } = await startService()
  const [{ body: health }, { body: campaigns }] = await Promise.all([ask('GET', '/health'), ask('GET', '/campaigns')])
  // The seed makes 152 screens; the bound leaves some room for changing the sites.
  expect(health.total).toBeGreaterThan(140)
  for (const count of [health.offline, health.outdated, health.unassigned]) expect(count).toBeGreaterThan(0)
  // The four statuses are active, scheduled, ended and disabled, so each has to occur at least
  // once.
  expect(new Set(campaigns.items.map(({ status }: { status: string }) => status)).size).toBe(4)
})
