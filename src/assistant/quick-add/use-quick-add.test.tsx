import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { clearToasts, getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useQuickAdd } from './use-quick-add'

const answer = '{"title": "회의", "start_at": "2026-03-06T15:00", "attendees": ["박하린"]}'

// Toasts are shared between tests, and both tests compare the whole list.
beforeEach(clearToasts)

test('an event is not registered without the people it names, nor a failure told as a lack of calendars', async () => {
  const listCalendars = vi.fn().mockRejectedValue(new Error('끊김'))
  // Only the first search fails. The person found later has no display name, so the match rests on
  // being the only one found.
  const searchUsers = vi
    .fn()
    .mockRejectedValueOnce(new Error('검색 안 됨'))
    .mockResolvedValue([{ user_tag: 'harin' }])
  const createEvent = vi.fn(async () => ({ id: 'e1' }))
  standInApi({ calendar: { listCalendars, createEvent }, searchUsers })
  const { result } = renderHook(() => useQuickAdd('calendar'))
  const register = () => act(async () => void (await result.current.registerEventNow(answer)))

  // The three attempts get one step further each time: the calendars fail, then the search, then
  // the event is created.
  await register()
  listCalendars.mockResolvedValue([{ id: 'c1', is_default: true }])
  await register()
  expect(getToasts().map(({ message }) => message)).toEqual(['일정 등록 실패: 끊김', '일정 등록 실패: 검색 안 됨'])
  expect(createEvent).not.toHaveBeenCalled()
  await register()
  expect(createEvent).toHaveBeenCalledWith(expect.objectContaining({ title: '회의', attendees: [{ user_tag: 'harin' }] }))
})

test('of several who fit a name nobody is invited, and the user is told', async () => {
  // The tags are the places in the list, so 김수빈 is 2 and 이도윤 is 4.
  const people = ['최민준', '오민준', '김수빈', '김수빈아', '이도윤', '박하린', '박하린'].map((display_name, tag) => ({
    user_tag: `${tag}`,
    display_name,
  }))
  const searchUsers = async (query: string) => people.filter(({ display_name }) => display_name.includes(query))
  standInApi({ calendar: { listCalendars: async () => [] }, searchUsers })
  const { result } = renderHook(() => useQuickAdd('calendar'))
  const named = JSON.stringify({ title: '회의', attendees: ['민준', '김수빈', '도윤', '박하린', '아무개'] })
  await act(async () => void (await result.current.reviewEventDraft(named)))
  // 김수빈 wins as the only exact match although 김수빈아 is found too, and 도윤 as the only one found. 아무개
  // finds nobody and is dropped without a toast.
  expect(result.current.draft?.attendees).toEqual(['2', '4'])
  expect(getToasts().map(({ message }) => message)).toEqual([
    '"민준" 와 일치하는 사용자가 여럿이라 초대하지 않았습니다.',
    '"박하린" 와 일치하는 사용자가 여럿이라 초대하지 않았습니다.',
  ])
})
