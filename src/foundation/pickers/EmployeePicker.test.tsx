import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { useAppStore } from '~/foundation/store/app-store'
import { standInApi } from '~/platform/bridge/testing/stand-in-api'
import { EmployeePicker } from './EmployeePicker'

const person = (user_tag: string, display_name: string) => ({ user_tag, display_name, email: null, avatar_url: null })
const everybody = [person('kim', '김민수'), person('lee', '이도윤'), person('park', '박지훈')]

/** Searches under way, by their text; each is settled by the test. */
let searches: { query: string; find(people: typeof everybody): Promise<void>; fail(): Promise<void> }[]

// The store is shared by the whole module, so it is put back to its initial state; otherwise
// profiles merged by one test would be known in the next.
beforeEach(() => {
  vi.useFakeTimers()
  searches = []
  const searchUsers = (query: string) =>
    new Promise<typeof everybody>((resolve, reject) => {
      searches.push({
        query,
        // Settling inside an async `act` lets React apply the answer before the test goes on.
        find: (people) => act(async () => resolve(people)),
        fail: () => act(async () => reject(new Error('offline'))),
      })
    })
  standInApi({ searchUsers })
  useAppStore.setState(useAppStore.getInitialState())
})
afterEach(() => {
  // Unmounts while the fake timers are still installed, so that timers the components clear are
  // the ones they set.
  cleanup()
  vi.useRealTimers()
})

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
/**
 * Goes to the focused element, as a real key would, so a test that presses keys also relies on the
 * focus being in the right place.
 */
const press = (key: string) => fireEvent.keyDown(document.activeElement ?? document.body, { key })
const type = (value: string) => fireEvent.change(screen.getByRole('combobox'), { target: { value } })
/**
 * The first child is the bare name; the tag in brackets follows it in an element of its own.
 */
const names = () => screen.queryAllByRole('option').map((row) => row.querySelector('.truncate')?.firstChild?.textContent)
const nobody = () => screen.queryByText('검색 결과가 없습니다.') !== null

/**
 * The picker is controlled, so something has to hold the value for a pick to show.
 */
function Single() {
  const [tag, setTag] = useState('')
  return <EmployeePicker value={tag} onChange={setTag} />
}

async function openPicker(found = everybody) {
  fireEvent.click(screen.getByRole('button', { expanded: false }))
  // The empty query searches with a delay of 0, which still needs the timers to run once.
  await pass(0)
  await searches.at(-1)?.find(found)
}

test('searches at once on opening, and then when the typing rests', async () => {
  render(<Single />)
  await openPicker()
  // Each text rests for 150 ms, short of the 200 ms delay, so the next one replaces it. Only the
  // last gets 150 + 50 = 200 ms and is searched for, after the empty search of the opening.
  for (const text of ['ㄱ', '기', '김', '김ㅁ', '김미']) {
    type(text)
    await pass(150)
  }
  await pass(50)
  expect(searches.map((search) => search.query)).toEqual(['', '김미'])
})

test('only the newest search fills or empties the list, whichever answers last', async () => {
  render(<Single />)
  await openPicker([])
  type('이')
  await pass(200)
  type('김')
  await pass(200)
  type('박')
  await pass(200)
  // The first entry is the search made on opening, already answered with nobody.
  const [, older, old, newest] = searches
  await older?.find([person('lee', '이도윤')])
  // The outdated answer isn't shown, and neither is the note that nobody was found, since the
  // newest search is still under way.
  expect([names(), nobody()]).toEqual([[], false])
  await newest?.find([person('park', '박지훈')])
  await old?.fail()
  expect(names()).toEqual(['박지훈'])
})

test('a search that fails says so, and finds only those known whom the text names', async () => {
  render(<Single />)
  await openPicker()
  for (const [text, found] of [
    ['최', []],
    ['박', ['박지훈']],
  ] as const) {
    type(text)
    await pass(200)
    await searches.at(-1)?.fail()
    expect([names(), nobody(), screen.queryByText('offline') !== null]).toEqual([found, false, true])
  }
})

test('Enter never chooses somebody whom the typed text excludes', async () => {
  render(<Single />)
  await openPicker()
  type('ㅂㅈㅎ')
  // Pressed before the 200 ms are over, so the initial consonants must already have narrowed the
  // known people to 박지훈 without the server.
  press('Enter')
  expect(screen.getByRole('button', { name: '박지훈' })).toBe(document.activeElement)
})

test('a later answer that puts others first leaves Enter with who was highlighted', async () => {
  const known = [person('kim', '김민수'), person('kimdy', '김도윤')]
  render(<Single />)
  await openPicker(known)
  type('김')
  // Moves from row 0 to row 1, 김도윤. The answer then puts 김가온 in front, and the highlight has to
  // follow the person, not the row number.
  press('ArrowDown')
  await pass(200)
  await searches.at(-1)?.find([person('kimgo', '김가온'), ...known])
  press('Enter')
  expect(screen.getByRole('button', { name: '김도윤' })).toBeTruthy()
})

test('the highlight goes round, and a closed field opens by key', async () => {
  render(<Single />)
  screen.getByRole('button').focus()
  press('Enter')
  await pass(0)
  await searches[0]?.find(everybody)
  // From the first row up leads round to the last.
  press('ArrowUp')
  press('Enter')
  expect(screen.getByRole('button', { name: '박지훈' })).toBeTruthy()
})

test('several are ticked and unticked while the list stays open; those not found are shown by their tag', async () => {
  const changes: string[][] = []
  // The value is never updated from the changes, so each expected array is worked out from ['lee',
  // 'ghost'] and not from the one before.
  render(<EmployeePicker isMulti value={['lee', 'ghost']} onChange={(tags) => changes.push(tags)} />)
  expect(screen.getByText('@lee')).toBeTruthy()
  await openPicker()
  fireEvent.click(screen.getByRole('option', { name: /김민수/ }))
  fireEvent.click(screen.getByRole('option', { name: /이도윤/ }))
  fireEvent.click(screen.getByRole('button', { name: '@ghost 제거' }))
  expect(changes).toEqual([['lee', 'ghost', 'kim'], ['ghost'], ['lee']])
  expect(names()).toHaveLength(3)
})

test('a typed name is told as not picked until somebody is, or until the next opening empties the search', async () => {
  let typed = ''
  render(<EmployeePicker isMulti value={['ghost']} onChange={() => {}} onType={(text) => (typed = text)} />)
  await openPicker()
  type('김')
  // Removing a chip is not a pick, so the typed text is still reported as left over.
  fireEvent.click(screen.getByRole('button', { name: '@ghost 제거' }))
  expect(typed).toBe('김')
  press('Enter')
  expect([typed, screen.getByRole<HTMLInputElement>('combobox').value]).toEqual(['', '김'])
  type('이')
  press('Escape')
  expect(typed).toBe('이')
  await openPicker()
  expect(typed).toBe('')
})

test.each([
  ['민수', ''],
  ['ㄱㅁㅅ', ''],
  ['mskim', ''],
  ['이도', '이도'],
])('with 김민수 chosen, %j is told as %j', async (text, told) => {
  // The chosen person is known from the store alone here, since the search finds nobody. The
  // e-mail is what lets 'mskim' match.
  useAppStore.getState().mergeProfiles([{ ...person('kim', '김민수'), email: 'mskim@example.com' }])
  const onType = vi.fn()
  render(<EmployeePicker isMulti value={['kim']} onChange={() => {}} onType={onType} />)
  await openPicker([])
  type(text)
  expect(onType).toHaveBeenLastCalledWith(told)
})

test('Escape closes the list, and not the dialog with everything typed in it', async () => {
  const close = vi.fn()
  render(
    <Modal open onClose={close}>
      <Single />
    </Modal>,
  )
  await openPicker()
  press('Escape')
  // The first Escape is used up by the list; only the second reaches the dialog.
  expect([names(), close.mock.calls]).toEqual([[], []])
  press('Escape')
  expect(close).toHaveBeenCalledTimes(1)
})
