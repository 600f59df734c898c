/*
 * Checks the gantt routes over HTTP against a sandbox that each test starts for itself and that is
 * stopped when the test finishes. One test moves a seeded item and watches the analysis change;
 * the other syncs with the sandbox's own report portal, changing its feed through `turn` between
 * calls. The order of steps matters, since the later expectations count on what earlier calls
 * stored.
 */
import { expect, onTestFinished, test } from 'vitest'
import { controlSandbox } from '../../../control'
import { startSandbox } from '../../../start'
import { feedPath, feedTokens } from '../report-portal/feeds'
import { portalAddress, setPortalFeed, setPortalState } from '../report-portal/switches'

async function start() {
  const sandbox = await startSandbox({ port: 0 })
  onTestFinished(sandbox.stop)
  return controlSandbox(sandbox.address)
}

test('findings follow the dates, and wrong dates and guests are refused', async () => {
  const { actAs } = await start()
  const [jiwoo, guest] = await Promise.all([actAs('jiwoo.han'), actAs('seoyul.jang')])
  const findings = async () => JSON.stringify((await jiwoo.ask('GET', '/gantt/analysis?sources=gantt%2Cportal')).body)
  const move = async (start: string, end: string) => (await jiwoo.ask('PATCH', '/gantt/nodes/install', { start, end })).status

  expect((await guest.ask('GET', '/gantt/timeline')).status).toBe(403)
  expect(await findings()).toMatch(/선행 지연: 전기 증설.*담당 중복: 최민준.*기한 초과: 화면 콘텐츠 제작/)
  // The first pair ends before it starts. The second is in order, so only the impossible 30
  // February can cause its 400. Neither refusal may change the item.
  expect([await move('2999-01-02', '2999-01-01'), await move('2999-02-30', '2999-03-09'), await move('2999-01-01', '2999-01-02')]).toEqual([
    400, 400, 200,
  ])
  expect(await findings()).not.toMatch(/선행 지연|담당 중복/)
})

test('a sync really fetches the feed, only for administrators, and no answer holds a token', async () => {
  const { actAs, turn } = await start()
  const [jiwoo, admin] = await Promise.all([actAs('jiwoo.han'), actAs('yerin.shin')])
  const feed = (await turn(portalAddress, undefined)) + feedPath
  const sync = async (force: boolean) => (await admin.ask('POST', '/gantt/portals/seongsu/sync', { force })).body.result
  const tryOut = async (draft: object) => (await admin.ask('POST', '/gantt/portals/test', draft)).body.ok

  expect((await jiwoo.ask('GET', '/gantt/portals')).body.error).toContain('admin')
  expect(await tryOut({ url: feed, auth_mode: 'bearer', token: 'guessed' })).toBe(false)
  // The pasted address has spaces around it and `/docs` after the token; both must be tolerated.
  expect(await tryOut({ url: ` ${feed}/${feedTokens.busan}/docs `, auth_mode: 'path' })).toBe(true)

  // Connecting has already synced once, so a plain sync finds nothing new, while a forced one
  // counts all 5 tasks.
  expect([(await sync(false)).upserted, (await sync(true)).upserted]).toEqual([0, 5])
  await turn(setPortalFeed, { token: feedTokens.seongsu, tasks: [{ id: 'walls', title: '벽체' }, { title: 'no id' }] })
  // Of the 5 earlier tasks only `walls` is left, with new content: 1 upserted, 5 - 1 = 4 deleted.
  // The task without an id is not counted.
  expect(await sync(false)).toEqual({ ok: true, upserted: 1, deleted: 4, task_count: 1 })

  await turn(setPortalState, { state: 'html' })
  const added = await admin.ask('POST', '/gantt/portals', { name: '부산', url: `${feed}/${feedTokens.busan}`, auth_mode: 'path' })
  expect(added.body.portal.sync_status).toBe('error')
  expect(JSON.stringify([added, await admin.ask('GET', '/gantt/portals')])).not.toContain('feed-token')
})
