/*
 * Tests the recipient field from parsing over suggestions to the keyboard. The bridge is replaced
 * by fixed address books, and a small Field component holds the state that RecipientInput expects
 * from its parent. The keyboard tests run on fake timers, because the search waits for a pause in
 * typing and much depends on whether a key comes before or after the answer.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { addressesOf, parseAddressList } from './addresses'
import { RecipientInput } from './RecipientInput'
import { suggestRecipients } from './suggestions'

/**
 * The pending contact has the highest use count, so it would lead the frequent group if pending
 * ones were not kept out. The team with id 4 has nobody but the address that the tests start with.
 */
const suggestions = {
  personal: [
    { id: '1', email: 'kim.minsu@b.example', use_count: 3 },
    { id: '2', email: 'minsu@b.example' },
    { id: '3', email: 'new@b.example', status: 'pending' as const, use_count: 9 },
  ],
  teams: [
    { id: '4', name: '총무', members: [{ email: 'chip@b.example' }] },
    { id: '5', name: '개발', members: [{ email: 'chip@b.example' }, { email: 'dev@b.example' }] },
  ],
}
/**
 * The directory always fails, and the contacts give the same answer whatever is searched. Rows
 * left from an earlier search are therefore the same as the new ones, and only the timing tells
 * them apart.
 */
const standInBooks = () =>
  standInApi({ searchUsers: () => Promise.reject(new Error('down')), mail: { contacts: { suggest: async () => suggestions } } })

afterEach(() => void vi.useRealTimers())

// The first case gives one entry, because both addresses are equal once normalized. In the last
// case the comma splits the quoted name, so "Kim" becomes an invalid entry of its own and only
// "Minsu" stays with the address.
test.each([
  ['"김 민수" <Minsu@B.example>; minsu@b.example', [['김 민수', 'minsu@b.example', true]]],
  [
    '민수 m@b.example',
    [
      [null, '민수', false],
      [null, 'm@b.example', true],
    ],
  ],
  [
    '"Kim, Minsu" <m@b.example>',
    [
      [null, 'kim', false],
      ['Minsu', 'm@b.example', true],
    ],
  ],
])('reads %s', (text, expected) => {
  expect(parseAddressList(text).map(({ name, email, valid }) => [name, email, valid])).toEqual(expected)
})

test('offers each address once and no team that is there already, also without the directory', async () => {
  standInBooks()
  const groups = await suggestRecipients('m', new Set(['chip@b.example']))
  expect(groups.map(({ source, candidates }) => [source, ...candidates.map(({ key }) => key)])).toEqual([
    ['frequent', 'kim.minsu@b.example'],
    ['personal', 'minsu@b.example'],
    ['team', 'team:5'],
    ['pending', 'new@b.example'],
  ])
})

/**
 * Starts with one chip. The output leaves out that first entry, so the element with the status
 * role reads as just what a test has added.
 */
function Field({ autoFocus }: { autoFocus?: boolean }) {
  const [value, setValue] = useState(parseAddressList('chip@b.example'))
  const [text, setText] = useState('')
  return (
    <RecipientInput
      label="받는사람"
      autoFocus={autoFocus}
      value={value}
      onChange={setValue}
      text={text}
      onText={setText}
      notify={vi.fn()}
      rightSlot={<output>{addressesOf(value).slice(1).join()}</output>}
    />
  )
}

// Each row gives the typed text, whether the answer has come, the keys, the addresses added and
// the text left in the input. The rows on offer are kim.minsu, minsu, team 5 and the pending
// contact. Two steps down from the first thus reach the team, of which only dev is added, as chip
// is there already.
test.each([
  ['the typed address, though it stands further down', 'minsu@b.example', 'answered', ['Enter'], 'minsu@b.example', ''],
  ['the typed address before its answer', 'Other@b.example', 'waiting', ['Tab'], 'other@b.example', ''],
  ['nobody for an address that is a chip', 'chip@b.example', 'answered', ['Enter'], '', ''],
  ['no row of the earlier search', '박', 'waiting', ['Enter', 'Tab'], '', '박'],
  ['such a row when the user went there', '박', 'waiting', ['ArrowDown', 'Enter'], 'minsu@b.example', ''],
  ['the first row of the answer', '김', 'answered', ['Enter'], 'kim.minsu@b.example', ''],
  ['all of a team', '개발', 'answered', ['ArrowDown', 'ArrowDown', 'Enter'], 'dev@b.example', ''],
])('the keys take %s', async (_what, typed, search, keys, added, left) => {
  vi.useFakeTimers()
  standInBooks()
  render(<Field />)
  const input = screen.getByRole<HTMLInputElement>('combobox')
  await act(async () => input.focus())
  fireEvent.change(input, { target: { value: typed } })
  // The search pauses 180 ms after typing: at 200 ms the answer is there, at 100 ms the rows still
  // belong to the empty text searched on focus.
  await act(() => vi.advanceTimersByTimeAsync(search === 'answered' ? 200 : 100))
  for (const key of keys) fireEvent.keyDown(input, { key })
  expect([screen.getByRole('status').textContent, input.value]).toEqual([added, left])
})

test('Enter takes the row that the arrow keys reached, also when the answer comes in between', async () => {
  vi.useFakeTimers()
  standInBooks()
  render(<Field />)
  const input = screen.getByRole('combobox')
  await act(async () => input.focus())
  fireEvent.change(input, { target: { value: '민수' } })
  await act(() => vi.advanceTimersByTimeAsync(100))
  fireEvent.keyDown(input, { key: 'ArrowDown' })
  await act(() => vi.advanceTimersByTimeAsync(200))
  fireEvent.keyDown(input, { key: 'Enter' })
  expect(screen.getByRole('status').textContent).toBe('minsu@b.example')
})

test('once an address was taken, the list stays closed until somebody else is looked for', async () => {
  vi.useFakeTimers()
  standInBooks()
  render(<Field />)
  const input = screen.getByRole<HTMLInputElement>('combobox')
  // Long enough for the 180 ms pause and the answer after it.
  const settle = () => act(() => vi.advanceTimersByTimeAsync(300))
  const isOpen = () => screen.queryByRole('listbox') !== null
  await act(async () => input.focus())
  await settle()
  const seen = [isOpen()]
  // The loop's act is the step to run and hides the imported act in the body. settle was defined
  // outside the loop, so it still uses the import.
  for (const act of [
    () => fireEvent.keyDown(input, { key: 'Enter' }),
    () => fireEvent.mouseDown(input),
    () => fireEvent.keyDown(input, { key: 'Enter' }),
    () => fireEvent.change(input, { target: { value: '개발' } }),
  ]) {
    act()
    await settle()
    seen.push(isOpen())
  }
  // Open on focus, closed by the first Enter, opened by the press, closed by the second Enter and
  // opened again by new text.
  expect(seen).toEqual([true, false, true, false, true])
})

test('no list lies over a draft that is opened with its recipients, until the row is pressed', async () => {
  vi.useFakeTimers()
  standInBooks()
  render(<Field autoFocus />)
  const settle = () => act(() => vi.advanceTimersByTimeAsync(300))
  // The wait gives an answer time to arrive; without it the list would be missing merely because
  // nothing had loaded yet.
  await settle()
  expect(screen.queryByRole('listbox')).toBeNull()
  fireEvent.mouseDown(screen.getByRole('combobox'))
  await settle()
  expect(screen.queryByRole('listbox')).not.toBeNull()
})
