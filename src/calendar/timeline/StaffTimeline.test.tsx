import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import { StaffTimeline } from './StaffTimeline'
import { storePinnedTags } from './staff'

const show = () =>
  render(<StaffTimeline cursor={new Date(2031, 2, 10)} calendarsById={new Map()} onEventClick={vi.fn()} onCreateForUser={vi.fn()} />)

test('of a large company a pinned colleague is never missing, and whoever was not asked about does not pass for free', async () => {
  storePinnedTags(['beyond'])
  const people = Array.from({ length: 100 }, (_, number) => ({ user_tag: `${number}`, display_name: `직원 ${number}` }))
  standInApi({ searchUsers: async () => people, calendar: { timeline: async () => ({}) } })
  show()
  // The pinned person and the 100 found make 101 rows, but only the first 80 tags are asked about.
  // The other 21 rows leave the place of the count blank.
  expect(await screen.findAllByText('일정 없음')).toHaveLength(80)
  screen.getByText('101명 이상')
  expect(document.querySelector('li')?.textContent).toContain('beyond일정 없음')
})

test('colleagues who could not be read do not pass for none, and can be tried again', async () => {
  const searchUsers = vi.fn(async () => [{ user_tag: 'ara', display_name: '한아라' }])
  // Only the first search fails, so the click on the retry button reaches the answer with one
  // person.
  searchUsers.mockRejectedValueOnce(new Error('연결 없음'))
  standInApi({ searchUsers, calendar: { timeline: async () => ({}) } })
  show()
  fireEvent.click(await screen.findByRole('button', { name: '다시 시도' }))
  expect(screen.queryByText('표시할 직원이 없습니다')).toBeNull()
  await screen.findByText('한아라')
})

test('a colleague who got busy while the connection was down does not pass for free once it is back', async () => {
  const timeline = vi.fn(async () => ({}))
  standInApi({ searchUsers: async () => [{ user_tag: 'ara', display_name: '한아라' }], calendar: { timeline } })
  show()
  await screen.findByText('일정 없음')
  const busy = [{ start: new Date(2031, 2, 10, 14).toISOString(), end: new Date(2031, 2, 10, 15).toISOString() }]
  // Later calls now answer with an hour that is taken, and the reconnection below is what makes
  // the view ask again.
  timeline.mockResolvedValue({ ara: { events: [], busy } })
  act(() => emit(api.onWsReconnected, {}))
  await screen.findByText('바쁨')
})
