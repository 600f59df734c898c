/*
 * Drives `useIncrementalReveal` through a small list component with a step of 10. The browser's
 * observer is replaced by a class that notes what is being watched, so a test can play the marker
 * coming into view and count the observers still at work.
 */
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useIncrementalReveal } from './incremental-reveal'

/**
 * One reveal function for each observer now watching; calling it reports its marker as visible.
 */
let watched: (() => void)[]

beforeEach(() => {
  watched = []
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      reveal: () => void
      constructor(report: (entries: { isIntersecting: boolean }[]) => void) {
        // Inside `act`, the new state and its effects are done before the next expectation reads
        // the page.
        this.reveal = () => act(() => report([{ isIntersecting: true }]))
      }
      observe = () => void watched.push(this.reveal)
      /**
       * After a reveal the hook disconnects twice, in its callback and in the effect's cleanup.
       * The second call finds the list empty, because React runs the cleanup before the next
       * effect observes again.
       */
      disconnect = () => void watched.splice(watched.indexOf(this.reveal), 1)
    },
  )
})
afterEach(cleanup)

function List({ length }: { length: number }) {
  const { visible, setSentinel, hasMore } = useIncrementalReveal(
    Array.from({ length }, (_, place) => place),
    10,
  )
  return (
    <>
      <output>{visible.length}</output>
      {hasMore && <hr ref={setSentinel} />}
    </>
  )
}
const shown = () => Number(screen.getByRole('status').textContent)

test('a long list grows whenever its end comes near, and begins anew when it becomes another one', () => {
  const { rerender } = render(<List length={25} />)
  expect(shown()).toBe(10)
  watched[0]?.()
  expect([shown(), watched.length]).toEqual([20, 1])
  watched[0]?.()
  // 20 + 10 is capped at the 25 items there are; with nothing more to show, the marker goes and no
  // observer remains.
  expect([shown(), watched.length]).toEqual([25, 0])

  rerender(<List length={26} />)
  expect([shown(), watched.length]).toEqual([10, 1])
  rerender(<List length={4} />)
  expect([shown(), watched.length]).toEqual([4, 0])
})
