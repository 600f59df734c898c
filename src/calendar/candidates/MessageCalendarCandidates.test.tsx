/*
 * Checks when a message row asks for its candidates, what survives an unmount or a refused
 * registration, and which messages are examined on being shown. The bridge is replaced by
 * functions whose calls are counted. Rows share one candidate store that outlives them, so the
 * order of renders within a test matters.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { useAppStore } from '~/foundation/store/app-store'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import { getToasts } from '~/foundation/toast/toast'
import type { MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { MessageCalendarCandidates } from './MessageCalendarCandidates'

const draft = { title: '회의', start_at: '2026-03-05T06:00:00.000Z', end_at: '2026-03-05T07:00:00.000Z', needs_confirmation: true }
const candidate = { id: 'c', status: 'pending', draft }

/**
 * By default a fresh message of one's own in a channel; the tests override single fields to make
 * it another kind.
 */
const row = (id: string, more: Partial<MessageRecord> = {}) => (
  <MessageCalendarCandidates
    message={sampleMessage({ id, channel_slug: 'dev', body: '내일 3시 회의', received_at: Date.now(), ...more })}
    isSelf
    liveMessage
  />
)

// Loads the code that is otherwise imported on demand, so that its loading time does not use up
// the waits inside the tests.
beforeAll(() => Promise.all([import('./cards/CandidateCards'), import('./parsers/detect-candidate')]), 60_000)
// Two tests use the message id 'm'. A change of channel makes rows ask again, so one test does not
// see the other's answers.
beforeEach(() => useAppStore.setState({ currentChannel: crypto.randomUUID() }))

test('a row that is rendered again asks nothing and keeps its edits, also when it is refused and after another conversation', async () => {
  const byMessage = vi.fn(async () => [candidate])
  const save = vi.fn(() => Promise.reject(new Error('거부')))
  standInApi({ calendarCandidates: { byMessage, save } })
  const first = render(row('m'))
  fireEvent.change(await screen.findByLabelText('일정 제목', {}, { timeout: 4000 }), { target: { value: ' 견적 회의 ' } })
  first.unmount()

  render(row('m'))
  // The second render finds the candidates in the store, so its effect requests nothing.
  expect(byMessage).toHaveBeenCalledOnce()
  fireEvent.click(screen.getByRole('button', { name: '등록' }))
  await vi.waitFor(() => expect(getToasts()).toMatchObject([{ message: '일정 등록 실패: 거부' }]))
  // The title is trimmed only in what is saved; the field keeps its spaces.
  expect(save).toHaveBeenCalledWith('c', expect.objectContaining({ ...draft, title: '견적 회의', needs_confirmation: false }))
  expect(screen.getByLabelText('일정 제목')).toHaveProperty('value', ' 견적 회의 ')

  act(() => useAppStore.setState({ currentChannel: 'other' }))
  // One call for the first render, one after the refusal and one for the new channel.
  await vi.waitFor(() => expect(byMessage).toHaveBeenCalledTimes(3), 4000)
  expect(await screen.findByLabelText('일정 제목', {}, { timeout: 4000 })).toHaveProperty('value', ' 견적 회의 ')
})

test('a candidate that a colleague has registered first shows so once the press was refused', async () => {
  // The first answer is still pending and every later one is saved, so the registered card can
  // only come from asking again after the refusal.
  const byMessage = vi.fn(async () => [{ ...candidate, status: 'saved' }]).mockResolvedValueOnce([candidate])
  standInApi({ calendarCandidates: { byMessage, save: () => Promise.reject(new Error('이미 등록')) } })
  render(row('m'))
  fireEvent.click(await screen.findByRole('button', { name: '등록' }, { timeout: 4000 }))
  await screen.findByRole('group', { name: '캘린더에 등록됨' })
})

test('only an own fresh channel message without any candidate is examined when it is shown', async () => {
  // Finds a candidate in any message, so the recorded ids alone tell which messages were examined.
  const detect = vi.fn(async (_id: string) => candidate)
  const found: Record<string, object[]> = { dismissed: [{ ...candidate, status: 'dismissed' }], ignored: [candidate] }
  const byMessage = async (id: string) => found[id] ?? []
  standInApi({ calendarCandidates: { byMessage, detect, dismiss: async () => undefined } })
  // One second past the ten minutes in which a message is still examined.
  render(row('old', { received_at: Date.now() - 601_000 }))
  render(row('direct', { channel_slug: null }))
  render(row('reply', { reply_to_id: 'parent' }))
  // The dismissed candidate is not shown, but it still counts as an answer, so the message is not
  // examined again.
  render(row('dismissed'))
  render(row('ignored'))
  fireEvent.click(await screen.findByRole('button', { name: '무시' }, { timeout: 4000 }))
  // The ignored card has to be gone first, or the group awaited below could be that one.
  await vi.waitFor(() => expect(screen.queryByRole('button', { name: '무시' })).toBeNull())
  render(row('fresh'))

  await screen.findByRole('group', { name: '일정 후보' }, { timeout: 4000 })
  expect(detect.mock.calls.map(([id]) => id)).toEqual(['fresh'])
})
