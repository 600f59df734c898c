import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { admitDrafts } from '~/foundation/drafts/drafts'
import { useAppStore } from '~/foundation/store/app-store'
import { getToasts } from '~/foundation/toast/toast'
import { emit, standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { EventDraft, EventPatch } from '~/platform/bridge/tool-records/calendar'
import { eventAt, march } from '../events/test-events'
import { EventEditor, type EventEditorProps } from './EventEditor'

const meeting = eventAt('m', '14:00', '15:00', { title: '회의', owner_tag: 'ara' })
/**
 * Answers like a server that accepts everything: the stored event with the patch laid over it.
 */
const updateEvent = vi.fn(async (_id: string, patch: EventPatch) => ({ ...meeting, ...patch }))
const onClose = vi.fn()

beforeEach(async () => {
  // The user's tag equals the meeting's owner_tag, which is what makes the fields editable and
  // shows the save button.
  standInApi({ calendar: { updateEvent }, getSettings: async () => ({ user_tag: 'ara' }) })
  useAppStore.getState().setSettings(await api.getSettings())
  admitDrafts()
})

const editor = (props: Partial<EventEditorProps>) => (
  <EventEditor open calendars={[]} onClose={onClose} onSaved={() => undefined} {...props} />
)
const field = (name: string) => screen.getByRole<HTMLInputElement>('textbox', { name })
const type = (name: string, value: string) => fireEvent.change(field(name), { target: { value } })
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

test("another answer's event takes the place of the first, and each keeps what was typed into it", () => {
  const answer = (title: string): { draft: EventDraft; defaultDate: Date } => ({
    draft: { ...meeting, title, attendees: [] },
    defaultDate: march('14:00'),
  })
  // The drafts differ in their title, and so does the window's key: each rerender mounts another
  // window, and the typed place has to come back from the kept draft.
  const view = render(editor(answer('점심')))
  type('장소', '식당')
  view.rerender(editor(answer('디자인 리뷰')))
  expect([field('제목').value, field('장소').value]).toEqual(['디자인 리뷰', ''])
  view.rerender(editor(answer('점심')))
  expect([field('제목').value, field('장소').value]).toEqual(['점심', '식당'])
})

test('of a stored event the changed fields are kept, laid over what colleagues changed since, and end with the save', async () => {
  const first = render(editor({ event: meeting }))
  type('장소', '라운지')
  type('제목', '주간 회의')
  first.unmount()

  // Both sides changed the title, so the colleague's is shown and the typed one moves to the
  // notice. The place was changed only here and the description only there, so both stand.
  const second = render(editor({ event: { ...meeting, title: '월간 회의', description: '3층' } }))
  expect(['제목', '장소', '설명'].map((name) => field(name).value)).toEqual(['월간 회의', '라운지', '3층'])
  screen.getByText('저장하지 않은 변경이 있습니다')
  screen.getByText(/입력하던 내용: 주간 회의/)
  press('수정')
  await waitFor(() => expect(onClose).toHaveBeenCalled())
  expect(updateEvent).toHaveBeenCalledWith('m', expect.objectContaining({ title: '월간 회의', description: '3층', location: '라운지' }))
  // The save has ended the draft, so a newly opened window has nothing left to lay over the event.
  second.unmount()
  render(editor({ event: meeting }))
  expect(field('장소').value).toBe('')
})

test('a new event takes no words while it is being made, and takes them again when that fails', async () => {
  // Replaced by the promise's own reject once createEvent is called, which lets the test choose
  // the moment of failure.
  let refuse = (_failure: Error) => {}
  standInApi({ calendar: { createEvent: () => new Promise((_, reject) => (refuse = reject)) } })
  render(editor({ defaultDate: march('14:00') }))
  type('제목', '현장 확인')
  press('등록')
  await waitFor(() => expect(field('장소').disabled).toBe(true))
  await act(async () => refuse(new Error('연결 없음')))
  expect(field('장소').disabled).toBe(false)
  expect(field('제목').value).toBe('현장 확인')
})

test('an open window shows what others change, until something is typed into it, and undoes none of it', async () => {
  const moved = { ...meeting, ...eventAt('m', '16:00', '17:00', { title: '회의', owner_tag: 'ara' }) }
  const view = render(editor({ event: meeting, newest: meeting }))
  view.rerender(editor({ event: meeting, newest: moved }))
  // Nothing has been typed yet, so the form is loaded again from the newest event.
  expect(field('시작').value).toContain('16:00')
  type('장소', '라운지')
  view.rerender(editor({ event: meeting, newest: { ...moved, title: '월간 회의' } }))
  // The typed place now holds the form still, though the window remembers the newer title for the
  // save.
  expect(field('제목').value).toBe('회의')
  // The page shows another month.
  view.rerender(editor({ event: meeting }))
  press('수정')
  // Neither value was in conflict with something typed, so the save takes both from the last known
  // event, even though newest is no longer passed in.
  const theirs = { title: '월간 회의', start_at: moved.start_at }
  await waitFor(() => expect(updateEvent).toHaveBeenLastCalledWith('m', expect.objectContaining({ ...theirs, location: '라운지' })))
})

test('what was typed for an event that is gone can be copied once its window is closed', () => {
  render(editor({ event: meeting }))
  type('설명', '안건 세 가지')
  act(() => emit(api.onCalendarEvent, { type: 'calendar.event_delete', event_id: 'm' }))
  expect(field('설명').value).toBe('안건 세 가지')
  // The panel and the footer get the same close handler, so it doesn't matter which button is
  // found first.
  fireEvent.click(screen.getAllByRole('button', { name: '닫기' })[0] ?? document.body)
  expect(getToasts().at(-1)).toMatchObject({ message: '안건 세 가지', copyable: true })
})
