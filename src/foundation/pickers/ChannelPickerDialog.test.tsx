/*
 * Tests the dialog that sends a memo to a chosen channel: which channels it lists, what it keeps
 * while open, and how it sends. The channels and subscriptions come from the real app store, and
 * the recent picks and memo drafts from their real modules, so these are reset before each test.
 * Sending is a callback that a test can leave pending, to look at the dialog before and after the
 * answer.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { endDraft } from '~/foundation/drafts/drafts'
import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord } from '~/platform/bridge/records'
import { ChannelPickerDialog } from './ChannelPickerDialog'
import { recentPickerChannels, rememberPickerChannel } from './recent-picks'

/**
 * Public unless a test says otherwise.
 */
const channel = (slug: string, name: string, more: Partial<ChannelRecord> = {}): ChannelRecord => ({
  slug,
  name,
  visibility: 'public',
  ...more,
})
/**
 * Wrapped in act because an open dialog renders again when the subscriptions change.
 */
const subscribeTo = (...slugs: string[]) =>
  act(() => useAppStore.getState().setSubscriptions(slugs.map((channel_slug) => ({ channel_slug }))))

beforeEach(() => {
  localStorage.clear()
  // A draft outlives its dialog, so one left by an earlier test would replace the default memo.
  // The key contains the recentKey and the default text that open uses.
  endDraft('channel-memo:test::첫 메모')
  useAppStore.setState({
    channels: [
      channel('lunch', '점심'),
      channel('Design', '디자인'),
      channel('secret', '인사', { visibility: 'private' }),
      channel('plan', '기획', { visibility: 'private' }),
      channel('notice', '공지'),
    ],
  })
  subscribeTo('plan', 'notice', 'lunch')
})
afterEach(cleanup)

function open(onSend: (slug: string, memo: string) => unknown = () => {}) {
  return render(<ChannelPickerDialog open recentKey="test" defaultBody="첫 메모" onSend={onSend} onCancel={() => {}} />)
}
/**
 * Reads only the name of each row, and gives an empty list instead of failing when there is none.
 */
const listed = () => screen.queryAllByRole('option').map((row) => row.querySelector('.truncate')?.textContent)
const selected = () => screen.queryByRole('option', { selected: true })?.querySelector('.truncate')?.textContent
const memo = () => screen.getByRole('textbox', { name: '메모' })
const type = (field: HTMLElement, value: string) => fireEvent.change(field, { target: { value } })

test('lists subscribed channels first, then those sent to last, and no private one of others', () => {
  rememberPickerChannel('test', 'notice')
  rememberPickerChannel('test', 'Design')
  open()
  // "기획" and "인사" are both private; only the first is subscribed to, so only it is listed. "디자인"
  // is public but not subscribed to, and comes last.
  expect([listed(), selected()]).toEqual([['공지', '기획', '점심', '디자인'], '공지'])
  // The name "디자인" doesn't contain these letters, so the match comes from the slug "Design",
  // whatever the case and the spaces around it.
  type(screen.getByRole('textbox', { name: '채널 검색' }), ' dEsi ')
  expect(listed()).toEqual(['디자인'])
  // The channel from last time is out of sight, and nothing goes there.
  expect(screen.getByRole('button', { name: '보내기' })).toHaveProperty('disabled', true)
})

test('keeps what was typed and picked when the subscriptions change meanwhile', () => {
  rememberPickerChannel('test', 'notice')
  open()
  type(memo(), '검토 부탁드려요')
  fireEvent.click(screen.getByText('점심'))
  // Leaves "점심" without a subscription, although it is the channel just picked.
  subscribeTo('plan')
  expect([memo().textContent, selected()]).toEqual(['검토 부탁드려요', '점심'])
})

test('brings back a memo that a reload has interrupted, and none that was closed', () => {
  const reopen = () => {
    // Takes the dialog away without its close button, as a reload would, so the draft remains.
    cleanup()
    open()
    return memo().textContent
  }
  open()
  type(memo(), '검토 부탁드려요')
  expect(reopen()).toBe('검토 부탁드려요')
  fireEvent.click(screen.getByRole('button', { name: '닫기' }))
  expect(reopen()).toBe('첫 메모')
})

test('sends once, shows why it failed, and remembers only what was sent', async () => {
  // Holds each send open until the test settles it, which makes the time between click and answer
  // visible.
  const sends: { slug: string; text: string; resolve(value?: unknown): void; reject(failure: Error): void }[] = []
  open((slug, text) => new Promise((resolve, reject) => sends.push({ slug, text, resolve, reject })))
  const enter = (keys: object) => fireEvent.keyDown(memo(), { key: 'Enter', ...keys })
  // Nothing was sent before, so no channel is preselected, and the shortcut has no target.
  enter({ metaKey: true })
  fireEvent.click(screen.getByText('공지'))
  // A channel is picked now, but Enter without a modifier key doesn't send.
  enter({})
  expect(sends).toEqual([])

  enter({ metaKey: true })
  // The first send is still pending, so this second shortcut must not add another.
  enter({ ctrlKey: true })
  expect(sends).toMatchObject([{ slug: 'notice', text: '첫 메모' }])
  await act(async () => sends[0]?.reject(new Error('채널이 보관되었습니다')))
  expect(screen.getByRole('alert').textContent).toBe('채널이 보관되었습니다')
  // A failed send leaves no trace among the recent channels; the same channel is remembered only
  // after the retry succeeds.
  expect(recentPickerChannels('test')).toEqual([])

  fireEvent.click(screen.getByRole('button', { name: '보내기' }))
  await act(async () => sends[1]?.resolve())
  expect(screen.queryByRole('alert')).toBeNull()
  expect(recentPickerChannels('test')).toEqual(['notice'])
})

test('remembers five channels for each purpose', () => {
  // After f the list is f, e, d, c, b, with a pushed out as the sixth. The second c moves to the
  // front instead of appearing twice.
  for (const slug of ['a', 'b', 'c', 'd', 'e', 'f', 'c']) rememberPickerChannel('test', slug)
  expect([recentPickerChannels('test'), recentPickerChannels('other')]).toEqual([['c', 'f', 'e', 'd', 'b'], []])
})
