/*
 * Drives the picker as a user would, through its button, search field and keys, and checks what
 * the callbacks are told.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { TeamPicker } from './TeamPicker'

test('a known team is found however it is spaced, and Enter registers and chooses a new one', async () => {
  const onChange = vi.fn()
  const onRegister = vi.fn(async () => {})
  render(<TeamPicker value="" teams={['PlatformTeam']} onChange={onChange} onRegister={onRegister} />)
  fireEvent.click(screen.getByRole('button', { name: '팀을 선택하세요' }))
  const search = screen.getByRole('combobox')

  // Case and spaces are ignored, so this matches `PlatformTeam`, and no row offers to register it
  // again.
  fireEvent.change(search, { target: { value: ' platform team ' } })
  expect(screen.getAllByRole('option').map((option) => option.textContent)).toEqual(['PlatformTeam'])

  fireEvent.change(search, { target: { value: '고객 지원' } })
  fireEvent.keyDown(search, { key: 'Enter' })
  // The name is registered and chosen without its space, and a single choice then closes the list.
  await waitFor(() => expect(onChange).toHaveBeenCalledWith('고객지원'))
  expect(onRegister).toHaveBeenCalledWith('고객지원')
  await waitFor(() => expect(screen.queryByRole('combobox')).toBeNull())
})

test('what was typed counts as not picked, unless it is the whole name of a chosen team', () => {
  const onType = vi.fn()
  render(<TeamPicker isMulti value={['고객지원']} teams={['고객지원', '고객']} onChange={() => {}} onType={onType} />)
  fireEvent.click(screen.getByRole('button', { name: '고객지원' }))
  // The first text is the chosen team apart from a space, so nothing is left unpicked. The second
  // is only part of it and also a team of its own, so it is reported.
  for (const [text, told] of [
    ['고객 지원', ''],
    ['고객', '고객'],
  ]) {
    fireEvent.change(screen.getByRole('combobox'), { target: { value: text } })
    expect(onType).toHaveBeenLastCalledWith(told)
  }
})
