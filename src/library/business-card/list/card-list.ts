/*
 * Holds the rules of the contact list as pure functions: which cards a search finds, how they are
 * grouped, and what a row says about each. None of them changes the cards it is given.
 */
import { holdNumber } from '../../contact-text/korean-phone'
import type { CardRecord } from '../storage/card'

/**
 * The order matters, since the fields are joined into one text: a search for "manager acme" finds
 * the title "Manager" followed by the company "Acme".
 */
const searchedFields = ['name', 'name_en', 'title', 'company', 'department', 'email', 'phone', 'mobile', 'url', 'address'] as const

export function filterCards<Card extends CardRecord>(cards: Card[], search: string): Card[] {
  const wanted = search.trim().toLowerCase()
  // A blank search returns the very array it was given, not a copy.
  if (!wanted) return cards
  const searchedText = (card: Card) => searchedFields.flatMap((field) => card[field] || []).join(' ')
  return cards.filter((card) => searchedText(card).toLowerCase().includes(wanted) || holdNumber([card.phone, card.mobile], wanted))
}

/** The groups stand in the order of their first cards. */
export function groupByCompany<Card extends CardRecord>(cards: Card[]): { company: string; cards: Card[] }[] {
  const groups = new Map<string, Card[]>()
  for (const card of cards) {
    const company = card.company || '(미분류)'
    // A Map keeps the order of first insertion, so cards of A, B and A give A with two cards, then
    // B with one.
    groups.set(company, [...(groups.get(company) ?? []), card])
  }
  return [...groups].map(([company, members]) => ({ company, cards: members }))
}

/** A photo that nobody has read yet. A number alone does not change that. */
export const isUnrecognised = ({ name, name_en, company, email }: CardRecord): boolean => !(name || name_en || company || email)

/**
 * `||` passes over empty strings as well as null. The last text is for a card that has a company
 * or an email but no name.
 */
export const rowTitleOf = (card: CardRecord): string => card.name || card.name_en || (isUnrecognised(card) ? '인식 대기' : '(이름 없음)')

/**
 * With a title and a department both are joined by a dot; with only one, it stands alone. The
 * email and then the mobile number are used only if both are missing.
 */
export const rowFactOf = ({ title, department, email, mobile }: CardRecord): string =>
  [title, department].filter(Boolean).join(' · ') || email || mobile || ''
