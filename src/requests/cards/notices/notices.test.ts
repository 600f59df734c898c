/*
 * Checks the rules by which signatures are counted, listed and sent, on plain functions without
 * drawing anything or calling a server. One roster, read by the same reader that checks bridge
 * records, serves the tests of the panel's lists and of the ledger. The others bring their own
 * counts and forms.
 */
import { expect, test } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { readAckRequestDetail } from '~/platform/bridge/tool-records/request-cards'
import { ledgerContentOf } from '../ledger/ledger-content'
import { ackRequestFormOf, ackRequestOf, faultOf } from './ack-request-form'
import { signingProgress, splitRoster } from './signatures'

/**
 * Fields left out count as not given: `older text` is acked without `content_valid`, so its
 * signature isn't valid. The bare string is in neither expected list, so the reader has to drop it
 * without failing.
 */
const detail = mustRead(readAckRequestDetail, {
  id: '1',
  status: 'open',
  roster: [
    { tag: 'unsigned' },
    { tag: 'left', waived: true },
    { tag: 'older text', acked: true },
    { tag: 'older text, left', acked: true, waived: true },
    'malformed',
    { tag: 'signed, left', acked: true, content_valid: true, waived: true },
  ],
})

test('everybody stands in one list of the panel, also who signed an older text and then left', () => {
  // `Object.values` follows the order in which `splitRoster` writes its keys: signed, unsigned,
  // released.
  const lists = Object.values(splitRoster(detail.roster)).map((list) => list.map(({ tag }) => tag))
  expect(lists).toEqual([['signed, left'], ['unsigned', 'older text'], ['left', 'older text, left']])
})

test('the ledger lists first whoever has signed any text', () => {
  expect(ledgerContentOf(detail, new Date()).signers.map(({ tag, state }) => `${tag}: ${state}`)).toEqual([
    'older text: 재서명 필요',
    'older text, left: 재서명 필요',
    'signed, left: 서명',
    'unsigned: 미서명',
    'left: 대상해제(퇴사)',
  ])
})

// In the first case 10 less 2 leaves 8, and 4 of 8 is 50. In the second nobody is left, which
// counts as complete instead of dividing by zero.
test.each([
  [{ total: 10, signed: 4, waived: 2 }, 50],
  [{ total: 2, signed: 0, waived: 2 }, 100],
])('those who left are not waited for: %o is %i %%', (counts, percent) => {
  expect(signingProgress(counts).percent).toBe(percent)
})

test('reasons are sent only for those who stay left out; without a roster a restored choice is sent, or nobody is named', () => {
  const candidates = ['a', 'b', 'c', 'guest'].map((user_tag) => ({ user_tag, display_name: null, eligible: user_tag !== 'guest' }))
  const untouched = ackRequestFormOf(' 서약서\n본문 ')
  const reasons = { a: '다시 선택됨', b: ' 휴직 ', c: ' ' }
  expect(ackRequestOf('dev', untouched, candidates)).toMatchObject({ required_tags: ['a', 'b', 'c'], excluded_reasons: {} })
  // Here a is chosen again, so its reason is dropped, b's is trimmed, and c's is blank and left
  // out.
  expect(ackRequestOf('dev', { ...untouched, signers: ['a'], reasons }, candidates)).toHaveProperty('excluded_reasons', { b: '휴직' })
  expect(ackRequestOf('dev', untouched, null)).toEqual({ channel: 'dev', title: '서약서', body: '서약서\n본문', signature_mode: 'pin' })
  const restored = { ...untouched, signers: ['a'], reasons }
  expect(ackRequestOf('dev', restored, null)).toMatchObject({ required_tags: ['a'], excluded_reasons: { b: '휴직' } })
  expect(faultOf(untouched, null)).toBeUndefined()
  // An empty choice made by hand is a fault even without a roster, unlike the untouched form
  // above.
  expect(faultOf({ ...untouched, signers: [] }, null)).toBeDefined()
  expect(faultOf({ ...untouched, signers: [] }, candidates)).toBe('서명 대상을 최소 1명 선택하세요.')
})
