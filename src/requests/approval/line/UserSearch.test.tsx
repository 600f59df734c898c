/*
 * Checks that a failed colleague search offers another try, and that a person found by it can be
 * picked.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { UserSearch } from './UserSearch'

test('a search that fails says so, and finds people at another try', async () => {
  const searchUsers = vi.fn(async () => [{ user_tag: 'ara', display_name: '한아라' }])
  // Rejects the first call only; the retry gets the implementation given above.
  searchUsers.mockRejectedValueOnce(new Error('연결 없음'))
  standInApi({ searchUsers })
  const onPick = vi.fn()
  render(<UserSearch placeholder="이름" onPick={onPick} />)
  fireEvent.change(screen.getByRole('combobox'), { target: { value: '아라' } })
  // `findByRole` waits for the button, since the search runs with a delay after typing.
  fireEvent.click(await screen.findByRole('button', { name: '다시 시도' }))
  fireEvent.click(await screen.findByRole('option'))
  expect(onPick).toHaveBeenCalledWith({ tag: 'ara', name: '한아라' })
})
