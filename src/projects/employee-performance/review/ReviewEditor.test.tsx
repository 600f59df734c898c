import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { performanceApi } from '../client'
import { readReview } from '../records'
import { progressPatch } from './goals'
import { ReviewEditor } from './ReviewEditor'
import { offeredMoves, reviewRoles, reviewStates, subjectOnly } from './review-states'

const viewer = { user_tag: 'ara', is_manager: true, is_hr: false, review_text_enabled: true }
const manager = reviewRoles(viewer, 'bom')
const hr = reviewRoles({ ...viewer, is_hr: true }, 'bom')
const review = mustRead(readReview, { id: 'r1', state: 'self_review', goals: [{ id: 'g1', title: '출시', weight: 60, manager_score: 0 }] })
const props = { review, roles: manager, reviewTextEnabled: true, onChanged: vi.fn(), notify: vi.fn() }

test.each([
  ['the subject', subjectOnly, ',,,,,,acknowledged,'],
  ['a manager', manager, 'goals_set,self_review,peer_review manager_review,manager_review,,,,'],
  ['HR', hr, 'goals_set,self_review,peer_review manager_review,manager_review,calibration,finalized,,'],
])('the moves of %s, state by state', (_, roles, moves) => {
  expect(reviewStates.map((state) => offeredMoves(state, roles).join(' ')).join()).toBe(moves)
})

test('recorded progress leaves out a missing score, but not a zero', () => {
  expect(JSON.stringify(review.goals.map(progressPatch))).toBe(
    '[{"goal_updates":[{"id":"g1","progress":0,"manager_score":0,"status":"pending"}]}]',
  )
})

test('what was typed outlives a change of the same review, and goes with another review', () => {
  const { rerender } = render(<ReviewEditor {...props} />)
  const title = () => screen.getByLabelText<HTMLInputElement>('목표 제목')
  fireEvent.change(title(), { target: { value: '재출시' } })
  rerender(<ReviewEditor {...props} review={{ ...review, state: 'peer_review' }} />)
  expect(title().value).toBe('재출시')
  rerender(<ReviewEditor {...props} review={{ ...review, id: 'r2' }} />)
  expect(title().value).toBe('출시')
})

test('without written reviews nothing can be written, and a summary can still be made', () => {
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
  rerender(<ReviewEditor {...props} review={saved} />)
  await act(async () => answer())
  expect(props.onChanged).toHaveBeenLastCalledWith({ ...saved, ai_summary: summary })
})
