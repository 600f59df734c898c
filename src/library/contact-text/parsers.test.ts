/*
 * Pins down how contact texts are read: formatting and searching phone numbers, splitting name
 * lines, free text, and labelled lines with free text as their fallback. Where toStrictEqual is
 * used, a field that is present but undefined fails as well. The last test guards the running time
 * on very long input.
 */
import { expect, test } from 'vitest'
import { parseContactText } from './free-text'
import { formatKoreanPhone, holdNumber } from './korean-phone'
import { parseLabelledContact, splitNameAffiliation } from './labelled-text'

// Only digits that fit a domestic grouping get hyphens: "0311234567" splits into 031, 123 and
// 4567, while the twelve digits of the +82 number fit none and stay as written. A "~" behind the
// ninth digit also stops the grouping; a mere space there, as in "56 78", does not.
test.each([
  ['01012345678', '010-1234-5678'],
  ['011 234 5678', '011-234-5678'],
  ['(02) 3456.7890', '02-3456-7890'],
  ['021234567', '02-123-4567'],
  ['0311234567', '031-123-4567'],
  [' +82 10-2345-6789 ', '+82 10-2345-6789'],
  ['1588', '1588'],
  ['02-123-4567~8', '02-123-4567~8'],
  ['031-123-4567 (8)', '031-123-4567 (8)'],
  ['010 1234 56 78', '010-1234-5678'],
])('the number %j is written %j', (given, written) => expect(formatKoreanPhone(given)).toBe(written))

// Numbers are compared both by their bare digits and as dialled at home, so "8210" is found in
// 821034567890 and "010-3456-7890" in 01034567890. The null put before each number must be passed
// over.
test.each([
  ['+82 10-3456-7890', '010-3456-7890', true],
  ['010-3456-7890', '+82 10-3456-7890', true],
  ['+82 (0)2 123 4567', '02-123', true],
  ['02-123-4567', '(02) 123.4567', true],
  ['+82 10-3456-7890', '8210', true],
  ['010-3456-7890', '+82', false],
  ['010-3456-7890', '()', false],
  ['010-3456-7890', '010 서준', false],
])('whether %j is found by %j: %j', (number, searched, isFound) => expect(holdNumber([null, number], searched)).toBe(isFound))

// Only the last word can become the department, and only with a known ending: "영업팀" ends in "팀",
// which leaves "한빛 상사" as the company. Without a separator the whole line stays the name.
test.each([
  ['홍길동-한빛 상사 영업팀', { name: '홍길동', company: '한빛 상사', department: '영업팀' }],
  ['홍길동 / 영업팀', { name: '홍길동', department: '영업팀' }],
  ['Jane Doe (Firm Ltd) ', { name: 'Jane Doe', company: 'Firm Ltd' }],
  ['홍길동()', { name: '홍길동' }],
  ['홍길동 과장', { name: '홍길동 과장' }],
])('the name line %j is split', (line, parts) => expect(splitNameAffiliation(line)).toStrictEqual(parts))

test('the text of a card gives its fields', () => {
  const lines = ['(주)한빛   상사', '김 서 준', 'Seojun Kim', '영업  과장', 'T 02.345.6789 M +82 10-2345-6789']
  // Free text loses the spaces inside a number and turns its dots into hyphens but gets no
  // grouping, hence "+8210-2345-6789". Neither the carriage returns nor the zero-width space may
  // reach a value.
  expect(parseContactText([...lines, 'gil\u200bdong@firm.example WWW.firm.example.', '서울특별시 을지로 12'].join('\r\n'))).toStrictEqual({
    company: '(주)한빛 상사',
    name: '김서준',
    name_en: 'Seojun Kim',
    title: '영업 과장',
    phone: '02-345-6789',
    mobile: '+8210-2345-6789',
    email: 'gildong@firm.example',
    url: 'WWW.firm.example',
    address: '서울특별시 을지로 12',
  })
})

// Two different markers make an address line. "구동리" has three but is taken as the name, and "리더시스템
// 주식회사" has two but is the company, so the third line wins. A company line still serves as the
// address when there is no other.
test.each([
  [['구동리', '리더시스템 주식회사', '강동구 천호대로 1'], '강동구 천호대로 1'],
  [['나시호', '시장개발 이사', '수원시 팔달구 1'], '수원시 팔달구 1'],
  [['서울시 마포구 창업센터 3층'], '서울시 마포구 창업센터 3층'],
  [['구동리'], undefined],
])('of the lines %j the address is %j', (lines, address) => expect(parseContactText(lines.join('\n')).address).toBe(address))

test('a number never spans lines', () => {
  const { mobile, phone } = parseContactText('을지로 12\n010-2345-6789')
  expect([mobile, phone]).toEqual(['010-2345-6789', undefined])
})

// A later line replaces an earlier one, so TEL overwrites the number from FAX, while a fax after a
// telephone is skipped. A company split off a name only fills a gap: the second name wins, yet
// "한빛상사" stays.
test.each([
  [undefined, {}],
  ['[연락처 공유]\n이름:\nE-Mail ： a@firm.example', { email: 'a@firm.example' }],
  ['휴대 전화: 01012345678\nFax: 021234567', { mobile: '010-1234-5678', phone: '02-123-4567' }],
  ['전화: 021234567\n팩스: 021234568', { phone: '02-123-4567' }],
  ['FAX : 021234568\nTEL : 021234567', { phone: '02-123-4567' }],
  ['기타: a@firm.example', { email: 'a@firm.example' }],
  ['메모: 0311234567, 오후에\n비고: 통화', { phone: '031-123-4567', notes: '오후에 통화' }],
  ['메일: a@firm.example\n메모: b@firm.example', { email: 'a@firm.example', notes: 'b@firm.example' }],
  ['이름: 홍길동-한빛상사\n성명: 김철수-다른상사', { name: '김철수', company: '한빛상사' }],
  ['Mobile: 010-1234-5678 / Email: a@firm.example', { mobile: '010-1234-5678', email: 'a@firm.example' }],
  [
    'T : 02-123-4567 | F : 02-123-4568 | M : 01012345678 | E : a@firm.example',
    { phone: '02-123-4567', mobile: '010-1234-5678', email: 'a@firm.example' },
  ],
  [
    'Tel: 02-123-4567 Fax: 02-123-4568\nE: a@firm.example | www.firm.example',
    { phone: '02-123-4567', email: 'a@firm.example', url: 'www.firm.example' },
  ],
  ['이름: 홍길동, 메모: 오후에, 메일: 답 없음', { name: '홍길동', notes: '오후에 메일: 답 없음' }],
  ['전화/팩스: 021234567', { phone: '02-123-4567' }],
  ['http://firm.example\nh.p: 019 234 5678', { url: 'http://firm.example', mobile: '019-234-5678' }],
])('labelled text %j', (text, contact) => expect(parseLabelledContact(text)).toStrictEqual(contact))

// A pattern that backtracks would need hours for these, far beyond the test's time.
test.each(['a', 'a@', 'a.', '1', ' ', ') ', '가'])('a megabyte of %j is read in one pass', (piece) => {
  const run = piece.repeat(1_000_000 / piece.length)
  // The labels lead the same run through the free text, the memo and the name splitter, which use
  // different patterns.
  for (const label of ['', '메모: ', '이름: 홍길동-']) expect(parseLabelledContact(`${label}x${run}!`).email).toBeUndefined()
})
