/*
 * Checks the pure functions behind the draft form: the order of the warnings, what goes into a
 * request, switching templates, and merging or taking back an AI draft. The cases share one
 * template and one filled form, and vary a copy of it, so neither may be changed in place.
 */
import { expect, test } from 'vitest'
import {
  createRequestOf,
  type DraftAction,
  draftWarning,
  emptyDraftForm,
  fitsField,
  hasReplaced,
  withAiDraft,
  withoutAiDraft,
  withTemplate,
} from './draft-form'

const template = { key: 'general', name: '', fields: [{ key: 'reason', label: '사유', type: 'textarea', required: true, placeholder: '' }] }
/**
 * The spaces show that the title is trimmed, and `stale` is a key the template lacks, so it must
 * not reach the request. The template key stays null, which lets the given template count.
 */
const filled = { ...emptyDraftForm, title: ' 제목 ', values: { reason: '이유', stale: '다른 양식의 값' } }

// The second case also lacks a required value, yet expects the approval line's warning: that check
// comes first on submission. An extra item is refused only when it has content without a name; a
// wholly empty one passes.
test.each<[Partial<typeof emptyDraftForm>, DraftAction, string | undefined]>([
  [{ title: ' ' }, 'submit', '제목을 입력하세요'],
  [{ values: {} }, 'submit', '상신하려면 결재선을 1명 이상 지정하세요'],
  [{ values: { reason: ' ' } }, 'save', "'사유' 은(는) 필수입니다"],
  [{ extraItems: [{ label: ' ', value: '견적 3곳 비교' }] }, 'save', "'항목명' 은(는) 필수입니다"],
  [{ extraItems: [{ label: '', value: '' }] }, 'save', undefined],
  [{}, 'save', undefined],
])('%j to %s: %s', (change, action, warning) => {
  expect(draftWarning({ ...filled, ...change }, template, action)).toBe(warning)
})

test('a document that was filled before is not sent without its template', () => {
  expect(draftWarning(filled, undefined, 'save')).toContain('양식')
  expect(draftWarning({ ...filled, templateKey: 'leave' }, template, 'save')).toContain('양식')
  // Without a template only a form that holds values is refused, since there is nothing to lose
  // here.
  expect(draftWarning({ ...emptyDraftForm, title: '제목' }, undefined, 'save')).toBeUndefined()
})

test("the request holds the template's fields, then the extra items that have a name", () => {
  // The blank name is dropped before the numbering, so the third item becomes custom_1 and not
  // custom_2.
  const extraItems = [' 비고', ' ', '참고'].map((label) => ({ label, value: '값' }))
  const { title, fields } = createRequestOf({ ...filled, extraItems }, template, 'save')
  expect(title).toBe('제목')
  expect(fields.map(({ key, label }) => `${key} ${label}`)).toEqual(['reason 사유', 'custom_0 비고', 'custom_1 참고'])
})

test("a template's fields are empty at first, and as they were typed when it is chosen again", () => {
  const other = withTemplate(filled, 'general', 'leave')
  expect([other.templateKey, other.values]).toEqual(['leave', {}])
  // The leave template was never filled in, so nothing is set aside for it and the form equals the
  // first one again.
  expect(withTemplate(other, 'leave', 'general')).toEqual({ ...filled, templateKey: 'general' })
})

test('a drafted form without a title keeps the typed one', () => {
  const form = withAiDraft(filled, { template_key: 'leave', title: '', fields: {}, custom_fields: [] })
  expect([form.title, form.values]).toEqual([' 제목 ', {}])
})

test('what was typed while the draft was being written stays', () => {
  const typed = { ...filled, title: '연차 신청', values: { ...filled.values, days: '2' }, extraItems: [{ label: '비고', value: '오후' }] }
  const draft = { template_key: 'leave', title: '휴가', fields: { reason: '개인 사정', days: '1' }, custom_fields: [] }
  // `days` is not in the form as it was asked with, so it counts as typed since and beats the
  // draft's "1". `reason` is unchanged and gives way.
  const { title, values, extraItems } = withAiDraft(typed, draft, filled)
  expect([title, values, extraItems]).toEqual(['연차 신청', { reason: '개인 사정', days: '2' }, typed.extraItems])
})

test('a draft that took the place of what was written can be taken back, except what was typed since', () => {
  const before = { ...filled, extraItems: [{ label: '비고', value: '오후' }] }
  const draft = { template_key: 'leave', title: '휴가', fields: { days: '1', start: '2026-06-08' }, custom_fields: [] }
  const drafted = withAiDraft(before, draft)
  expect([hasReplaced(before, drafted), hasReplaced(emptyDraftForm, drafted)]).toEqual([true, false])
  const corrected = { ...drafted, title: '연차', values: { ...drafted.values, days: '2' } }
  // The title and `days` differ from the draft and stay. `start` is still as drafted, so it goes,
  // and the old extra item returns.
  expect(withoutAiDraft(corrected, before, drafted)).toEqual({ ...before, title: '연차', values: { ...before.values, days: '2' } })
})

test.each([
  ['date', '2026-06-08', true],
  ['date', '2026-02-30', false],
  ['date', '내일', false],
  ['number', '3.5', true],
  ['number', '3-4', false],
  ['number', '12345678901234567890', false],
])('a %s field can show %s: %s', (type, value, fits) => {
  // The 20-digit number is well formed but too long for a JavaScript number to hold exactly, so a
  // number field would alter it.
  expect(fitsField(type, value)).toBe(fits)
})
