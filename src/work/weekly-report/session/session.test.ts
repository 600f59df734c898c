/*
 * Runs whole sessions, drafting and submission included, against a sample context whose stored
 * entries can be read as the maps `device` and `organisation`. Time is faked, so a save waits
 * until a test moves the clock with `settle`. Tests start through `open`, which stores settings,
 * opens the session and lets the first reads finish; most then edit through `write` and compare
 * the store, the two maps and the calls to `publish`. Failures are brought about by letting one
 * mocked call reject.
 */
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { getToasts, toast } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { applyImportedItems, importedItems, importMembers } from '../import/team-import'
import type { WeeklyReport } from '../model/report'
import { sampleContext, sampleReport } from '../testing/samples'
import { createReportSession } from './session'

/**
 * The first must be the week of the faked clock, because a new store selects the current week by
 * itself.
 */
const [thisWeek, lastWeek] = ['2026-W10', '2026-W09']
const getSettings = vi.fn()
/**
 * Also lets pending promise callbacks run, so a bare `settle()` finishes reads and writes that
 * wait for no delay.
 */
const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms)

beforeEach(() => {
  // Months count from 0, so this is 4 March 2026, a Wednesday in ISO week 10 (2 to 8 March).
  vi.useFakeTimers({ now: new Date(2026, 2, 4, 10) })
  // The reset also drops one-time answers that an earlier test queued and did not use up.
  getSettings.mockReset().mockResolvedValue({ user_tag: 'lead', display_name: '팀장' })
  standInApi({ getSettings })
})
afterEach(() => void vi.useRealTimers())

async function open(world = sampleContext()) {
  // With the channel or the team missing, the settings dialog would open by itself after 400 ms
  // and `submitReport` would stop before posting.
  world.device.set('settings', { channelSlug: 'reports', team: '개발' })
  const session = createReportSession(world.ctx)
  const close = session.open()
  // Runs after a failed test too, so no subscription or timer of this session reaches the next
  // one. A test that closes by itself closes twice.
  onTestFinished(close)
  // The author, the settings and the week's report arrive here; before that there is no report for
  // `write` to change.
  await settle()
  // Replaces all sections by one line under `done`, while the other fields, such as the period and
  // the status, stay as they are.
  const write = (text: string) =>
    session.drafting.changeReport((report) => ({ ...report, sections: sampleReport('', '', '', { done: [text] }).sections }))
  const shown = () => session.store.getState().report
  return { ...world, ...session, close, write, shown, shownText: () => shown()?.sections.done[0]?.text }
}

test('the last edit survives a quick change of week and back, and closing', async () => {
  const { write, drafting, shownText, close, device } = await open()
  write('배포')
  // No time has passed since the edit, so the pause before a save is still running when the week
  // changes.
  drafting.selectWeek(lastWeek)
  void drafting.saveNow()
  drafting.selectWeek(thisWeek)
  await settle()
  expect(shownText()).toBe('배포')
  // Passing through a week and saving there without typing must not leave an empty draft.
  expect(device.has(`draft:${lastWeek}`)).toBe(false)

  write('배포 끝')
  close()
  // Moves the clock by 0 ms: closing has to store the edit itself instead of waiting for the pause
  // to end.
  await settle()
  expect(device.get(`draft:${thisWeek}`)).toMatchObject({ sections: { done: [{ text: '배포 끝' }] } })
  expect(vi.getTimerCount()).toBe(0)
})

test('a draft that has become empty is deleted and loses its mark', async () => {
  const { write, store, device } = await open()
  write('배포')
  await settle(500)
  expect(store.getState().draftWeeks).toEqual([thisWeek])
  // A space alone counts as empty, so this save removes the entry instead of storing a blank line.
  write(' ')
  await settle(500)
  expect([store.getState().draftWeeks, device.has(`draft:${thisWeek}`)]).toEqual([[], false])
})

test('a reopened draft still knows who was gathered', async () => {
  const { drafting, shown, submitReport, ctx, device } = await open()
  const members = importMembers([sampleReport('a', thisWeek, '개발', { done: ['점검'] })], ['개발'], { user_tag: 'lead', period: thisWeek })
  const { items, tags } = importedItems(members, new Set())
  drafting.changeReport((report) => applyImportedItems(report, items, tags))
  await drafting.loadWeek()
  // The stored draft has no `aggregated_from`, yet the reopened report must name `a` again, and
  // the title below must count one person.
  expect(Object.keys(device.get(`draft:${thisWeek}`) ?? {})).toEqual(['period', 'sections', 'updated_at', 'based_on'])
  expect(shown()?.aggregated_from).toEqual(['a'])
  await submitReport()
  expect(ctx.publish).toHaveBeenCalledWith('reports', expect.objectContaining({ title: `[주간보고] 팀장 · ${thisWeek} · 팀 1명 취합` }))
})

test('a submission leaves no draft behind, and a later edit reopens as submitted', async () => {
  const { write, submitReport, drafting, shown, shownText, device } = await open()
  write('배포')
  await submitReport()
  // Twice the pause before a save, so a late save that brought the draft back would show.
  await settle(1000)
  expect(device.has(`draft:${thisWeek}`)).toBe(false)
  write('배포 끝')
  await drafting.loadWeek()
  expect([shownText(), shown()?.status]).toEqual(['배포 끝', 'submitted'])
})

describe('what another device has submitted since', () => {
  // `lead` is the tag that `getSettings` answers with, so this is the signed-in user's own report,
  // submitted from somewhere else.
  const submittedKey = `report:lead:${thisWeek}`
  // Writes past the session, straight into the shared entries, so the session can learn of it only
  // by reading. `at` becomes the `updated_at` by which versions are told apart.
  const submitElsewhere = (organisation: Map<string, unknown>, done: string[], at = new Date().toISOString()) =>
    organisation.set(submittedKey, { ...sampleReport('lead', thisWeek, '개발', { done }), updated_at: at })
  const texts = (report: WeeklyReport | undefined) => report?.sections.done.map(({ text }) => text)

  test('is shown instead of being replaced, with the lines typed here that it lacks', async () => {
    const { write, submitReport, shown, ctx, organisation, ...world } = await open()
    write('여기서 쓴 줄')
    submitElsewhere(organisation, ['저쪽 줄'])
    await submitReport()
    // The lines from the other device come first, then the one typed here. `submitReport` stops at
    // that point, so the user sees the result before anything is posted.
    expect([texts(shown()), shown()?.status]).toEqual([['저쪽 줄', '여기서 쓴 줄'], 'submitted'])
    expect(ctx.publish).not.toHaveBeenCalled()
    expect(organisation.get(submittedKey)).toMatchObject({ sections: { done: [{ text: '저쪽 줄' }] } })

    // The shared copy is read before the posting, so a failure here must leave the count of posts
    // at 0. The next try finds a version it already knows and posts both lines.
    world.shared.get.mockRejectedValueOnce(new Error('offline'))
    await submitReport()
    expect([ctx.publish.mock.calls.length, world.store.getState().submitError]).toEqual([0, 'offline'])
    await submitReport()
    expect(ctx.publish).toHaveBeenCalledTimes(1)
    expect(organisation.get(submittedKey)).toMatchObject({ sections: { done: [{ text: '저쪽 줄' }, { text: '여기서 쓴 줄' }] } })
  })

  test('meets an older draft when the week is opened, and stays without the lines that were taken out there', async () => {
    const world = sampleContext()
    // Submitted before the session opens, so both lines are the base on which the draft below is
    // built.
    submitElsewhere(world.organisation, ['점검', '취소된 일'])
    const { drafting, shown } = await open(world)
    drafting.changeReport((report) => ({
      ...report,
      sections: { ...report.sections, done: [...report.sections.done, { id: 'new', text: '현장 사진', source: 'manual' }] },
    }))
    await drafting.flush()
    // The clock of the other device is behind.
    submitElsewhere(world.organisation, ['점검', '보고'], '2026-03-01T00:00:00.000Z')
    await drafting.loadWeek()
    // `취소된 일` was in the base and is missing from the newer submission, so it stays out; `현장 사진`
    // was added here and is kept. The submission is dated 1 March, before the base of 4 March, so
    // a test for a later date would miss it.
    expect(texts(shown())).toEqual(['점검', '보고', '현장 사진'])
  })
})

test('what was typed within the last half second is there after a reload, and in another window', async () => {
  const world = sampleContext()
  const { write } = await open(world)
  write('배포')
  // A second session on the same world while the first stays open: it stands for a reload and for
  // another window.
  const other = await open(world)
  expect(other.shownText()).toBe('배포')
  // The text reached the second session although nothing had been written to `kv` yet.
  expect(world.kv.set).not.toHaveBeenCalled()
  // 10 ms is far below the 500 ms pause, so the next edit too must arrive without a save.
  await settle(10)
  write('배포 끝')
  expect(other.shownText()).toBe('배포 끝')
})

test('a draft that a full disk refuses without a word does not pass for saved, and is there after a reload', async () => {
  const world = sampleContext()
  const { write, drafting, store } = await open(world)
  // The write now resolves without storing anything, so a resolved promise must not be enough to
  // set `savedAt`.
  world.kv.set.mockResolvedValue(undefined)
  write('배포')
  await settle(500)
  await drafting.saveNow()
  expect(store.getState()).toMatchObject({ savedAt: undefined, isSaving: false })
  expect((await open(world)).shownText()).toBe('배포')
})

// The week is put together from the shared report and the draft on the device; a failure of either
// must leave the report undefined.
test.each(['shared', 'kv'] as const)('a week whose report is not read from "%s" is not written over, and comes back', async (where) => {
  const { write, drafting, shown, shownText, store, device, retry, openDialog, ...world } = await open()
  write('소중한 초안')
  await drafting.flush()
  world[where].get.mockRejectedValueOnce(new Error('offline'))
  await drafting.loadWeek()
  expect([shown(), store.getState().reportError]).toEqual([undefined, 'offline'])
  // With no report on screen, the edit, the dialog and the save must all come to nothing, or `다른
  // 글` would replace the stored draft.
  write('다른 글')
  openDialog('submit')
  await drafting.saveNow()
  await settle(500)
  expect(device.get(`draft:${thisWeek}`)).toMatchObject({ sections: { done: [{ text: '소중한 초안' }] } })
  retry()
  await settle()
  expect([shownText(), store.getState().reportError, store.getState().dialog]).toEqual(['소중한 초안', undefined, undefined])
})

test('settings and user that could not be read are neither asked for nor replaced, and come with the next try', async () => {
  const world = sampleContext()
  // The author fails as well, so no week is loaded and this one rejection falls on the reading of
  // the settings.
  world.kv.get.mockRejectedValueOnce(new Error('locked'))
  getSettings.mockRejectedValueOnce(new Error('not ready'))
  const { store, openDialog, retry, rememberGithubChoice, device } = await open(world)
  // Longer than the 400 ms after which missing settings are asked for: unread ones must not count
  // as missing.
  await settle(1000)
  openDialog('settings')
  rememberGithubChoice(['repo'], 'lead')
  expect(store.getState()).toMatchObject({ dialog: undefined, author: undefined, errors: { settings: 'locked', author: 'not ready' } })
  retry()
  await settle(1000)
  expect(store.getState()).toMatchObject({
    dialog: undefined,
    errors: { settings: undefined, author: undefined },
    settings: { team: '개발' },
    report: { user_tag: 'lead' },
  })
  // Equal to what `open` stored: the GitHub choice made while the settings were unread has left no
  // fields behind.
  expect(device.get('settings')).toEqual({ channelSlug: 'reports', team: '개발' })
})

test('another try after a failed shared write does not post twice, but a resubmission does', async () => {
  const { write, submitReport, shared, ctx, store, organisation } = await open()
  write('배포')
  // The posting comes before this write, so the message is already in the channel when the try
  // fails. The second try skips the posting; its success forgets the message, and the third posts
  // again.
  shared.set.mockRejectedValueOnce(new Error('HTTP 500'))
  await submitReport()
  expect(store.getState().submitError).toBe('HTTP 500')
  await submitReport()
  expect(ctx.publish).toHaveBeenCalledTimes(1)
  expect(organisation.get(`report:lead:${thisWeek}`)).toMatchObject({ team: '개발', status: 'submitted', channel_slug: 'reports' })
  await submitReport()
  expect(ctx.publish).toHaveBeenCalledTimes(2)
})

test('nothing is submitted under the stand-in name; the next try goes out under the real one', async () => {
  // One answer without a `user_tag` makes the author `me`; the next call answers `lead` again.
  getSettings.mockResolvedValueOnce({})
  const { write, submitReport, ctx, organisation } = await open()
  ctx.notify.mockImplementation((text, kind) => toast(text, kind))
  write('배포')
  // This try asks the host again and learns the real name, but still ends without posting.
  await submitReport()
  await settle()
  expect(ctx.publish).not.toHaveBeenCalled()
  expect(getToasts()).toMatchObject([{ message: expect.stringContaining('다시 제출'), level: 'error' }])
  await submitReport()
  // The success has also taken back the error notice of the first try.
  expect(getToasts().map(({ level }) => level)).toEqual(['success'])
  expect([...organisation.keys()]).toEqual([`report:lead:${thisWeek}`])
})

test('twenty submissions of colleagues cause one reload and one trailing', async () => {
  const { shared, listeners } = await open()
  const change = { type: 'shared-plugin-data:changed', plugin_id: 'weekly-report', key: 'report:a:2026-W10' }
  // Forgets the listings made while opening, so the count below covers the changes alone.
  shared.list.mockClear()
  for (let n = 0; n < 20; n++) for (const tell of listeners) tell(change)
  await settle()
  // The first change starts a run and the other 19 share one more. A run lists once for both the
  // colleagues' reports and the week marks; separate reads would make four.
  expect(shared.list).toHaveBeenCalledTimes(2)
})
