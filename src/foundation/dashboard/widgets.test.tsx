/*
 * Renders three chart widgets and reads back the text of their list items, the inline widths of
 * their bars and the number of circles.
 */
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { BarList } from './charts/BarList'
import { DonutWithLegend } from './charts/DonutWithLegend'
import { StackedBar } from './charts/StackedBar'

afterEach(cleanup)

const lines = () => screen.getAllByRole('listitem').map((line) => line.textContent)
const widths = (place: Element) => [...place.querySelectorAll<HTMLElement>('[style*="width"]')].map((bar) => bar.style.width)

it('shows shares by count, the largest first', () => {
  const item = (label: string, count: number) => ({ label, count, amount: count * 10_000, color: '#10b981' })
  render(<DonutWithLegend items={[item('반려', 4), item('승인', 12), item('집행 완료', 41)]} centerBottom="건" />)
  expect(screen.getByText('57')).toBeTruthy()
  // Of 57 in all, 41 is 71.9%, 12 is 21.1% and 4 is 7.0%, written as whole per cents.
  expect(lines()).toEqual(['집행 완료41 · 72%₩41만', '승인12 · 21%₩12만', '반려4 · 7%₩4만'])
})

it('has no shares of nothing', () => {
  const { container } = render(<DonutWithLegend items={[{ label: '승인', count: 0, amount: 0, color: '#10b981' }]} />)
  // A total of zero must give 0%, not the NaN of 0 / 0.
  expect(lines()).toEqual(['승인0 · 0%₩0'])
  expect(container.querySelectorAll('circle')).toHaveLength(1)
})

it('cuts a list of bars to the largest, and leaves a stub of each', () => {
  const amounts = [0, -5, 100, 50]
  const { container } = render(<BarList items={amounts.map((amount) => ({ name: `${amount}`, amount, count: 1 }))} limit={3} />)
  // Name, amount and count run together in the text: "100", "₩100", "1". The -5 comes fourth in
  // order and falls to the limit of 3.
  expect(lines()).toEqual(['100₩1001', '50₩501', '0₩01'])
  expect(widths(container)).toEqual(['100%', '50%', '3%'])
})

it('leaves the rest of a whole empty, and names parts that have no share', () => {
  const parts = [
    { label: '완료', value: 3, color: '#10b981' },
    { label: '예정', value: 0, color: '#f59e0b' },
  ]
  const { container } = render(<StackedBar parts={parts} total={12} />)
  // 3 of 12 is a quarter. The part with value 0 gets no bar but keeps its line in the list.
  expect(widths(container)).toEqual(['25%'])
  expect(lines()).toEqual(['완료3 · 25%', '예정0 · 0%'])
})
