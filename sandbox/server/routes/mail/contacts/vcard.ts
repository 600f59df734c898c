/*
 * Reads vCard text into contact fields and writes contacts as vCard 3.0. Reading first repairs the
 * lines, then parses, decodes each property, and only then splits and unescapes it. Writing goes
 * the other way: texts are escaped, set into their properties, and folded last. Keeping this order
 * is what tells a separator from the same sign inside a text.
 */
import { decode } from 'libqp'
import vCard from 'vcf'
import { addressesOf, type Contact } from '../../../company/contacts'
import { Refusal } from '../../../refusal'
import type { Fields } from '../../../request-fields'

/**
 * The order matters for reading, where the first word that fits gives the label: a number marked
 * WORK and FAX becomes fax.
 */
const phoneTypeWords = { fax: 'FAX', mobile: 'CELL', work: 'WORK', home: 'HOME', other: 'VOICE' }

export const isVCard = (text: string) => /^\s*BEGIN:VCARD/i.test(text)

/** The family name comes first in Hangul and last in Latin letters. */
export const fullName = (family = '', given = '') => (/[가-힣]/.test(family + given) ? family + given : `${given} ${family}`.trim())

/** Ends lines with CRLF, and joins those that phones break with "=" inside a quoted-printable value. */
function wholeLines(text: string): string {
  const lines: string[] = []
  for (const line of text.trim().split(/\r\n|\r|\n/)) {
    const last = lines.at(-1) ?? ''
    // The encoding must stand before the first colon, so an "=" that ends other data, such as
    // base64, joins nothing. The joined line replaces the last one, so a value can run over
    // several breaks.
    if (last.endsWith('=') && /^[^:]*QUOTED-PRINTABLE/i.test(last)) lines[lines.length - 1] = last.slice(0, -1) + line
    else if (line) lines.push(line)
  }
  return lines.join('\r\n')
}

function decoded(property: vCard.Property): string {
  const raw = property.valueOf() ?? ''
  const [parameters = ''] = property.toString().split(':', 1)
  if (!/QUOTED-PRINTABLE/i.test(parameters)) return raw
  // Without a charset this decodes as UTF-8. Invalid bytes or an unknown charset throw, which
  // readVCards turns into a 400.
  return new TextDecoder(/CHARSET=([\w-]+)/i.exec(parameters)?.[1], { fatal: true }).decode(decode(raw))
}

const unescaped = (text: string) => text.replace(/\\(.)/g, (_, sign: string) => (sign.toLowerCase() === 'n' ? '\n' : sign))

function piecesOf(text: string, separator: ';' | ','): string[] {
  const pieces = ['']
  // A backslash and the sign after it are taken as one, so an escaped separator does not split:
  // a\;b;c gives "a;b" and "c".
  for (const [sign] of text.matchAll(/\\.|./gs)) {
    if (sign === separator) pieces.push('')
    else pieces[pieces.length - 1] += sign
  }
  return pieces.map(unescaped)
}

function fieldsOfCard(card: vCard): Fields {
  // The parser holds one property or an array of them; this makes it a list, empty if there is
  // none.
  const all = (name: string) => [card.data[name] ?? []].flat()
  const first = (name: string) => all(name).map(decoded)[0] ?? ''
  const [family, given] = piecesOf(first('n'), ';')
  const [company, department] = piecesOf(first('org'), ';')
  const [email, ...emails] = all('email').map((property) => unescaped(decoded(property)))
  // The first number becomes the main one. The label stays undefined where no type word fits.
  const [phone, ...phones] = all('tel').map((property) => ({
    value: unescaped(decoded(property)).replace(/^tel:/, ''),
    label: Object.entries(phoneTypeWords).find(([, word]) => property.is(word))?.[0],
  }))
  return {
    name: unescaped(first('fn')) || fullName(family, given),
    name_en: unescaped(first('nickname')),
    email,
    emails,
    phone: phone?.value,
    phones,
    company,
    department,
    title: unescaped(first('title')),
    url: unescaped(first('url')),
    address: piecesOf(first('adr'), ';').filter(Boolean).join(' '),
    memo: unescaped(first('note')),
    tags: piecesOf(first('categories'), ',').filter(Boolean),
  }
}

export function readVCards(text: string): Fields[] {
  try {
    return vCard.parse(wholeLines(text)).map(fieldsOfCard)
  } catch {
    throw new Refusal(400, 'vCard 파일이 중간에 잘렸거나 손상되었습니다.')
  }
}

/**
 * Line breaks are replaced last, or the backslash they bring would be escaped as well.
 */
const escaped = (text: string | null) => (text ?? '').replace(/[\\;,]/g, '\\$&').replace(/\r\n|\r|\n/g, '\\n')

/** A line holds 75 bytes at most, and a character takes up to four. */
const folded = (line: string) => (Buffer.byteLength(line) <= 75 ? line : (line.match(/.{1,18}/gsu) ?? []).join('\r\n '))

function linesOf(contact: Contact): string[] {
  const { name, name_en, email, phone, phones, company, department, title, url, address, memo, tags } = contact
  // The whole name goes into the family part of N, since its parts are not known apart. ORG and
  // ADR are guarded, because their bare semicolons would otherwise count as a value.
  const properties = [
    ['FN', escaped(name ?? name_en ?? email ?? phone ?? company)],
    ['N', `${escaped(name ?? name_en)};;;;`],
    ['NICKNAME', escaped(name_en)],
    ...addressesOf(contact).map((each) => ['EMAIL;TYPE=INTERNET', escaped(each)]),
    ['TEL;TYPE=PREF', escaped(phone)],
    ...phones.map(({ label, value }) => [`TEL;TYPE=${phoneTypeWords[label]}`, escaped(value)]),
    ['ORG', (company || department) && `${escaped(company)};${escaped(department)}`],
    ['TITLE', escaped(title)],
    ['URL', url?.replace(/\s/g, encodeURIComponent)],
    ['ADR', address && `;;${escaped(address)};;;;`],
    ['NOTE', escaped(memo)],
    ['CATEGORIES', tags.map(escaped).join(',')],
  ]
  // Properties with an empty value are left out altogether.
  return ['BEGIN:VCARD', 'VERSION:3.0', ...properties.flatMap(([key, value]) => (value ? folded(`${key}:${value}`) : [])), 'END:VCARD']
}

export const writeVCards = (contacts: Contact[]) =>
  contacts
    .flatMap(linesOf)
    .map((line) => `${line}\r\n`)
    .join('')
