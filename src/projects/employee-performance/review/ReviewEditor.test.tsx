/*
 * Checks which moves a review offers to whom, and how the editor saves before it moves a review on
 * or asks for a summary. Most tests render the editor with one review and spy on `performanceApi`,
 * so that a chosen request fails, waits or answers with a newer review. The recurring rule is that
 * a step waits for the save before it: pressing again after a failure goes on from there. The rest
 * guards drafts, other people's changes, a change of user and late answers.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { admitDrafts } from '~/foundation/drafts/drafts'
import { announceUserChange } from '~/foundation/store/user-change'
import { ApiError } from '~/platform/bridge/errors'
import { mustRead } from '~/platform/bridge/json-fields'
import { readReview } from '../records'
import { performanceApi } from '../service'
import { progressPatch } from './goals'
import { ReviewEditor } from './ReviewEditor'
import { offeredMoves, reviewRoles, reviewStates, subjectOnly } from './review-states'

/**
 * The viewer's tag is not the subject's, so these roles are those of somebody who reviews another
 * person.
 */
const viewer = { user_tag: 'ara', is_manager: true, is_hr: false, review_text_enabled: true }
const manager = reviewRoles(viewer, 'bom')
const hr = reviewRoles({ ...viewer, is_hr: true }, 'bom')
/**
 * Fields left out take the reader's defaults, such as progress 0 and status "pending". The goal
 * has a manager score of 0 and no self score, which covers both the zero and the missing case.
 */
const review = mustRead(readReview, { id: 'r1', state: 'self_review', goals: [{ id: 'g1', title: '출시', weight: 60, manager_score: 0 }] })
/**
 * Both mocks are shared between tests, so assertions on `onChanged` look at its last call.
 */
const props = { review, roles: manager, reviewTextEnabled: true, onChanged: vi.fn(), notify: vi.fn() }

beforeEach(() => {
  // Several tests type into the same review r1, and drafts are kept by review; each test therefore
  // starts with a change of user.
  announceUserChange()
  admitDrafts()
})
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

// Each expected text has one place per state, parted by commas, with a space between several moves
// from one state. An empty place offers none: the subject's single move stands in the seventh of
// eight.
test.each([
  ['the subject', subjectOnly, ',,,,,,acknowledged,'],
  ['a manager', manager, 'goals_set,self_review,peer_review manager_review,manager_review,,,,'],
  ['HR', hr, 'goals_set,self_review,peer_review manager_review,manager_review,calibration,finalized,,'],
])('the moves of %s, state by state', (_, roles, moves) => {
  expect(reviewStates.map((state) => offeredMoves(state, roles).join(' ')).join()).toBe(moves)
})

test('recorded progress leaves out a missing score, but not a zero', () => {
  // JSON drops undefined fields. The null self score becomes undefined and vanishes, while the
  // manager score of 0 stays, because `??` replaces only null and undefined.
  expect(JSON.stringify(review.goals.map(progressPatch))).toBe(
    '[{"goal_updates":[{"id":"g1","progress":0,"manager_score":0,"status":"pending"}]}]',
  )
})

test('what was typed outlives a change of the same review, and belongs to it alone', () => {
  const { rerender } = render(<ReviewEditor {...props} />)
  const title = () => screen.getByLabelText<HTMLInputElement>('목표 제목')
  fireEvent.change(title(), { target: { value: '재출시' } })
  rerender(<ReviewEditor {...props} review={{ ...review, state: 'peer_review' }} />)
  expect(title().value).toBe('재출시')
  // Another id mounts a new editor, whose draft starts from the stored title although the goal's
  // id is the same.
  rerender(<ReviewEditor {...props} review={{ ...review, id: 'r2' }} />)
  expect(title().value).toBe('출시')
  rerender(<ReviewEditor {...props} />)
  expect(title().value).toBe('재출시')
})

test('a move saves the goals on the screen first, then their progress, beside those that a colleague added, and waits for that to succeed', async () => {
  const newest = mustRead(readReview, { ...review, goals: [...review.goals, { id: 'g2', title: '정산', weight: 40 }] })
  vi.spyOn(performanceApi, 'review').mockResolvedValue(newest)
  // The first save of the goals fails; later calls succeed unless the test queues another failure.
  const patch = vi.spyOn(performanceApi, 'patchReview').mockRejectedValueOnce(new Error('점검 중')).mockResolvedValue(newest)
  const move = vi.spyOn(performanceApi, 'transition').mockResolvedValue(newest)
  render(<ReviewEditor {...props} />)
  const press = () => act(async () => fireEvent.click(screen.getByRole('button', { name: '동료평가' })))
  const weight = screen.getByLabelText('가중치%')
  // A weight that is no number sends nothing: after the second press, `patchReview` has been
  // called just once.
  fireEvent.change(weight, { target: { value: '예순' } })
  await press()
  fireEvent.change(weight, { target: { value: '60%' } })
  fireEvent.change(screen.getByLabelText('목표 제목'), { target: { value: '재출시' } })
  fireEvent.change(screen.getByLabelText('달성'), { target: { value: 80 } })
  await press()
  expect(patch).toHaveBeenCalledOnce()
  // For the third press the goals are taken and the progress is refused, so the review must still
  // not move. The fourth press gets everything through.
  patch.mockResolvedValueOnce(newest).mockRejectedValueOnce(new Error('점검 중'))
  await press()
  expect(move).not.toHaveBeenCalled()
  await press()
  const goal = { description: '', weight: 60 }
  // The second goal was never on the screen; it comes from the newest review, and saving must not
  // remove it.
  expect(patch).toHaveBeenNthCalledWith(2, 'r1', {
    goals: [
      { ...goal, id: 'g1', title: '재출시' },
      { ...goal, id: 'g2', title: '정산', weight: 40 },
    ],
  })
  expect(patch.mock.lastCall?.[1]).toMatchObject({ goal_updates: [{ id: 'g1', progress: 80 }] })
  expect(move).toHaveBeenCalledWith('r1', 'peer_review')
})

test.each([
  ['동료평가', 'transition'],
  ['생성', 'generateAi'],
] as const)('"%s" saves the text on the screen first, and waits for that to succeed', async (name, request) => {
  // A server needn't answer for a single review.
  vi.spyOn(performanceApi, 'review').mockRejectedValue(new ApiError('HTTP 404', 404))
  // The first press stops at the failed save; the second saves the text and goes on to the
  // request. The goals are unchanged, so the patch holds the text alone.
  const patch = vi.spyOn(performanceApi, 'patchReview').mockRejectedValueOnce(new Error('점검 중')).mockResolvedValue(review)
  const sent = vi.spyOn(performanceApi, request).mockRejectedValue(new Error('점검 중'))
  render(<ReviewEditor {...props} />)
  fireEvent.change(screen.getByRole('textbox', { name: '관리자평가' }), { target: { value: '내 평가' } })
  const press = () => act(async () => fireEvent.click(screen.getByRole('button', { name })))
  await press()
  expect(sent).not.toHaveBeenCalled()
  await press()
  expect(patch).toHaveBeenLastCalledWith('r1', { manager_review: '내 평가' })
  expect(sent).toHaveBeenCalledOnce()
})

test.each(['저장', '동료평가', '생성'])(
  'a text that somebody else has changed since is shown, not replaced, and ends "%s"',
  async (name) => {
    const newest = { ...review, manager_review: '인사팀의 평가' }
    // The review on the screen has no manager's text, while the newest one has, so the draft was
    // begun from an outdated state.
    vi.spyOn(performanceApi, 'review').mockResolvedValue(newest)
    const others = (['patchReview', 'transition', 'generateAi'] as const).map((request) => vi.spyOn(performanceApi, request))
    render(<ReviewEditor {...props} />)
    const text = screen.getByRole('textbox', { name: '관리자평가' })
    fireEvent.change(text, { target: { value: '내 평가' } })
    // "저장" stands on the goals and on the manager's text; the last button is the text's. The
    // fallback only satisfies the type of `at`.
    await act(async () => fireEvent.click(screen.getAllByRole('button', { name }).at(-1) ?? text))
    for (const other of others) expect(other).not.toHaveBeenCalled()
    expect(props.onChanged).toHaveBeenLastCalledWith(newest)
  },
)

test('goals that wait on a dead connection are not saved by whoever signs in next', async () => {
  let fail = () => {}
  vi.spyOn(performanceApi, 'review').mockReturnValue(
    new Promise((_, reject) => {
      // The executor runs at once, so `fail` already rejects this promise when the button is
      // pressed.
      fail = () => reject(new TypeError('Failed to fetch'))
    }),
  )
  const patch = vi.spyOn(performanceApi, 'patchReview')
  render(<ReviewEditor {...props} />)
  const [saveGoals] = screen.getAllByRole('button', { name: '저장' })
  await act(async () => saveGoals?.click())
  // The user changes while the request is still open, and only then does the connection fail.
  announceUserChange()
  await act(async () => fail())
  // The request is not repeated on behalf of the new user either.
  expect(performanceApi.review).toHaveBeenCalledOnce()
  expect(patch).not.toHaveBeenCalled()
})

test('without written reviews nothing can be written, and a summary can still be made', () => {
  // Goal titles are text boxes too, so the goals are taken away to leave only the written parts to
  // look for.
  render(<ReviewEditor {...props} review={{ ...review, goals: [] }} reviewTextEnabled={false} />)
  expect(screen.queryAllByRole('textbox')).toEqual([])
  expect(screen.getAllByText('텍스트 평가 비활성(서버 키 미설정).')).toHaveLength(2)
  expect(screen.queryByRole('button', { name: '생성' })).not.toBeNull()
})

test('a slow summary does not undo what was saved meanwhile', async () => {
  const summary = { narrative: '좋습니다', strengths: [], improvements: [], coaching: [], model: 'm' }
  let answer = () => {}
  vi.spyOn(performanceApi, 'generateAi').mockReturnValue(
    new Promise((resolve) => {
      answer = () => resolve(summary)
    }),
  )
  const { rerender } = render(<ReviewEditor {...props} />)
  fireEvent.click(screen.getByRole('button', { name: '생성' }))
  const saved = { ...review, manager_review: '수고했습니다' }
  // A saved manager's text arrives while the summary is still being made.
  rerender(<ReviewEditor {...props} review={saved} />)
  await act(async () => answer())
  // The summary must be laid over the review as it is when the answer comes, not as it was at the
  // click.
  expect(props.onChanged).toHaveBeenLastCalledWith({ ...saved, ai_summary: summary })
})
