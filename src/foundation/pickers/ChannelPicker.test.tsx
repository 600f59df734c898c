/*
 * Opens the channel picker with a fixed set of channels and works it as a user does, by typing,
 * keys and clicks. The listbox is compared as plain text, headings and notes included, which pins
 * the order of its entries as well. The callbacks are mocks that show what was picked, typed or
 * created.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { ChannelPicker, type ChannelPickerProps } from './ChannelPicker'

const channels = [
  { slug: 'project-250312', name: '강릉 바다박물관', kind: 'project' },
  { slug: 'notice', name: '공지사항' },
  { slug: 'Old-Lab', name: '실험실', archived: true },
  { slug: 'design-talk', name: '디자인 이야기', kind: 'channel' },
]

afterEach(cleanup)

function open(props: Partial<ChannelPickerProps> = {}) {
  const onChange = vi.fn()
  render(<ChannelPicker value="" onChange={onChange} channels={channels} {...props} />)
  fireEvent.click(screen.getByRole('button', { expanded: false }))
  return onChange
}
const type = (value: string) => fireEvent.change(screen.getByRole('combobox'), { target: { value } })
/**
 * Keys go to whatever has the focus, so the tests depend on the picker moving it correctly.
 */
const press = (key: string) => fireEvent.keyDown(document.activeElement ?? document.body, { key })
const listed = () => [...screen.getByRole('listbox').children].map((entry) => entry.textContent)

test('offers general channels before those of projects, and none that is archived', () => {
  const onChange = open({ value: 'Old-Lab' })
  // The chosen channel is archived, so it shows as a foreign one and is missing from the groups.
  const unknown = '#Old-Lab (현재 — 멤버 아님)'
  expect(screen.getByRole('button', { name: unknown })).toBeTruthy()
  expect(listed()).toEqual([
    unknown,
    '일반 채널 (2)',
    '공지사항 (notice)',
    '디자인 이야기 (design-talk)',
    '프로젝트 채널 (1)',
    '강릉 바다박물관 (project-250312)',
  ])
  // Going up right after opening ends at the last channel, that of the project.
  press('ArrowUp')
  press('Enter')
  expect(onChange.mock.calls).toEqual([['project-250312']])
})

// Spaces around the query are ignored, those inside it count: "디자인이야기" does not find "디자인 이야기",
// and is not offered as a new channel either. The single letter "새" is too little for a new name.
test.each([
  ['TALK', ['일반 채널 (1)', '디자인 이야기 (design-talk)', '"TALK" 채널 추가/등록하기']],
  ['공지 ', ['일반 채널 (1)', '공지사항 (notice)', '"공지" 채널 추가/등록하기']],
  ['디자인이야기', ['검색 결과 없음']],
  ['de sign-Talk', ['검색 결과 없음']],
  [' 새 채널 ', ['"새 채널" 채널 추가/등록하기']],
  ['새', ['검색 결과 없음']],
])('%j lists %j', (query, expected) => {
  // The entry for no channel is switched on, yet no expected list has it, because typing hides it.
  open({ onCreateChannel: () => {}, showClear: true })
  type(query)
  expect(listed()).toEqual(expected)
})

test('what was typed counts as not picked, unless it finds only the chosen channel', () => {
  const onType = vi.fn()
  open({ value: 'notice', onType })
  for (const text of ['디자인', '공지', '새 채널']) {
    type(text)
    // "디자인" also finds a single channel, but not the chosen one, so it still counts as not picked.
    expect(onType).toHaveBeenLastCalledWith(text === '공지' ? '' : text)
  }
})

test('Enter creates only where nothing is found', () => {
  const create = vi.fn()
  const onChange = open({ onCreateChannel: create })
  type('공지')
  press('Enter')
  expect([onChange.mock.calls, create.mock.calls]).toEqual([[['notice']], []])
  // The pick has closed the list; this Enter opens it again, so that there is a field to type in.
  press('Enter')
  type('새 채널')
  press('Enter')
  expect(create.mock.calls).toEqual([['새 채널']])
})

test('may choose no channel', () => {
  const onChange = open({ value: 'notice', channels: [], showClear: true })
  expect(listed()).toEqual(['(선택 안 함)', '#notice (현재 — 멤버 아님)'])
  fireEvent.click(screen.getByText('(선택 안 함)'))
  expect(onChange).toHaveBeenCalledWith('')
})
