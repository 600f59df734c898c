/*
 * Checks that a row which throws gives way to a line of text while its neighbours stay, and that a
 * new record brings the row back.
 */
import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { RowBoundary } from './RowBoundary'

function Row({ text }: { text: string }) {
  if (!text) throw new Error('malformed')
  return <p>{text}</p>
}

/**
 * Keys by place keep the same boundary mounted across rerenders, so the recovery has to come from
 * the changed `record`, not from a remount.
 */
const list = (texts: string[]) =>
  texts.map((text, place) => (
    <RowBoundary key={place} record={text}>
      <Row text={text} />
    </RowBoundary>
  ))

it('costs a bad record only its own row, until the record changes', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { container, rerender } = render(list(['하나', '', '셋']))
  expect(container.textContent).toBe('하나이 항목을 표시할 수 없습니다.셋')
  rerender(list(['하나', '둘', '셋']))
  screen.getByText('둘')
})
