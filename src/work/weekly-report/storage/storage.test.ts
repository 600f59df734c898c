/*
 * Checks how settings, teams and reports behave when stores fail, answer late or are changed by
 * others. Each case gets its own sample context, whose maps show what the device, the synced store
 * and the organisation's store hold, and whose mocks can be made to fail once. The settings cases
 * often have to wait, because a load may answer before its background work is done.
 */
import { expect, test, vi } from 'vitest'
import { ApiError } from '~/platform/bridge/errors'
import { sampleContext, sampleReport } from '../testing/samples'
import { createSharedReports } from './reports'
import { defaultWeeklySettings, loadWeeklySettings, saveWeeklySettings } from './settings'
import { registerTeam } from './teams'

const inTeam = (team: string) => ({ ...defaultWeeklySettings, team })

test('a new device waits for the synced settings, any other has them from its next load on', async () => {
  const { ctx, synced, device } = sampleContext()
  synced.set('settings', { team: '개발' })
  expect(await loadWeeklySettings(ctx)).toEqual(inTeam('개발'))
  synced.set('settings', { team: '기획' })
  // The device already has a record, so this load answers with it and pulls the newer one in the
  // background. The wait below is for that pull, which stores the server's value as it came,
  // without the defaults filled in.
  expect(await loadWeeklySettings(ctx)).toEqual(inTeam('개발'))
  await vi.waitFor(() => expect(device.get('settings')).toEqual({ team: '기획' }))
  expect(await loadWeeklySettings(ctx)).toEqual(inTeam('기획'))
})

test('settings that cannot be read are not taken for missing ones', async () => {
  const { ctx, kv, sync, synced, device } = sampleContext()
  synced.set('settings', inTeam('개발'))
  kv.get.mockRejectedValueOnce(new Error('locked'))
  await expect(loadWeeklySettings(ctx)).rejects.toThrow('locked')
  sync.get.mockRejectedValueOnce(new Error('offline'))
  await expect(loadWeeklySettings(ctx)).rejects.toThrow('offline')
  // The write reports success but stores nothing. The second look at the device then finds no
  // record, and the load falls back on what it has just pulled.
  kv.set.mockResolvedValueOnce(undefined)
  expect([await loadWeeklySettings(ctx), device.size], 'on a device that keeps nothing').toEqual([inTeam('개발'), 0])
})

test('settings saved out of reach are sent by the next load instead of being pulled over', async () => {
  const { ctx, sync, synced, device } = sampleContext()
  synced.set('settings', inTeam('기획'))
  sync.set.mockRejectedValueOnce(new Error('offline'))
  await saveWeeklySettings(ctx, defaultWeeklySettings, inTeam('개발'))
  await loadWeeklySettings(ctx)
  // Comparing the whole device also shows that the 'settings-unsynced' entry is gone. Were it left
  // behind, later loads would go on pushing instead of pulling.
  await vi.waitFor(() => expect([...device]).toEqual([['settings', inTeam('개발')]]))
  expect(synced.get('settings')).toEqual(inTeam('개발'))
})

test.each(['at once', 'by the next load'])('what another device has changed meanwhile stays when a save is sent %s', async (when) => {
  const { ctx, sync, synced, device } = sampleContext()
  synced.set('settings', inTeam('기획'))
  const opened = await loadWeeklySettings(ctx)
  synced.set('settings', { ...opened, team: '개발', notifyTags: ['lead'] })
  // With the first sending refused, the save still succeeds on the device, and the load after it
  // does the merging. Otherwise the save itself merges, and both ways must end in the same record.
  if (when !== 'at once') sync.set.mockRejectedValueOnce(new Error('offline'))
  await saveWeeklySettings(ctx, opened, { ...opened, githubUsername: 'gildong' })
  await loadWeeklySettings(ctx)
  const merged = { ...opened, team: '개발', notifyTags: ['lead'], githubUsername: 'gildong' }
  await vi.waitFor(() => expect([...device]).toEqual([['settings', merged]]))
  expect(synced.get('settings')).toEqual(merged)
})

test('a pull that began before a save does not overwrite it', async () => {
  const { ctx, sync, synced } = sampleContext()
  synced.set('settings', inTeam('기획'))
  const stale = await sync.get('settings')
  // Runs a complete save while the pull waits for its answer. The save raises the revision, so the
  // pull finds itself out of date and does not write the stale value to the device.
  sync.get.mockImplementationOnce(async () => {
    await saveWeeklySettings(ctx, defaultWeeklySettings, inTeam('개발'))
    return stale
  })
  await loadWeeklySettings(ctx)
  // The three are the direct call above, the pull, and the push made by the save inside it.
  await vi.waitFor(() => expect(sync.get).toHaveResolvedTimes(3))
  expect((await loadWeeklySettings(ctx)).team).toBe('개발')
})

// Columns are the number of refused writes, the error text, the teams left and the writes tried.
// Two conflicts leave room for a third try, which succeeds; three use up the tries; HTTP 500 is no
// conflict and ends after one.
test.each([
  [2, 'HTTP 409', ['기획', 'PlatformTeam'], 3],
  [3, 'Conflict', ['기획'], 3],
  [1, 'HTTP 500', ['기획'], 1],
])('registering a team through %d times "%s" leaves %j', async (failures, text, teams, writes) => {
  const { ctx, shared, organisation } = sampleContext()
  organisation.set('registered-teams', ['기획'])
  for (let n = 0; n < failures; n++) shared.set.mockRejectedValueOnce(new ApiError(text, 0))
  const [outcome] = await Promise.allSettled([registerTeam(ctx, 'Platform Team')])
  expect(outcome.status).toBe(teams.length > 1 ? 'fulfilled' : 'rejected')
  expect(organisation.get('registered-teams')).toEqual(teams)
  expect(shared.set.mock.calls.map(([, , version]) => version)).toEqual(Array(writes).fill('v1'))
})

// Neither finds a list, so both write without a version and the second write replaces the first.
// The one that was replaced misses its name on reading back, counts that as a conflict and appends
// itself on the next try, hence 개발 before 기획.
test('two first registrations at the same moment both count', async () => {
  const { ctx, organisation } = sampleContext()
  await Promise.all([registerTeam(ctx, '기획'), registerTeam(ctx, '개발')])
  expect(organisation.get('registered-teams')).toEqual(['개발', '기획'])
})

test('kept reports follow what colleagues submit, correct and take back, also after a failed reading', async () => {
  const { ctx, shared } = sampleContext()
  const entry = (tag: string, text: string, minute: number, deletedAt?: number) => {
    const at = (minutes: number) => new Date(Date.UTC(2026, 2, 4, 10, minutes)).toISOString()
    const value = deletedAt ? null : sampleReport(tag, '2026-W10', '개발', { done: [text] })
    const writers = { created_by: tag, last_updated_by: tag, subscribers: [] }
    return { key: `report:${tag}:2026-W10`, value, updated_at: at(minute), deleted_at: deletedAt && at(deletedAt), ...writers }
  }
  let stored = [entry('a', '점검', 0), entry('b', '배포', 10), entry('c', '설치', 20)]
  // Stands in for the server's filter: an entry counts by its time of deletion if it has one. ISO
  // times in the same format sort as text, and the empty default lets everything through.
  shared.list.mockImplementation(async (since = '') => stored.filter(({ updated_at, deleted_at }) => (deleted_at || updated_at) > since))
  const reports = createSharedReports(ctx)
  const texts = () => reports.all().map(({ sections }) => sections.done[0]?.text)
  await reports.read()
  expect(texts()).toEqual(['점검', '배포', '설치'])

  stored = [entry('a', '점검', 0), entry('b', '배포 끝', 30), entry('c', '설치', 20, 31)]
  // The refused reading must not move the time from which the next one asks, or the changes at
  // 10:30 and 10:31 could be missed.
  shared.list.mockRejectedValueOnce(new Error('offline'))
  await expect(reports.read()).rejects.toThrow('offline')
  stored.push(entry('d', '보고', 40))
  await reports.read()
  expect(texts()).toEqual(['점검', '배포 끝', '보고'])
  // The newest time read was 10:20, so with a minute of overlap the list is asked for from 10:19:
  // b, c and d come. The report of a, from 10:00, is not sent again and is still shown because it
  // was kept.
  await expect(shared.list.mock.results.at(-1)?.value).resolves.toHaveLength(3)
})
