/*
 * Checks that editing a card as text changes only what the edit touched: the card is written out
 * as labelled lines, a line is added, changed or taken out, and the result is read back against
 * the stored card.
 */
import { expect, test } from 'vitest'
import { cardRecordOf } from '../storage/card'
import { cardToLabelledText, parseEditedCard } from './card-text'

test.each([
  ['values that the parser would change', { name: 'Jean-Luc Kim', notes: 'A/S 담당, 3층', mobile: '01012345678' }, {}],
  ['a memo of several lines', { name: '김서준', notes: '첫 줄\n서울시 중구 a@firm.example' }, {}],
  ['an address in the memo of a card that has one', { email: 'a@firm.example', notes: '비서: b@firm.example, 3층' }, {}],
  [
    'an address in the memo of a card that has none',
    { name: '김서준', notes: 'a@firm.example, 3층' },
    { email: 'a@firm.example', notes: '3층' },
  ],
])('a title is added to %s', (_, stored, moved) => {
  const card = cardRecordOf(stored)
  expect(parseEditedCard(card, `${cardToLabelledText(card)}\n직책: 과장`)).toEqual({ ...stored, ...moved, title: '과장' })
})

test('a line that is changed or taken out changes its field', () => {
  const card = cardRecordOf({ name: '김서준', title: '과장', phone: '02-123-4567' })
  // The missing title line reads as undefined where the untouched text gave "과장", so the title
  // goes.
  expect(parseEditedCard(card, '이름: 김서준\n전화: 0311234567')).toEqual({ name: '김서준', phone: '031-123-4567' })
})
