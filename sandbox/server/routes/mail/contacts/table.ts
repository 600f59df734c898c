/*
 * Turns CSV text into contact fields and contacts into CSV text. Both directions use the same
 * table of columns: writing takes its first entry as the heading, while reading also accepts the
 * headings its pattern matches. Cells are found by heading, so the order of the columns in a read
 * file does not matter.
 */
import { parse } from 'csv-parse/sync'
import { type Contact, contactTexts, phoneLabels } from '../../../company/contacts'
import { csvText } from '../../../csv'
import { Refusal } from '../../../refusal'
import type { Fields } from '../../../request-fields'
import { fullName } from './vcard'

/** The heading that is written, and those of other address books that are read as well. */
const columns = {
  name: ['이름', /^(성명|(full |display )?name)$/],
  name_en: ['영문 이름', /^nickname$/],
  email: ['이메일', /^(전자 메일 주소|e-?mail( address| 1 - value)?)$/],
  phone: ['전화', /^(전화번호|phone|primary phone|phone \d - value)$/],
  company: ['회사', /^(company|organization( name| 1 - name)?)$/],
  department: ['부서', /^(organization (1 - )?)?department$/],
  title: ['직책', /^(직함|job title|organization (1 - )?title)$/],
  url: ['홈페이지', /^(web page|website( 1 - value)?|url)$/],
  address: ['주소', /^(address( 1 - formatted)?|business street)$/],
  memo: ['메모', /^notes?$/],
  emails: ['보조 이메일', /^e-?mail [2-9] (address|- value)$/],
  tags: ['태그', /^(tags|labels|categories)$/],
  mobile: ['휴대전화', /^(휴대폰|mobile( phone)?)$/],
  work: ['직장 전화', /^(근무처 전화|business phone)$/],
  home: ['집 전화', /^home phone$/],
  fax: ['팩스', /^(business )?fax$/],
  other: ['기타 전화', /^other phone$/],
  family: ['성', /^(last|family) name$/],
  given: ['first name', /^given name$/],
} satisfies Record<string, [string, RegExp]>

type Column = keyof typeof columns

/**
 * Expects a trimmed heading in lower case. The patterns cover the whole heading, so "phone 1 -
 * label" is not taken for a phone.
 */
const isHeadingOf = (heading: string, [own, others]: [string, RegExp]) => heading === own || others.test(heading)

function rowsOf(text: string): string[][] {
  try {
    // Without the bom option, a byte order mark would stick to the first heading and hide that
    // column. An unclosed quote makes the parser throw, which becomes the 400 below.
    return parse(text, { bom: true, skip_empty_lines: true })
  } catch {
    throw new Refusal(400, 'CSV 파일이 중간에 잘렸거나 손상되었습니다.')
  }
}

/**
 * Several headings can mean the same column, such as "phone 1 - value" and "phone 2 - value", so
 * cells returns a list of those that are filled.
 */
function fieldsOfRow(headings: string[], row: string[]): Fields {
  // An apostrophe was put before what a spreadsheet would take for a formula.
  const cells = (column: Column) =>
    row
      .filter((cell, place) => cell && isHeadingOf(headings[place] ?? '', columns[column]))
      .map((cell) => cell.replace(/^'(?=[=+\-@])/, ''))
  const listed = (column: Column) => cells(column).flatMap((cell) => cell.split(/;|:::/).map((piece) => piece.trim()))
  // The first number becomes the main one and loses its label; plain phone columns go before
  // labelled ones. A row with only a mobile phone therefore gets it as phone, with phones empty.
  const [phone, ...phones] = [
    ...listed('phone').map((value) => ({ value, label: 'other' })),
    ...phoneLabels.flatMap((label) => listed(label).map((value) => ({ value, label }))),
  ]
  const [email, ...emails] = [...listed('email'), ...listed('emails')]
  const [family = ''] = cells('family')
  const [name] = cells('name')
  // The named keys override those from contactTexts. Without a family name, any name includes the
  // empty string and stays as it is. If the name lacks the family name, the two are put together:
  // Kim and Sky give "Sky Kim".
  return {
    ...Object.fromEntries(contactTexts.map((column) => [column, cells(column)[0]])),
    name: name?.includes(family) ? name : fullName(family, cells('given')[0] ?? name),
    email,
    emails,
    phone: phone?.value,
    phones,
    tags: listed('tags'),
  }
}

export function readContactTable(text: string): Fields[] {
  // Empty text has no head row, and the result is an empty list.
  const [head = [], ...rows] = rowsOf(text)
  const headings = head.map((heading) => heading.trim().toLowerCase())
  return rows.map((row) => fieldsOfRow(headings, row))
}

export function writeContactTable(contacts: Contact[]): string {
  // The order has to match that of the cells below, which are joined to their headings by position
  // alone.
  const headings = [...contactTexts, 'emails' as const, 'tags' as const, ...phoneLabels].map((column) => columns[column][0])
  // Several values share a cell with "; " between them, which reading splits and trims again.
  const rows = contacts.map((contact) => [
    ...contactTexts.map((name) => contact[name] ?? ''),
    contact.emails.join('; '),
    contact.tags.join('; '),
    ...phoneLabels.map((type) => contact.phones.flatMap(({ label, value }) => (label === type ? value : [])).join('; ')),
  ])
  return csvText([headings, ...rows])
}
