/*
 * Types into number, date and tag fields through change, key and blur events, then checks three
 * things: which values they report, what text they show, and whether `requireReadFields` would let
 * a save through. Most cases go through `show`, whose form feeds each reported value back into the
 * field. Where the value, a limit or `busy` has to move from outside, a test renders the field
 * itself and uses `rerender`.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { type ReactNode, useState } from 'react'
import { expect, it, vi } from 'vitest'
import { DateField } from '../date-fields/DateField'
import { NumberField } from './NumberField'
import { TagField } from './TagField'
import { requireReadFields } from './unread-fields'

/** Shows a field that keeps what it reports. */
function show<Value>(first: Value, field: (value: Value, onChange: (value: Value) => void) => ReactNode) {
  // Stands outside `Form`, so the renders that follow each report don't empty it.
  const reported: Value[] = []
  function Form() {
    const [value, setValue] = useState(first)
    return field(value, (next) => {
      reported.push(next)
      setValue(next)
    })
  }
  render(<Form />)
  const input = screen.getByRole<HTMLInputElement>('textbox')
  // Each text replaces the whole content of the field, as a change event does; it is not added to
  // what stands there.
  const type = (...texts: string[]) => {
    for (const value of texts) fireEvent.change(input, { target: { value } })
  }
  return { input, type, reported }
}

it('lets a number pass below its limit on the way, and holds it to the limits when it is left', () => {
  const { input, type, reported } = show<number | null>(50, (value, onChange) => (
    <NumberField value={value} min={10} max={5000} onChange={(next) => onChange(next ?? 10)} />
  ))
  // '' and '1' together give the single report 10, 12 passes as it is, and 99999 comes out as
  // 5000. The text '1' must still stand there unaltered, or nobody could get from it to 12.
  type('', '1')
  expect(input.value).toBe('1')
  type('12', '99999')
  fireEvent.blur(input)
  expect(reported).toEqual([10, 12, 5000])
  expect(input.value).toBe('5,000')
})

// 1,200,000 is the value at the start, so a row that expects it holds a text that can't be read:
// the value has to return to what it was before the typing.
it.each([
  ['1,500,000원', 1_500_000],
  ['￦ ７,０００', 7000],
  ['-1.5 %', -1.5],
  ['12명', 12],
  ['150만원', 1_200_000],
  ['1,200,0000', 12_000_000],
  [',200,000.5', 200_000.5],
  ['1 50', 1_200_000],
  ['1.234,56', 1_200_000],
  ['₩', 1_200_000],
])('reads the amount "%s" as %d, and nothing where it can’t be read whole', (text, amount) => {
  const { input, type } = show<number | null>(1_200_000, (value, onChange) => (
    <>
      <NumberField value={value} decimals={1} unit="명" onChange={onChange} />
      <output>{value}</output>
    </>
  ))
  // Typed in its place, one after the other.
  type(...Array.from(text, (_, end) => text.slice(0, end + 1)))
  // The `output` has the role `status` and shows the value the form holds, not the text in the
  // field. After '150만원' that must be 1200000 again, whatever the shorter texts on the way were
  // read as.
  expect(screen.getByRole('status').textContent).toBe(String(amount))
  fireEvent.blur(input)
  const isUnread = amount === 1_200_000
  // An unreadable text must both stay as typed and be marked. For a readable one it is enough that
  // one of the two fails.
  expect(input.value === text && input.getAttribute('aria-invalid') === 'true').toBe(isUnread)
  if (isUnread) expect(requireReadFields).toThrow('숫자를 읽을 수 없습니다')
  else expect(requireReadFields).not.toThrow()
})

// '3' is a number and '3x' is none. Leaving the field returns to the 12 from before the typing,
// not to the 3 in between, and no mark stays behind to stop a save.
it('gives a number that applies at once its old value back', () => {
  const { input, type } = show<number | null>(12, (value, onChange) => <NumberField actsAtOnce value={value} onChange={onChange} />)
  type('3', '3x')
  fireEvent.blur(input)
  expect(input.value).toBe('12')
  expect(requireReadFields).not.toThrow()
})

// In binary numbers 0.2 + 0.1 gives 0.30000000000000004, which `toEqual` would tell apart from
// 0.3.
it('steps a fraction without the errors of binary numbers', () => {
  const { input, reported } = show<number | null>(0.2, (value, onChange) => (
    <NumberField value={value} step={0.1} decimals={1} onChange={onChange} />
  ))
  fireEvent.keyDown(input, { key: 'ArrowUp' })
  expect(reported).toEqual([0.3])
})

it('reports no half-typed day, and keeps a text that says no possible day, which stops the save', () => {
  const { input, type, reported } = show('', (value, onChange) => <DateField value={value} max="2026-12-31" onChange={onChange} />)
  type('2026-03-1', '2026-03-12')
  // The first is no day of the calendar, the second lies after `max`.
  for (const text of ['2026-02-30', '2027-01-01']) {
    type(text)
    fireEvent.blur(input)
    expect(input.value).toBe(text)
    expect(input.getAttribute('aria-invalid')).toBe('true')
    expect(requireReadFields).toThrow('읽을 수 없습니다')
  }
  type('2026.4.1')
  fireEvent.keyDown(input, { key: 'Enter' })
  expect(requireReadFields).not.toThrow()
  type('')
  // The first '' comes from 2026-02-30: it says no day, so the empty value from before the typing
  // replaces 2026-03-12. 2027-01-01 adds no report, as the value is empty already.
  expect(reported).toEqual(['2026-03-12', '', '2026-04-01', ''])
})

it('keeps a day marked that was left outside the limits when these move, until the field is left again', () => {
  const report = vi.fn()
  // `report` is a bare mock, so the value stays 2026-08-06 and only `min` moves.
  const endFrom = (start: string) => <DateField value="2026-08-06" min={start} onChange={report} />
  const { rerender } = render(endFrom('2026-08-02'))
  const input = screen.getByRole('textbox')
  fireEvent.change(input, { target: { value: '2026-07-30' } })
  fireEvent.blur(input)
  // 30 July is now within the limits, but the value is still 6 August. A save that passed here
  // would store another day than the field shows.
  rerender(endFrom('2026-07-26'))
  expect(requireReadFields).toThrow('읽을 수 없습니다')
  expect(report).not.toHaveBeenCalled()
  fireEvent.blur(input)
  expect(report).toHaveBeenCalledWith('2026-07-30')
})

it('adds a tag once its syllable is composed, and keeps one too many as it was typed', () => {
  const { input, type, reported } = show(['서울'], (value, onChange) => <TagField value={value} maxTags={3} onChange={onChange} />)
  type('부산')
  fireEvent.keyDown(input, { key: 'Enter', isComposing: true })
  expect(reported).toEqual([])
  fireEvent.keyDown(input, { key: 'Enter' })
  // '서울' is there already, '대구' becomes the third tag, and '광주' would be the fourth, so it stays
  // in the field.
  type('서울, 대구, 광주')
  fireEvent.blur(input)
  expect(reported).toEqual([
    ['서울', '부산'],
    ['서울', '부산', '대구'],
  ])
  expect(input.value).toBe('광주')
})

it('has a tag that was refused in its field again', async () => {
  render(<TagField value={['서울']} onChange={async () => false} />)
  const input = screen.getByRole<HTMLInputElement>('textbox')
  fireEvent.change(input, { target: { value: '부산' } })
  fireEvent.blur(input)
  // The field empties at once; the refusal arrives later with the promise, hence the wait.
  expect(input.value).toBe('')
  await waitFor(() => expect(input.value).toBe('부산'))
})

it('takes tags while one is being saved, and reports them together afterwards, or when it goes', () => {
  const onChange = vi.fn()
  const field = (value: string[], busy: boolean) => <TagField value={value} busy={busy} onChange={onChange} />
  const { rerender, unmount } = render(field(['서울'], true))
  const input = screen.getByRole<HTMLInputElement>('textbox')
  const enter = (...texts: string[]) => {
    for (const value of texts) {
      fireEvent.change(input, { target: { value } })
      fireEvent.keyDown(input, { key: 'Enter' })
    }
  }
  enter('부산', '대구')
  // Takes '대구' out of the waiting tags no more than the half-typed '광' joins them: the report
  // below still has it.
  fireEvent.keyDown(input, { key: 'Backspace' })
  fireEvent.change(input, { target: { value: '광' } })
  expect(onChange).not.toHaveBeenCalled()
  // The new value brings '제주' from elsewhere and already holds '부산', so only '대구' is put behind
  // it, in one report.
  rerender(field(['서울', '제주', '부산'], false))
  expect(onChange.mock.calls).toEqual([[['서울', '제주', '부산', '대구']]])
  expect(input.value).toBe('광')

  rerender(field(['서울'], true))
  enter('광주')
  unmount()
  expect(onChange).toHaveBeenLastCalledWith(['서울', '광주'])
})
