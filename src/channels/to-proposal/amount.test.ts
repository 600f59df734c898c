import { expect, it } from 'vitest'
import { readAmount } from './amount'

it.each([
  ['₩ 1,200,000원', 1_200_000],
  ['1200000', 1_200_000],
  ['1.2억', 120_000_000],
  ['1.15억 원', 115_000_000],
  ['1억 2천만원', 120_000_000],
  ['1억2,500만', 125_000_000],
  ['2천5백만원', 25_000_000],
  ['3만 5천원', 35_000],
  ['천만원', 10_000_000],
  ['￦１．２억', 120_000_000],
  ['미정', 0],
  ['십만원', Number.NaN],
  ['약 오천만원', Number.NaN],
  ['1억 5천', Number.NaN],
  ['1.200.000', Number.NaN],
  ['12,00', Number.NaN],
  ['1~2억', Number.NaN],
  ['2억 1억', Number.NaN],
  ['USD 1,200', Number.NaN],
  ['-5만', Number.NaN],
])('reads "%s" as %d', (text, amount) => {
  expect(readAmount(text)).toBe(amount)
})
