/*
 * Checks folding in a DOM that computes no layout: each test first stubs the sizes, then renders,
 * since the component already measures while mounting. One test probes the edges of the limit, the
 * other clicks the toggle and follows the height style and the trailing element.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { CollapsibleText } from './CollapsibleText'

afterEach(cleanup)

/** The sizes a browser would give: the text's full height, and where the element after the last word stands. */
function layOut(height: number, trailing = { left: 40, top: 0 }) {
  // A plain `function`, because `this` has to be the element being read. Only a span gets the
  // value, so the text's own box stands at 0 and the trailing span is compared with that.
  const ofTrailing = (value: number) =>
    function (this: HTMLElement) {
      return this.tagName === 'SPAN' ? value : 0
    }
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockReturnValue(height)
  vi.spyOn(HTMLElement.prototype, 'offsetLeft', 'get').mockImplementation(ofTrailing(trailing.left))
  vi.spyOn(HTMLElement.prototype, 'offsetTop', 'get').mockImplementation(ofTrailing(trailing.top))
}

// With the default of 300 px and 4 px of tolerance, 304 still fits and 305 folds. At 322 the span
// starts at the text's left edge and its top of 300 is within 304, so only its own line overflows.
it.each([
  ['4 px above the limit', 304, undefined, false],
  ['5 px above the limit', 305, undefined, true],
  ['too tall only by a line that holds nothing but the receipt', 322, { left: 0, top: 300 }, false],
])('treats a text %s', (_, height, trailing, folded) => {
  layOut(height, trailing)
  render(<CollapsibleText trailing="2">긴 글</CollapsibleText>)
  expect(screen.queryAllByRole('button', { name: '더보기' })).toHaveLength(folded ? 1 : 0)
})

it('shows the whole text on request, and what trails it once', () => {
  layOut(900)
  render(<CollapsibleText trailing={<i>수정됨</i>}>긴 글</CollapsibleText>)
  const text = screen.getByText('긴 글')
  expect(text.style.maxHeight).toBe('300px')
  fireEvent.click(screen.getByRole('button', { expanded: false }))
  expect(text.style.maxHeight).toBe('')
  expect(screen.getByRole('button', { expanded: true }).textContent).toBe('접기')
  expect(screen.getAllByText('수정됨')).toHaveLength(1)
})
