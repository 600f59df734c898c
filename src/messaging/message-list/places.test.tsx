/*
 * Mounts a list of 180 messages and checks which rows are in view while others are rendered, grow,
 * are selected or jumped to. One module variable plays the scroll offset; getters and setters
 * mocked on HTMLElement work out positions from it and from the rows in the document at that
 * moment. The tests move time with fake timers and fire scroll events themselves, as the mocked
 * scrollTop sends none.
 */
import { act, cleanup, fireEvent, render } from '@testing-library/react'
import { createRef } from 'react'
import { flushSync } from 'react-dom'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { groupByReceivedDay } from '~/foundation/format/days'
import { sampleMessage } from '~/foundation/store/testing/sample-message'
import type { ChatAnchor } from '~/messaging/chat-view/pane/chat-anchor'
import { fieldsOf } from '~/platform/bridge/json-fields'
import type { MessageRecord } from '~/platform/bridge/records'
import { MessageList, type MessageListHandle } from './MessageList'

// Like a browser that leaves it to the list to keep the view steady.
vi.hoisted(() => vi.stubGlobal('CSS', { supports: () => false, escape: (text: string) => text }))
vi.mock('./MessageRow', () => ({ MessageRow: ({ message }: { message: MessageRecord }) => <p data-msg-id={message.id}>row</p> }))

/** The page of this test has no layout: all rows are this high, which is not what the list guesses. */
const [boxHeight, rowHeight] = [600, 40]
let scrollTop = 0
/**
 * Queried anew at each call, so that heights and tops follow what React has just rendered.
 */
const renderedRows = () => [...document.querySelectorAll<HTMLElement>('.overflow-y-clip > .relative > *')]
/**
 * An inline height wins, as a test sets for a grown row; without one parseFloat gives NaN and the
 * row counts 40 px.
 */
const heightOf = (row: HTMLElement) => Number.parseFloat(row.style.height) || rowHeight
const sumOf = (rows: HTMLElement[]) => rows.reduce((sum, row) => sum + heightOf(row), 0)
const topOf = (row: HTMLElement) => sumOf(renderedRows().slice(0, Math.max(0, renderedRows().indexOf(row))))
const contentHeight = () => Math.max(boxHeight, sumOf(renderedRows()))
const scrollTo = (top = 0) => {
  // Clamped as in a browser, so writing scrollHeight lands at the end: with 1000 px of content,
  // 1000 becomes 400.
  scrollTop = Math.max(0, Math.min(contentHeight() - boxHeight, top))
}

beforeEach(() => {
  vi.useFakeTimers()
  scrollTop = 0
  vi.spyOn(HTMLElement.prototype, 'clientHeight', 'get').mockReturnValue(boxHeight)
  vi.spyOn(HTMLElement.prototype, 'scrollHeight', 'get').mockImplementation(contentHeight)
  vi.spyOn(HTMLElement.prototype, 'scrollTop', 'get').mockImplementation(() => scrollTop)
  vi.spyOn(HTMLElement.prototype, 'scrollTop', 'set').mockImplementation(scrollTo)
  vi.spyOn(HTMLElement.prototype, 'scrollTo').mockImplementation((to: unknown) => scrollTo(Number(fieldsOf(to).top)))
  vi.spyOn(HTMLElement.prototype, 'offsetTop', 'get').mockImplementation(function (this: HTMLElement) {
    return topOf(this)
  })
  vi.spyOn(HTMLElement.prototype, 'offsetHeight', 'get').mockImplementation(function (this: HTMLElement) {
    return heightOf(this)
  })
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    // Rows move up by the scroll offset, while the box, like any other element, stays at 0 to 600.
    return renderedRows().includes(this) ? new DOMRect(0, topOf(this) - scrollTop, 400, heightOf(this)) : new DOMRect(0, 0, 400, boxHeight)
  })
})
afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

const inView = () =>
  renderedRows().flatMap((row) => {
    const { top, bottom } = row.getBoundingClientRect()
    // Only rows that fit wholly count; the empty array drops those without a message id.
    return top >= 0 && bottom <= boxHeight ? (row.getAttribute('data-msg-id') ?? []) : []
  })

function show(initialAnchorId?: string, onViewAnchor?: (anchor: ChatAnchor) => void) {
  const list = createRef<MessageListHandle>()
  const messages = Array.from({ length: 180 }, (_, index) => sampleMessage({ id: `m${index + 1}`, received_at: index * 1000 }))
  const nothing = () => {}
  render(
    <MessageList
      ref={list}
      grouped={groupByReceivedDay(messages)}
      channelName={null}
      selfUserTag={null}
      searchQuery=""
      activeMatchIdx={0}
      firstUnreadId={null}
      firstUnreadCount={0}
      onUnreadDismiss={nothing}
      onMessageRead={nothing}
      onRetry={nothing}
      onLoadOlder={async () => null}
      initialAnchorId={initialAnchorId}
      onViewAnchor={onViewAnchor}
    />,
  )
  return list
}

it('opens where the reader left off, from the first frame on', async () => {
  show('m100')
  // 600 / 40 gives 15 whole rows, m86 to m100, checked before any timer has run.
  expect([inView().at(-1), inView().length]).toEqual(['m100', boxHeight / rowHeight])
  await act(() => vi.advanceTimersByTimeAsync(2000))
  expect(inView().at(-1)).toBe('m100')
})

it('brings a message that was not rendered yet into the middle', async () => {
  const list = show()
  await act(() => vi.advanceTimersByTimeAsync(200))
  await act(async () => list.current?.scrollToMessage('m50'))
  await act(() => vi.advanceTimersByTimeAsync(50))
  // Of the 15 rows in view, m43 to m57, index 7 is the middle one.
  expect(inView()[7]).toBe('m50')
})

it('tells the place once, however many rows are rendered around it', async () => {
  const onViewAnchor = vi.fn()
  show('m100', onViewAnchor)
  for (let portion = 0; portion < 5; portion++) await act(() => vi.advanceTimersByTimeAsync(200))
  expect(onViewAnchor.mock.calls).toEqual([[{ id: 'm100', ts: 99_000, atBottom: false }]])
})

it('does not pull a reader back who has just left the end while rows are rendered above', async () => {
  show()
  scrollTo(scrollTop - 30)
  for (const box of document.querySelectorAll('.overflow-y-auto')) fireEvent.scroll(box)
  for (let portion = 0; portion < 5; portion++) await act(() => vi.advanceTimersByTimeAsync(200))
  // Measured from the end, since rows rendered above can change the content height and scrollTop
  // while the reader's place stays.
  expect(contentHeight() - boxHeight - scrollTop).toBe(30)
})

it.each([
  ['stays at the newest message', 0],
  ['lets a reader go who scrolls up just then', 100],
])('%s when a row grows between two scroll events', (_, wheelPx) => {
  show()
  const end = scrollTop
  for (const row of document.querySelectorAll<HTMLElement>('[data-msg-id="m178"]')) row.style.height = '200px'
  scrollTo(end - wheelPx)
  for (const box of document.querySelectorAll('.overflow-y-auto')) fireEvent.scroll(box)
  // m178 grows from 40 to 200 px, so the end lies 160 px further down; a reader who scrolled up by
  // 100 must stay there.
  expect(scrollTop).toBe(wheelPx ? end - wheelPx : end + 160)
})

it('renders what a selection spans, and comes to rest, while rows are waiting to be rendered ahead', async () => {
  const list = show()
  const rowOf = (id: string) => document.querySelector(`[data-msg-id="${id}"]`)
  // The press has the list hold m180, so that its element is still there as the selection's anchor
  // after the jump to m50.
  for (const row of document.querySelectorAll('[data-msg-id="m180"]')) fireEvent.pointerDown(row)
  act(() => list.current?.scrollToMessage('m50'))
  vi.spyOn(document, 'getSelection').mockReturnValue(
    Object.assign(Object.create(null), { type: 'Range', anchorNode: rowOf('m180'), focusNode: rowOf('m50') }),
  )
  // Timers and event share one act, so rendering that the timers scheduled is still waiting when
  // flushSync renders the selection.
  await act(async () => {
    vi.advanceTimersByTime(200)
    flushSync(() => document.dispatchEvent(new Event('selectionchange')))
  })
  // Far from the view around m50, this row is there only because it lies between the ends of the
  // selection.
  expect(rowOf('m120')).not.toBeNull()
})
