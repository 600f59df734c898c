/*
 * Pins down how typed grade rows become definitions, which fault is reported first, how a new row
 * is ranked and which labels members are offered. The functions are pure, so no server or
 * component is set up.
 */
import { expect, test } from 'vitest'
import { checkGradeRows, type GradeRow, gradeLabelsOf, remapNotice, withNewGradeRow } from './grades'

/**
 * Passes every check as it stands, so a warning comes from the patch alone.
 */
const row = (patch: Partial<GradeRow> = {}): GradeRow => ({
  key: 0,
  label: '선임',
  code: 'senior',
  rank: '20',
  aliases: '',
  isExecutive: false,
  ...patch,
})
const def = (label: string, rank: number) => ({ code: 'x', label, rank, aliases: [], is_executive: false })

test('what was typed is tidied before it is sent', () => {
  expect(checkGradeRows([row({ code: ' Senior_2 ', label: ' 선임 ', rank: '', aliases: '대리,, 주임 ', isExecutive: true })])).toEqual({
    defs: [{ code: 'senior_2', label: '선임', rank: 0, aliases: ['대리', '주임'], is_executive: true }],
  })
})

// Length is tried at its edge: 31 letters fail, while 30 pass and the blank label is reported
// instead. That case also has a second row with an empty code, which is never reached.
test.each([
  [[], '직급을 하나 이상 남겨주세요'],
  [[row({ code: '2nd ', label: '' })], '코드가 올바르지 않습니다: "2nd " (영문 소문자 슬러그)'],
  [[row({ code: 'a선임' })], '코드가 올바르지 않습니다'],
  [[row({ code: 'a'.repeat(31) })], '코드가 올바르지 않습니다'],
  [[row({ code: 'a'.repeat(30), label: ' ' }), row({ code: '' })], '표시명(한글)을 입력해주세요'],
  [[row({ rank: '7.5' })], '서열 숫자가 올바르지 않습니다: 선임'],
  [[row(), row({ label: '책임', rank: '-1' })], '서열 숫자가 올바르지 않습니다: 책임'],
])('the first fault stops the save (%#)', (rows, warning) => {
  expect(checkGradeRows(rows)).toEqual({ warning: expect.stringContaining(warning) })
})

// The last row counts, not the highest: 90 followed by 20 gives 30. A rank that is no number
// counts as 0 and gives 10.
test.each([
  [[], '10'],
  [[row({ rank: '90' }), row({ rank: '20' })], '30'],
  [[row({ rank: '높음' })], '10'],
])('a new row ranks above the last (%#)', (rows, rank) => {
  expect(withNewGradeRow(rows).at(-1)?.rank).toBe(rank)
})

test.each([
  [{ grade_defs: [def('이사', 80), def('주임', 5)], grades: ['수석'] }, ['주임', '이사']],
  [{ grade_defs: [], grades: ['수석'] }, ['수석']],
  [{ grades: [] }, ['사원', '선임', '책임']],
])('members are offered the definitions, else the list, else the usual grades (%#)', (leadership, labels) => {
  expect(gradeLabelsOf(leadership)).toEqual(labels)
})

test('the notice names those whom no definition covers', () => {
  expect(remapNotice({ mapped: 20, unmapped: 2 })).toBe('직급 체계를 저장했습니다 (매핑 20명 · 미매핑 2명)')
})
