import type { LabelledField } from '../../contact-text/ContactTextForm'
import { fieldsFoundInNotes, parseLabelledContact } from '../../contact-text/labelled-text'
import { contactOf, type ParsedContact } from '../../contact-text/parsed-contact'
import type { CardRecord } from '../storage/card'

export const cardFieldLabels: readonly LabelledField[] = [
  { field: 'name', label: '이름' },
  { field: 'company', label: '회사' },
  { field: 'department', label: '부서' },
  { field: 'title', label: '직책' },
  { field: 'mobile', label: '휴대전화' },
  { field: 'phone', label: '전화' },
  { field: 'email', label: '이메일' },
  { field: 'url', label: '홈페이지' },
  { field: 'address', label: '주소' },
  { field: 'notes', label: '메모' },
]

/** The English name has no input, but a line. */
const lineLabels = cardFieldLabels.toSpliced(1, 0, { field: 'name_en', label: '영문이름' })

export const contactPasteSample = `여기에 연락처 텍스트를 붙여넣으세요. 예)

[에이닷 전화 연락처 공유]
이름: 홍길동-한빛상사 영업팀
휴대전화: 010-1234-5678
기타: gildong@hanbit.example`

export const cardToLabelledText = (card: CardRecord): string =>
  lineLabels
    .filter(({ field }) => card[field]?.trim())
    .map(({ field, label }) => `${label}: ${card[field]}`)
    .join('\n')

/** What the parser moves out of the memo into empty fields, and the memo with it. It would drop a memo's further lines, so those stay whole. */
function movedOutOfNotes(card: CardRecord): string[] {
  if (!card.notes || card.notes.includes('\n')) return []
  const inNotes = parseLabelledContact(`메모: ${card.notes}`)
  const moved = fieldsFoundInNotes.filter((field) => inNotes[field] && !card[field])
  return moved.length > 0 ? [...moved, 'notes'] : []
}

/**
 * The fields of a card whose lines are being edited. The parser does not read every value back ("Jean-Luc Kim" would
 * become a name and a company), so a field that the edit left alone keeps what is stored.
 */
export function parseEditedCard(card: CardRecord, text: string): ParsedContact {
  const untouched = parseLabelledContact(cardToLabelledText(card))
  const parsed = parseLabelledContact(text)
  const moved = movedOutOfNotes(card)
  return contactOf((field) => (parsed[field] === untouched[field] && !moved.includes(field) ? card[field] : parsed[field]))
}
