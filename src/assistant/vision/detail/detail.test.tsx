/*
 * Checks the parts of the detail view where odd input matters: pull request references in several
 * forms, dependencies that repeat or lead nowhere, and progress that is refused. The components
 * are rendered alone with sample items, and the tests compare the text, links and calls that
 * result.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { sampleItem } from '../testing/sample-item'
import { UpdateList } from './UpdateList'
import { VisionDependencies } from './VisionDependencies'
import { ProgressSlider } from './VisionItemDetail'

// Each row holds the reference, the address expected of the link, or null for no link, and the
// text expected on the page.
test.each([
  ['https://git.example/pulls/341', 'https://git.example/pulls/341', 'PR'],
  ['#341', null, 'PR #341'],
  ['javascript:alert(1)', null, 'PR javascript:alert(1)'],
  ['git.example/pulls/341', null, 'PR git.example/pulls/341'],
  ['mailto:dev@git.example', null, 'PR mailto:dev@git.example'],
])('the pull request %j leads to %s', (pr, address, text) => {
  render(<UpdateList updates={[{ at: '2026-03-05T01:00:00.000Z', by: 'agent', delta: '배포', pr }]} />)
  expect(screen.queryByRole('link')?.getAttribute('href') ?? null).toBe(address)
  expect(screen.getByText(text)).toBeTruthy()
})

test('an item tells what it waits for, what may hold it up, and what waits for it', () => {
  const onJump = vi.fn()
  // One id stands twice and gone names no item, so two rows are expected from four ids.
  const item = sampleItem({ id: 'M-1', dependencies: ['done', 'gone', 'cancelled', 'done'] })
  const others = [
    sampleItem({ id: 'done', title: '끝난 일', status: 'done', progress: 100 }),
    sampleItem({ id: 'cancelled', title: '그만둔 일', status: 'cancelled' }),
    sampleItem({ id: 'next', title: '다음 일', dependencies: ['M-1'] }),
  ]
  const { container, rerender } = render(<VisionDependencies item={item} allItems={[item, ...others]} onJump={onJump} />)
  // Compares the whole text, so an extra row, a missing one or another order fails too.
  expect(container.textContent).toBe(
    '이 항목이 의존done끝난 일완료 · 100%cancelled그만둔 일취소 · 0%이 항목에 의존하는 것 (1)next다음 일대기 · 0%',
  )
  // The cancelled item alone is flagged: the finished one is done, and the one that waits for M-1
  // is never flagged.
  const flagged = screen.getAllByRole('button').filter((row) => row.dataset.tooltip?.startsWith('아직 완료되지 않음'))
  expect(flagged.map((row) => row.textContent)).toEqual(['cancelled그만둔 일취소 · 0%'])
  screen.getByText('다음 일').click()
  expect(onJump).toHaveBeenCalledWith('next')

  // An id without an item must read the same as no dependencies.
  rerender(<VisionDependencies item={sampleItem({ dependencies: ['gone'] })} allItems={[]} onJump={onJump} />)
  expect(container.textContent).toBe('의존성 없음')
})

test('a press on the slider saves the value that is shown, and a refused one goes back', async () => {
  // Refuses every value, so that the way back is tested.
  const onCommit = vi.fn(async () => false)
  render(<ProgressSlider item={sampleItem({ progress: 98 })} onCommit={onCommit} />)
  const slider = screen.getByRole('slider')
  // Without a move, 98 must go out as it is, not rounded to a step.
  fireEvent.pointerUp(slider)
  expect(onCommit).toHaveBeenLastCalledWith(98)
  fireEvent.change(slider, { target: { value: '40' } })
  screen.getByText('40%')
  fireEvent.pointerUp(slider)
  expect(onCommit).toHaveBeenLastCalledWith(40)
  // The refusal arrives through a promise, so the return to 98 has to be waited for.
  await waitFor(() => screen.getByText('98%'))
})
