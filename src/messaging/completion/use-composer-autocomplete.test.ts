// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { SuggestedUser } from './suggestions'
import { useComposerAutocomplete } from './use-composer-autocomplete'

// The search delay runs on timers, so each test decides when it has passed.
beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

/**
 * Renders the hook with the caret at the end of the text, also after a rerender. The field and
 * channels are made once, outside the render callback, so they stay the same objects throughout.
 */
function complete(value: string, fetchUsers: (query: string) => Promise<SuggestedUser[]> = async () => []) {
  const channels = ['design', 'sales'].map((slug) => ({ slug, name: `${slug} 이야기` }))
  const field = { current: document.createElement('textarea') }
  return renderHook(
    ({ text }) => useComposerAutocomplete({ value: text, caretPos: text.length, textareaRef: field, fetchUsers, channels }),
    {
      initialProps: { text: value },
    },
  )
}

it('shows the people found for what stands there now, whichever answer comes last', async () => {
  // Holds each search open under its query, so that the test can answer them in any order.
  const answers = new Map<string, (users: SuggestedUser[]) => void>()
  const fetchUsers = vi.fn((query = '') => new Promise<SuggestedUser[]>((resolve) => answers.set(query, resolve)))
  const { result, rerender } = complete('/요청 @k', fetchUsers)
  // The full delay passes, so "k" is sent. "ki" gets only 100 ms before "kim" replaces it and is
  // never searched for.
  await act(() => vi.advanceTimersByTimeAsync(150))
  rerender({ text: '/요청 @ki' })
  await act(() => vi.advanceTimersByTimeAsync(100))
  rerender({ text: '/요청 @kim' })
  await act(() => vi.advanceTimersByTimeAsync(150))
  expect([...answers.keys()]).toEqual(['k', 'kim'])
  // Loading alone keeps it active, though there are no rows yet.
  expect(result.current.state).toMatchObject({ active: true, loading: true, items: [] })

  await act(async () => {
    answers.get('kim')?.([
      { user_tag: 'kim', display_name: null },
      { user_tag: 'kim@corp.kr', display_name: '김서연' },
    ])
    // The older search answers last and must not replace the people found for "kim".
    answers.get('k')?.([{ user_tag: 'kang@corp.kr', display_name: '강' }])
  })
  expect(result.current.state.loading).toBe(false)
  // The full tag moves ahead of the short one, which has no name and shows its tag instead.
  expect(result.current.state.items.map((item) => item.label)).toEqual(['김서연', 'kim'])
})

it('keeps who was selected when a later answer puts others first', async () => {
  const known = ['kim@corp.kr', 'kimdy@corp.kr'].map((user_tag) => ({ user_tag, display_name: null }))
  const { result, rerender } = complete('/요청 @k', async (query) =>
    query === 'k' ? known : [{ user_tag: 'kia@corp.kr', display_name: null }, ...known],
  )
  await act(() => vi.advanceTimersByTimeAsync(150))
  rerender({ text: '/요청 @ki' })
  // Selected after the text changed, since the row keys contain the query, but before the answer
  // to it has come.
  act(() => result.current.selectIndex(1))
  await act(() => vi.advanceTimersByTimeAsync(150))
  const { items, selectedIndex } = result.current.state
  // The new first row moves kimdy from index 1 to 2, and the selection follows the person rather
  // than the index.
  expect([items.length, items[selectedIndex]?.value]).toEqual([3, 'kimdy@corp.kr'])
})

it('stays closed after Escape until the word changes, and starts at the first row again', () => {
  const { result, rerender } = complete('/할일 전화 ^')
  // A bare "^" lists all ten due dates, so there is a row 3 to select.
  act(() => result.current.selectIndex(3))
  expect(result.current.state.selectedIndex).toBe(3)
  act(() => result.current.close())
  expect(result.current.state.active).toBe(false)
  // The mark still stands at offset 7, but the query is now "내" instead of empty, so neither the
  // closing nor the selection applies any more.
  rerender({ text: '/할일 전화 ^내' })
  expect(result.current.state).toMatchObject({ active: true, selectedIndex: 0 })
  expect(result.current.state.items.map((item) => item.value)).toEqual(['내일'])
})

it('replaces the whole word and leaves the caret behind it', () => {
  const { result } = complete('/할일 전화 #des')
  const [first] = result.current.state.items
  // Seven characters stand before the mark, "#design" adds seven and the space one, which puts the
  // caret at 15.
  expect(first && result.current.applySelection(first)).toEqual({ newValue: '/할일 전화 #design ', newCaret: 15 })
})
