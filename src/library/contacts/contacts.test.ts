/*
 * Checks the pure parts of the address book: display names and initials, filtering and search, tag
 * counts, form validation, and the conversion of forms and pasted text to stored fields. Records
 * are built through the same reader that the bridge uses, so a test names only the fields it is
 * about and the reader supplies the rest.
 */
import { expect, test } from 'vitest'
import { mustRead } from '~/platform/bridge/json-fields'
import { readContactRecord } from '~/platform/bridge/tool-records/contacts'
import { contactDisplayName, contactInitials } from './display'
import { contactFormOf, contactFormProblem, fieldsOfForm, fieldsOfParsed } from './editor/contact-form'
import { type ContactFilter, countTags, visibleContacts } from './list/filters'

/**
 * The default id comes before the spread, so a test can override it. mustRead wraps the reader,
 * whose result the tests use as a complete record.
 */
const contact = (fields: object) => mustRead(readContactRecord, { id: 'c', ...fields })
const form = (fields: object) => contactFormOf(contact(fields))

// The rows follow the fallback order: name, English name, the part of the email before the @, then
// the placeholder. Three Latin words still give two initials, and 'kim.lee' gives one because only
// white space separates words.
test.each([
  [{ name: '김하늘', name_en: 'Sky Kim' }, '김하늘', '김'],
  [{ name_en: 'alpha beta gamma' }, 'alpha beta gamma', 'AB'],
  [{ email: 'kim.lee@firm.example', phone: '010' }, 'kim.lee', 'K'],
  [{}, '(이름 없음)', '?'],
])('%o is shown as %s', (fields, name, initials) => {
  expect([contactDisplayName(contact(fields)), contactInitials(contact(fields))]).toEqual([name, initials])
})

/**
 * Only b is collected automatically; a and d give no scope yet are expected under personal. The
 * phone numbers are written with and without hyphens on purpose, for the search rows below.
 */
const book = [
  contact({ id: 'a', tags: ['x', 'y'], phones: [{ value: '02-77', label: 'fax' }] }),
  contact({ id: 'b', source: 'auto', scope: 'shared', favorite: true, tags: ['y'] }),
  contact({ id: 'c', scope: 'shared', tags: ['z'], emails: ['Second@firm.example'], phone: '01055554444' }),
  contact({ id: 'd', tags: ['z'], phone: '010-1234-9876' }),
]

// The expected ids are single letters, so 'acd' spreads into a, c and d. Plain 'all' leaves out
// the collected b, while the favorite, shared and tag filters keep it. Searches ignore case, outer
// spaces and the punctuation of numbers: '01012349' finds '010-1234-9876'.
test.each<[ContactFilter, string, string]>([
  [{ kind: 'all' }, '', 'acd'],
  [{ kind: 'favorite' }, '', 'b'],
  [{ kind: 'personal' }, '', 'ad'],
  [{ kind: 'shared' }, '', 'bc'],
  [{ kind: 'tag', tag: 'y' }, '', 'ab'],
  [{ kind: 'all' }, ' SECOND ', 'c'],
  [{ kind: 'all' }, '2-7', 'a'],
  [{ kind: 'all' }, '01012349', 'd'],
  [{ kind: 'all' }, '010 1234 9876', 'd'],
  [{ kind: 'all' }, '010-5555-4', 'c'],
])('%o with "%s" lists %s', (filter, search, ids) => {
  expect(visibleContacts(book, filter, search).map(({ id }) => id)).toEqual([...ids])
})

// z counts 2 from c and d. y counts 1, from a alone, because b is collected, and it follows x as
// in the tags of a.
test('tags are counted without collected addresses, equals in the order of their first use', () => {
  expect(countTags(book).join(' ')).toBe('z,2 x,1 y,1')
})

// An English name alone does not satisfy the required fields, but a phone number alone does.
test.each([
  [{ phone: '010' }, undefined],
  [{ name_en: 'Sky' }, '이름, 이메일, 전화 중 하나는 입력해야 합니다'],
  [{ name: '김', email: 'a@b' }, '올바른 이메일 주소를 입력하세요'],
])('a form with %o is refused with %s', (fields, problem) => {
  expect(contactFormProblem(form(fields))).toBe(problem)
})

test('a saved form drops blank numbers, and the further address that became the primary one', () => {
  const typed = form({ email: ' B@f.example ', emails: ['b@f.example', 'c@f.example'], name: ' ', phones: [{ value: '  ' }] })
  expect(fieldsOfForm(typed)).toMatchObject({ email: 'b@f.example', emails: ['c@f.example'], name: null, phones: [] })
})

test('a pasted mobile number is the primary one only without a landline', () => {
  expect(fieldsOfParsed({ mobile: '010' })).toMatchObject({ phone: '010', phones: [] })
  expect(fieldsOfParsed({ mobile: '010', phone: '02' })).toMatchObject({ phone: '02', phones: [{ value: '010', label: 'mobile' }] })
})
