import { contactOf, type ParsedContact } from './parsed-contact'
import { addressMarkers, companyMarkers, contactTitleWords } from './words'

/** Without the look-behind a long run of letters is tried anew from each of them, which takes minutes for a megabyte. */
const contactEmailPattern = /(?<![\w.+-])[\w.+-]+@[A-Za-z\d-]+(?:\.[A-Za-z\d-]+)+/
const contactUrlPattern = /(?:https?:\/\/|www\.)[\w./?#&%=:+-]+/i
/** A line break is no separator: the house number above a mobile number would become its area code. */
const separator = String.raw`(?:[-.]|[^\S\n])?`
const contactPhonePattern = new RegExp(String.raw`(?:\+?82${separator})?0?\d{1,2}${separator}\d{3,4}${separator}\d{4}`, 'g')
const hangulNamePattern = /(?<!\S)[가-힣]{2,4}(?!\S)/
const latinNameLine = /^[A-Z][a-z]+(?:\s+[A-Z][a-z]+){1,2}$/

export const filledLines = (text: string): string[] =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)

const withoutSpace = (text: string) => text.replace(/\s/g, '')
const withSingleSpaces = (text = '') => text.replace(/\s{2,}/g, ' ')
/** Counts characters, not UTF-16 units. */
const cut = (text: string, length: number) => [...text.slice(0, 2 * length)].slice(0, length).join('')

const isMobile = (number: string) => /^01[016-9]/.test(number.replace(/\D/g, '').replace(/^82/, '0'))
const isCompany = (line: string) => companyMarkers.some((marker) => line.includes(marker))
const isAddress = (line: string) => addressMarkers.filter((marker) => line.includes(marker)).length >= 2
const isTitle = (line: string) =>
  cut(line, 29) === line &&
  contactTitleWords.some((word) => line.includes(word)) &&
  !contactEmailPattern.test(line) &&
  !line.match(contactPhonePattern)

/** Reads text without labels, such as what was recognised on a card. One line may give several fields. */
export function parseContactText(given: unknown): ParsedContact {
  if (typeof given !== 'string') return {}
  const text = given.replace(/[\u200b\ufeff]/g, '')
  const lines = filledLines(text)
  const numbers = (text.match(contactPhonePattern) ?? []).map((number) => withoutSpace(number).replace(/\.+/g, '-'))
  const company = lines.find(isCompany)
  const title = lines.find(isTitle)
  const name = lines.map(withoutSpace).find((line) => /^[가-힣]{2,4}$/.test(line)) ?? text.match(hangulNamePattern)?.[0]
  const addresses = lines.filter((line) => isAddress(line) && withoutSpace(line) !== name)
  const found: ParsedContact = {
    email: text.match(contactEmailPattern)?.[0],
    url: text.match(contactUrlPattern)?.[0].replace(/[,.]$/, ''),
    mobile: numbers.find(isMobile),
    phone: numbers.find((number) => !isMobile(number)),
    company: cut(withSingleSpaces(company), 80),
    title: withSingleSpaces(title),
    name,
    name_en: lines.find((line) => latinNameLine.test(line)),
    address: cut(addresses.find((line) => line !== company && line !== title) ?? addresses[0] ?? '', 200),
  }
  return contactOf((field) => found[field])
}
