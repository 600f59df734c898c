import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { useQuickAdd } from './use-quick-add'

const answer = '{"title": "회의", "start_at": "2026-03-06T15:00", "attendees": ["박하린"]}'

test('an event is not registered without the people it names, nor a failure told as a lack of calendars', async () => {
  const listCalendars = vi.fn().mockRejectedValue(new Error('끊김'))
  const searchUsers = vi
    .fn()
    .mockRejectedValueOnce(new Error('검색 안 됨'))
    .mockResolvedValue([{ user_tag: 'harin' }])
  const createEvent = vi.fn(async () => ({ id: 'e1' }))
  standInApi({ calendar: { listCalendars, createEvent }, searchUsers })
  const { result } = renderHook(() => useQuickAdd('calendar'))
  const register = () => act(async () => void (await result.current.registerEventNow(answer)))

  await register()
  listCalendars.mockResolvedValue([{ id: 'c1', is_default: true }])
  await register()
  expect(getToasts().map(({ message }) => message)).toEqual(['일정 등록 실패: 끊김', '일정 등록 실패: 검색 안 됨'])
  expect(createEvent).not.toHaveBeenCalled()
  await register()
  expect(createEvent).toHaveBeenCalledWith(expect.objectContaining({ title: '회의', attendees: [{ user_tag: 'harin' }] }))
})
