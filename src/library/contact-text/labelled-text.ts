import { filledLines, parseContactText } from './free-text'
import { formatKoreanPhone } from './korean-phone'
import { type ContactField, contactOf, type ParsedContact } from './parsed-contact'
import { departmentSuffixes, lookupContactLabel } from './words'

const nameAndRest = /^([가-힣]{2,4}|[A-Za-z]+(?:\s[A-Za-z]+){0,2})\s*[-/|·,(](.+)$/s
const closingAtEnd = /(?<![)\s])[)\s]+$/
const labelAndValue = /^([^:：]{1,14})[:：](.*)$/su
const furtherLabel = /[\s,;/|·•ㅣ](?=([^:：]{1,14})[:：])/gu

/** What is taken out of a memo when the contact does not have it yet. */
export const fieldsFoundInNotes = ['email', 'url', 'mobile', 'phone'] as const

/** Splits "홍길동-한빛상사 영업팀", as people name their contacts on a phone. */
export function splitNameAffiliation(text: string): { name: string; company?: string; department?: string } {
  const [, name, tail] = text.match(nameAndRest) ?? []
  if (!name || !tail) return { name: text.trim() }
  const rest = tail.replace(closingAtEnd, '').trim()
  if (!rest) return { name }
  const words = rest.split(/\s+/)
  const last = words.pop() ?? ''
  if (!departmentSuffixes.some((suffix) => last.endsWith(suffix))) return { name, company: rest }
  return words.length > 0 ? { name, company: words.join(' '), department: last } : { name, department: last }
}

function takeName(contact: ParsedContact, value: string): void {
  const { name, company, department } = splitNameAffiliation(value)
  contact.name = name
  contact.company ??= company
  contact.department ??= department
}

function takeNotes(contact: ParsedContact, value: string): void {
  const found = parseContactText(value)
  let rest = value
  for (const field of fieldsFoundInNotes) {
    const item = found[field]
    if (!item || contact[field]) continue
    contact[field] = item
    rest = rest.replace(item, '')
  }
  rest = rest.replace(/[,/|·\s]+/g, ' ').trim()
  if (rest) contact.notes = contact.notes ? `${contact.notes} ${rest}` : rest
}

function take(contact: ParsedContact, field: ContactField, value: string): void {
  if (field === 'name') takeName(contact, value)
  else if (field === 'notes') takeNotes(contact, value)
  else contact[field] = value
}

/** Its number stands in for a telephone's, but never takes the place of one. */
const isFax = (label: string) => /^\s*(fax|팩스)\s*$/i.test(label)

/** Cards shorten labels to a letter. Those that name no field, such as "E" or "W", leave their value to the free text. */
const isLabel = (label: string) => lookupContactLabel(label) !== undefined || /^\s*[a-z]\s*$/i.test(label)

/** "T: … | M: …" as a line for each value. What follows a memo's label is the memo's. */
function splitAtLabels(line: string): string[] {
  const [, first = '', values = ''] = line.match(labelAndValue) ?? []
  if (!isLabel(first)) return [line]
  let label = first
  const parted = values.replace(furtherLabel, (separator: string, next: string) => {
    if (lookupContactLabel(label) === 'notes' || !isLabel(next)) return separator
    label = next
    return '\n'
  })
  return `${first}:${parted}`.split('\n')
}

const isHeader = (line: string) => line.startsWith('[') && line.endsWith(']')

/** Reads lines such as "휴대전화: 010…", as phones share them. Lines without a known label fill what is still missing. */
export function parseLabelledContact(text: unknown): ParsedContact {
  if (typeof text !== 'string') return {}
  const labelled: ParsedContact = {}
  const freeLines: string[] = []
  const lines = filledLines(text).filter((line) => !isHeader(line))
  for (const line of lines.flatMap(splitAtLabels)) {
    const [, label = '', value = ''] = line.match(labelAndValue) ?? []
    const field = lookupContactLabel(label)
    if (!field) freeLines.push(line)
    else if (value && !(labelled.phone && isFax(label))) take(labelled, field, value.trim())
  }
  const free = parseContactText(freeLines.join('\n'))
  return contactOf((field) => {
    const value = labelled[field] ?? free[field]
    return value && (field === 'mobile' || field === 'phone') ? formatKoreanPhone(value) : value
  })
}
