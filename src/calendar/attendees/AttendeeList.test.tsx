/*
 * Runs the attendee list and its picker with the people search and the settings both failing, and
 * checks what stays usable. A small parent keeps the attendees in state, so that each change comes
 * back to the list as a prop.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { getToasts } from '~/foundation/toast/toast'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import type { EventAttendee } from '~/platform/bridge/tool-records/calendar'
import { AttendeeList } from './AttendeeList'

function Attendees() {
  const [attendees, setAttendees] = useState<EventAttendee[]>([])
  return <AttendeeList attendees={attendees} onChange={setAttendees} />
}

test('outside people can be added, once each, while directory and teams are out of reach', async () => {
  standInApi({ searchUsers: () => Promise.reject(new Error('offline')), getSettings: () => Promise.reject(new Error('offline')) })
  render(<Attendees />)
  fireEvent.click(screen.getByText('+ 참석자 추가'))
  await screen.findByText(/^불러오지 못했습니다/)
  // A failed load must not read as an empty directory.
  expect(screen.queryByText('표시할 직원이 없습니다')).toBeNull()
  // The failed team load counts as no teams, which drops that tab.
  expect(screen.getAllByRole('tab').map((tab) => tab.textContent)).toEqual(['전체', '직접 입력'])

  fireEvent.click(screen.getByText('직접 입력'))
  // Each row names all toasts present after its press. A success clears the refusals before it,
  // while the repeat is added below the success, since keys compare addresses in lower case.
  for (const [value, ...notices] of [
    [' ', '이름 또는 이메일을 입력하세요'],
    ['ko@jeju', '이름 또는 이메일을 입력하세요', '이메일 형식이 올바르지 않습니다'],
    ['Ko@jeju.example', '외부 참석자를 추가했습니다'],
    ['ko@JEJU.example', '외부 참석자를 추가했습니다', '이미 추가된 참석자입니다'],
  ]) {
    fireEvent.change(screen.getByLabelText('이메일 (선택)'), { target: { value } })
    await act(async () => void fireEvent.click(screen.getByText('외부 참석자 추가')))
    expect(getToasts().map(({ message }) => message)).toEqual(notices)
  }
  fireEvent.click(screen.getByLabelText('참석자 제거'))
  expect(screen.queryByText('Ko@jeju.example')).toBeNull()
})
