import { render } from '@testing-library/react'
import { expect, test } from 'vitest'
import { ReportBlockList } from './ReportBlockList'
import { readBlocks } from './records'

const show = (...blocks: unknown[]) =>
  render(<ReportBlockList blocks={readBlocks(blocks)} portalBase="https://portal.example" token="t" />).container

test('a malformed block costs only itself', () => {
  const page = show(
    null,
    { type: 'table' },
    { type: 'p', text: {} },
    { type: 'chart', labels: 3 },
    { type: 'hologram' },
    { type: 'h2', text: '끝' },
  )
  expect(page.textContent).toBe('끝')
})

test('markup stays text, and a link that would run script is only its label', () => {
  const page = show({ type: 'p', text: '<b>a</b> **굵게** **** [문서](/docs) [덫](Java\tScript:alert`1`) [둘](data:text/html,a)' })
  expect(page.textContent).toBe('<b>a</b> 굵게 **** 문서 덫 둘')
  expect([...page.querySelectorAll('a')].map(({ href }) => href)).toEqual(['https://portal.example/docs'])
})

test('a comparison has its fourth column only when something was gained', () => {
  const headOf = (pair: object) => [...show({ type: 'beforeAfter', pairs: [pair] }).querySelectorAll('th')].map((cell) => cell.textContent)
  expect(headOf({ before: 5, after: 3 })).toEqual(['', 'Before', 'After'])
  expect(headOf({ gain: '-2' })).toEqual(['', 'Before', 'After', '개선'])
})
