/*
 * Tests the draft request, the merging of a draft into a report, the pace of the GitHub polling
 * and the filter on opened addresses. Each bridge call is answered by standInApi, so a test
 * decides what the server says.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { sampleReport } from '../testing/samples'
import { applyAiDraft, generateAiDraft } from './ai-draft'
import { openExternalLink, pollGithubDevice } from './github'

/**
 * Spread as a base, so that a case names only the section it fills.
 */
const noLines = { done: [], plans: [], issues: [], notes: [] }
afterEach(() => void vi.useRealTimers())

// Only the fields named in a row are compared. In the last row the blank line is not counted,
// which is why the notice speaks of one item and not two.
test.each([
  [{ ok: false, unavailable: true, error: 'x' }, { error: expect.stringContaining('서버 AI가 설정되지 않아') }],
  [{ ok: false, error: '한도 초과' }, { error: '한도 초과' }],
  [{ ok: true }, { error: 'AI 초안 생성에 실패했습니다.' }],
  [
    { ok: true, draft: noLines, warnings: ['비공개'] },
    { error: expect.stringContaining('찾지 못했습니다'), warnings: ['비공개'] },
  ],
  [{ ok: true, draft: { ...noLines, done: [{ text: '배포' }, { text: ' ' }] } }, { notice: 'AI 초안 1개 항목 추가됨' }],
])('the answer %j', async (answer, outcome) => {
  standInApi({ weeklyReport: { summarize: async () => answer } })
  const order = { period: '2026-W10', displayName: '', includesMessages: true, repositories: [], githubUsername: '' }
  expect(await generateAiDraft(order)).toMatchObject(outcome)
})

// The mixed-case host still counts as GitHub, the blank line is dropped, the text is trimmed, and
// the line already in the report stays first.
test('a draft is appended, its links to GitHub marked', () => {
  const done = [{ text: ' 배포 ', ref: 'https://GitHub.com/a/b/pull/1' }, { text: ' ' }, { text: '점검' }]
  const { sections } = applyAiDraft(sampleReport('a', '2026-W10', '', { done: ['회의'] }), { ...noLines, done })
  expect(sections.done.map(({ text, source }) => `${text} ${source}`)).toEqual(['회의 manual', '배포 github', '점검 manual'])
})

// The polls at 5 and 10 seconds use the given interval. The second is told to slow down, so the
// interval becomes 10 and the next polls fall at 20 and 30. The abort at 35 comes before the one
// due at 40 and must leave no timer behind.
test('polling stays slower once it was told to, and ends with the dialog', async () => {
  vi.useFakeTimers({ now: 0 })
  const seconds: number[] = []
  // push returns the new length, so exactly the second poll answers 'slow_down'.
  const githubDevicePoll = async () => ({ status: seconds.push(Date.now() / 1000) === 2 ? 'slow_down' : 'pending' })
  standInApi({ weeklyReport: { githubDevicePoll } })
  const dialog = new AbortController()
  const end = pollGithubDevice('code', 5, dialog.signal)
  await vi.advanceTimersByTimeAsync(35_000)
  dialog.abort()
  expect([seconds, await end, vi.getTimerCount()]).toEqual([[5, 10, 20, 30], { kind: 'dropped' }, 0])
})

test('only a web address is opened for the code', () => {
  const openExternal = vi.fn()
  standInApi({ openExternal })
  for (const address of ['javascript:alert(1)', 'file:///etc/passwd', 'mailto:a@b.example', 'https://a.example']) openExternalLink(address)
  expect(openExternal.mock.calls).toEqual([['https://a.example']])
})
