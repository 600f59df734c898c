import { fireEvent, render, screen } from '@testing-library/react'
import { type ReactNode, useState } from 'react'
import { expect, it } from 'vitest'
import { DateField } from '../date-fields/DateField'
import { requireReadDates } from '../date-fields/unread-dates'
import { NumberField } from './NumberField'
import { TagField } from './TagField'

/** Shows a field that keeps what it reports. */
function show<Value>(first: Value, field: (value: Value, onChange: (value: Value) => void) => ReactNode) {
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
  const type = (...texts: string[]) => {
    for (const value of texts) fireEvent.change(input, { target: { value } })
  }
  return { input, type, reported }
}

it('lets a number pass below its limit on the way, and holds it to the limits when it is left', () => {
  const { input, type, reported } = show<number | null>(50, (value, onChange) => (
    <NumberField value={value} min={10} max={5000} onChange={(next) => onChange(next ?? 10)} />
  ))
  type('', '1')
  expect(input.value).toBe('1')
  type('1,2', '99999')
  fireEvent.blur(input)
  expect(reported).toEqual([10, 12, 5000])
  expect(input.value).toBe('5,000')
})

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
  for (const text of ['2026-02-30', '2027-01-01']) {
    type(text)
    fireEvent.blur(input)
    expect(input.value).toBe(text)
    expect(input.getAttribute('aria-invalid')).toBe('true')
    expect(requireReadDates).toThrow('읽을 수 없습니다')
  }
  type('2026.4.1')
  fireEvent.keyDown(input, { key: 'Enter' })
  expect(requireReadDates).not.toThrow()
  type('')
  expect(reported).toEqual(['2026-03-12', '2026-04-01', ''])
})

it('adds a tag once its syllable is composed, and keeps one too many as it was typed', () => {
  const { input, type, reported } = show(['서울'], (value, onChange) => <TagField value={value} maxTags={3} onChange={onChange} />)
  type('부산')
  fireEvent.keyDown(input, { key: 'Enter', isComposing: true })
  expect(reported).toEqual([])
  fireEvent.keyDown(input, { key: 'Enter' })
  type('서울, 대구, 광주')
  fireEvent.blur(input)
  expect(reported).toEqual([
    ['서울', '부산'],
    ['서울', '부산', '대구'],
  ])
  expect(input.value).toBe('광주')
})
