/*
 * Renders a three-row table and drives it with keys and clicks, to check which row reaches
 * `onOpen`.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { Column } from './columns'
import { Table } from './Table'

interface Room {
  name: string
  seats: number | null
}

const rooms: Room[] = [
  { name: '회의실 10', seats: 8 },
  { name: '창고', seats: null },
  { name: '회의실 2', seats: 12 },
]
const columns: Column<Room>[] = [
  { key: 'name', label: '이름', kind: 'title', cell: ({ name }) => name },
  { key: 'seats', label: '좌석', kind: 'number', cell: ({ seats }) => seats },
  { key: 'tools', label: '도구', kind: 'controls', cell: () => <button type="button" aria-label="삭제" /> },
]

function show() {
  const onOpen = vi.fn()
  render(<Table label="방" columns={columns} rows={rooms} rowKey={({ name }) => name} onOpen={onOpen} />)
  return onOpen
}

it('opens the row that the keys have reached, but none for a press on its own button', () => {
  const onOpen = show()
  // Both events bubble up from the button to the row and the grid, which must ignore them because
  // of where they started.
  for (const button of screen.getAllByRole('button', { name: '삭제' })) {
    fireEvent.keyDown(button, { key: 'Enter' })
    fireEvent.click(button)
  }
  // No row is reached at first, so End goes to index 2, ArrowDown is held there, ArrowUp goes to 1
  // and Enter opens `rooms[1]`.
  for (const key of ['End', 'ArrowDown', 'ArrowUp', 'Enter']) fireEvent.keyDown(screen.getByRole('grid'), { key })
  expect(onOpen.mock.calls).toEqual([[rooms[1]]])
})
