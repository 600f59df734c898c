/*
 * Pins down how a change line is split into tag and text, and how title lines cut a list into
 * sections.
 */
import { expect, test } from 'vitest'
import { groupChangeLines, parseChangeLine } from './change-lines'

// A bullet counts only with white space behind it, so "-5도" keeps its minus; an unknown word in
// brackets stays in the text.
test.each([
  ['- [NEW] 채널 검색', { text: '채널 검색', tag: 'new' }],
  ['[fix]알림 소리', { text: '알림 소리', tag: 'fixed' }],
  ['• 개선된 목록', { text: '개선된 목록' }],
  ['* [개선]  목록', { text: '목록', tag: 'improved' }],
  ['[feature] 지도', { text: '[feature] 지도' }],
  ['-5도에서도 켜집니다', { text: '-5도에서도 켜집니다' }],
])('"%s" is read as %j', (line, change) => {
  expect(parseChangeLine(line)).toEqual(change)
})

test('lines before the first title stand in a section of their own, and blank ones in none', () => {
  expect(groupChangeLines(['', '첫 줄', '## 통화', '- 둘째 줄', undefined, '##  화면  '])).toEqual([
    { items: [{ text: '첫 줄' }] },
    { title: '통화', items: [{ text: '둘째 줄' }] },
    { title: '화면', items: [] },
  ])
  // Nothing but blanks gives no section at all, not one without items.
  expect(groupChangeLines([' ', undefined])).toEqual([])
})
