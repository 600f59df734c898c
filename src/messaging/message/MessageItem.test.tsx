import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, it, vi } from 'vitest'
import { I18nProvider } from '~/foundation/i18n/provider'
import type { MessageActionBarProps } from '~/messaging/actions/MessageActionBar'
import { createTemporaryMessage } from '~/messaging/sending/temporary-message'
import type { MessageRecord } from '~/platform/bridge/records'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { splitTitleTag } from './header/title-tag'
import { MessageItem, type MessageItemProps } from './MessageItem'

// The stub has its variant as the button's label, so a test finds the bar of a compact row by the
// name 'floating'.
vi.mock('~/messaging/actions/MessageActionBar', () => ({
  MessageActionBar: ({ variant }: MessageActionBarProps) => <button type="button">{variant}</button>,
}))

const markRead = vi.fn(async () => ({ ok: true }))
const observers: FakeObserver[] = []

/** Lets a test say what has come into view. */
class FakeObserver {
  seen = new Set<Element>()
  report: (entries: object[]) => void
  constructor(report: FakeObserver['report']) {
    this.report = report
    observers.push(this)
  }
  observe = (element: Element) => void this.seen.add(element)
  unobserve = (element: Element) => void this.seen.delete(element)
  /**
   * Reports only an element still under observation, so observers left from other tests, or those
   * that have let go of it, stay silent. The default height of 50 is a sliver of the 800 high
   * window, which leaves the ratio to decide.
   */
  show(element: Element, intersectionRatio: number, height = 50) {
    if (this.seen.has(element))
      this.report([{ target: element, intersectionRatio, intersectionRect: { height }, rootBounds: { height: 800 } }])
  }
}

beforeEach(() => {
  vi.stubGlobal('IntersectionObserver', FakeObserver)
  standInApi({ markRead })
  // Drops the recorded calls but keeps the implementation that resolves to { ok: true }.
  markRead.mockClear()
})

/**
 * The change goes over the defaults, so { sender: null } takes the user away. The props come last
 * on the element and may override the handlers as well; the returned spies are then not the ones
 * in use.
 */
function row(change: Partial<MessageRecord>, props: Partial<MessageItemProps> = {}) {
  const message = createTemporaryMessage(
    { id: 'm1', pending: false, body: '점검 일정', sender: { type: 'user', id: 'lee' }, ...change },
    null,
  )
  const handlers = { onMessageRead: vi.fn(), onRetry: vi.fn() }
  const view = render(
    <I18nProvider>
      <MessageItem message={message} channelName={null} compact={false} isSelf={false} {...handlers} {...props} />
    </I18nProvider>,
  )
  return { ...view, ...handlers, message, element: view.container.querySelector('[data-msg-id]') ?? document.body }
}

// Without a sender the name falls from the channel's name to its slug and then to 'unknown'. A
// sender's display name wins over the channel's name.
it.each([
  [{ sender: null, channel_slug: 'design' }, '디자인', '디자인'],
  [{ sender: null, channel_slug: 'design' }, null, 'design'],
  [{ sender: null }, null, 'unknown'],
  [{ sender: { type: 'service', id: 'ci', display_name: '배포 봇' } }, '디자인', '배포 봇'],
] as const)('names the sender of %j', (change, channelName, name) => {
  row(change, { channelName })
  expect(screen.getByText(name)).toBeTruthy()
})

it('keeps the row of a deleted message and nothing of what belonged to it', () => {
  const { element } = row({
    deleted_at: '2026-03-12T01:00:00Z',
    msg_type: 'report',
    payload: { report: { title: '매출' } },
    attachments: [{ url: '/a', name: '도면.pdf', mime: 'application/pdf', size: 1 }],
    reply_count: 3,
    pinned_at: '2026-03-12T00:00:00Z',
  })
  expect(element.textContent).toContain('삭제된 메시지')
  // 점검 comes from the default body in row(), the other words from the fields set above. The record
  // still carries them all, so it is deleted_at that must keep them out.
  expect(element.textContent).not.toMatch(/도면|답글|매출|점검/)
  expect(screen.queryByLabelText('고정된 메시지')).toBeNull()
})

it('tells aloud that a message failed, at each failure, but not when its row is drawn anew', () => {
  const failed = { id: 'tmp_1', error: '서버에 연결할 수 없습니다' }
  const { message, rerender } = row(failed)
  const become = (error: string | null) =>
    rerender(
      <I18nProvider>
        <MessageItem message={{ ...message, error }} channelName={null} compact={false} isSelf onMessageRead={vi.fn()} onRetry={vi.fn()} />
      </I18nProvider>,
    )
  // Mounted with its error, the row counts the failure as told. Clearing the error resets that, so
  // the same text coming back is news and gets the alert role.
  expect(screen.queryByRole('alert')).toBeNull()
  become(null)
  become(failed.error)
  expect(screen.getByRole('alert').textContent).toBe(failed.error)
})

it('hands a failed message back for another try', () => {
  const { message, onRetry } = row({ id: 'tmp_1', error: '서버에 연결할 수 없습니다' })
  fireEvent.click(screen.getByRole('button', { name: /재시도|Retry/ }))
  expect(onRetry).toHaveBeenCalledExactlyOnceWith(message)
})

it('marks a message read once most of it was seen, or once it filled the window', async () => {
  const short = row({ read: false })
  const tall = row({ id: 'm2', read: false })
  const old = row({ id: 'm3', read: true })
  const unsent = row({ id: 'tmp_1', read: false })
  // An async act also flushes promise work that a report sets off, such as the answer of markRead,
  // before the next check.
  const show = (element: Element, ratio: number, height?: number) =>
    act(async () => {
      for (const observer of observers) observer.show(element, ratio, height)
    })
  // Half of a short row is too little and 0.6 is enough; showing it in full afterwards must add no
  // second call. The tall row shows just 0.3 of itself, but its 600 fill three quarters of the
  // window's 800. A row already read, or one with a temporary id, is not marked even in full view.
  await show(short.element, 0.5)
  for (const { element } of [old, unsent]) await show(element, 1)
  expect(markRead).not.toHaveBeenCalled()
  await show(short.element, 0.6)
  await show(short.element, 1)
  await show(tall.element, 0.3, 600)
  expect(markRead.mock.calls).toEqual([[{ id: 'm1' }], [{ id: 'm2' }]])
  expect(short.onMessageRead).toHaveBeenCalledExactlyOnceWith('m1')
})

it('reads a message beneath a dialog only once that is gone', async () => {
  vi.useFakeTimers()
  const { element } = row({ read: false })
  const show = () => act(async () => void observers.map((observer) => observer.show(element, 1)))
  // With a dialog as the only element found at a point, the row counts as covered.
  const cover = vi.spyOn(document, 'elementsFromPoint').mockReturnValue([document.createElement('dialog')])
  await show()
  cover.mockReturnValue([element])
  await show()
  // The row is uncovered by now but still not read: the pending timers have to run first, and then
  // it must be shown once more.
  expect(markRead).not.toHaveBeenCalled()
  vi.runOnlyPendingTimers()
  await show()
  expect(markRead).toHaveBeenCalledOnce()
})

it('holds the action bar while the pointer rests on the row, and for good once it was used', async () => {
  vi.useFakeTimers()
  const { element } = row({}, { compact: true })
  const bar = () => screen.queryByRole('button', { name: 'floating' })
  const rest = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
  fireEvent.pointerOver(element)
  await rest(50)
  fireEvent.pointerLeave(element)
  await rest(500)
  // A rest of 50 ms is too short, and leaving calls off the wait, so another 500 ms bring no bar.
  expect(bar()).toBeNull()

  fireEvent.pointerOver(element)
  await rest(500)
  expect(bar()).not.toBeNull()
  fireEvent.pointerLeave(element)
  expect(bar()).toBeNull()

  // Focus brings the bar without a wait. The click passes the capture handler around the tools,
  // which keeps them, so the blur no longer takes the bar away.
  fireEvent.focus(element)
  fireEvent.click(bar() ?? element)
  fireEvent.blur(element)
  expect(bar()).not.toBeNull()
  vi.useRealTimers()
})

it('numbers search hits through title and body, starting at the given number, also when rendered again', () => {
  const registerActiveEl = vi.fn()
  // Counting starts at 5: the title's hit is 5, the body's two are 6 and 7. The active number 7 is
  // therefore the third mark, at index 2.
  const search = { searchQuery: '일정', activeMatchIdx: 7, matchCounter: { current: 5 }, registerActiveEl }
  const { element } = row({ title: '[INFO] 일정', body: '점검 일정, 그다음 일정' }, search)
  // Focus shows the tools and so renders the row again. If rendering moved the counter on, the
  // numbers would shift here.
  fireEvent.focus(element)
  const hits = [...element.querySelectorAll('mark')]
  expect(hits).toHaveLength(3)
  // The active hit may be registered more than once, but it must be the same mark each time; the
  // set allows the one and catches the other.
  expect(new Set(registerActiveEl.mock.calls.map(([hit]) => hits.indexOf(hit)))).toEqual(new Set([2]))
})

// A tag has to open the title and be in capitals. A line break may follow it directly, but a rest
// of two lines is not split. 'constructor' is a name plain objects inherit, which a bare lookup in
// one would find.
it.each([
  ['[PASS] 배포 완료', 'PASS', '배포 완료'],
  ['[RUN START]\n야간 점검', 'RUN START', '야간 점검'],
  ['[pass] 배포', undefined, undefined],
  ['[공지] 배포', undefined, undefined],
  ['[constructor] 배포', undefined, undefined],
  ['배포 [PASS]', undefined, undefined],
  ['[FAIL] 첫 줄\n둘째 줄', undefined, undefined],
])('finds in the title %j the tag %s', (title, tag, rest) => {
  expect(splitTitleTag(title)).toEqual(tag ? expect.objectContaining({ tag, rest }) : null)
})
