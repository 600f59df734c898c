/*
 * Decides which contacts a filter and a search let through, and derives the keys, counts and
 * empty-list texts that go with the filters. Contacts with the source 'auto' are held apart: they
 * are missing from 'all', 'personal' and the tag counts, yet still pass 'auto', and 'favorite',
 * 'shared' or a tag if they match.
 */
import type { ContactRecord } from '~/platform/bridge/tool-records/contacts'
import { holdNumber } from '../../contact-text/korean-phone'

export type FixedFilterKind = 'all' | 'favorite' | 'auto' | 'personal' | 'shared' | 'directory'
export type ContactFilter = { kind: FixedFilterKind } | { kind: 'tag'; tag: string }

/**
 * The # keeps tags apart from the fixed kinds: a tag named 'all' gives '#all', not 'all'.
 */
export const filterKey = (filter: ContactFilter) => (filter.kind === 'tag' ? `#${filter.tag}` : filter.kind)

const isCollected = ({ source }: ContactRecord) => source === 'auto'

export const countCollected = (contacts: ContactRecord[]) => contacts.filter(isCollected).length

function passes(contact: ContactRecord, filter: ContactFilter): boolean {
  switch (filter.kind) {
    case 'all':
      return !isCollected(contact)
    case 'favorite':
      return contact.favorite
    case 'auto':
      return isCollected(contact)
    case 'personal':
      return contact.scope === 'personal' && !isCollected(contact)
    case 'shared':
      return contact.scope === 'shared'
    case 'tag':
      return contact.tags.includes(filter.tag)
    // Stored contacts never belong to the staff directory.
    case 'directory':
      return false
  }
}

/**
 * The query must already be in lower case, as only the texts are lowered here. Missing texts are
 * skipped, and holdNumber gives the phone numbers a second chance when no text contains the query.
 */
function mentions({ name, name_en, email, emails, company, department, title, phone, phones }: ContactRecord, query: string): boolean {
  const numbers = [phone, ...phones.map(({ value }) => value)]
  const texts = [name, name_en, email, ...emails, company, department, title, ...numbers]
  return texts.some((text) => text?.toLowerCase().includes(query)) || holdNumber(numbers, query)
}

export function visibleContacts(contacts: ContactRecord[], filter: ContactFilter, search: string): ContactRecord[] {
  const query = search.trim().toLowerCase()
  return contacts.filter((contact) => passes(contact, filter) && (!query || mentions(contact, query)))
}

/** The most used first, equals in the order of their first use. Collected addresses don't count. */
export function countTags(contacts: ContactRecord[]): [tag: string, count: number][] {
  const counts = new Map<string, number>()
  for (const contact of contacts) {
    if (isCollected(contact)) continue
    // The Set counts a tag once per contact, even if the contact lists it twice.
    for (const tag of new Set(contact.tags)) counts.set(tag, (counts.get(tag) ?? 0) + 1)
  }
  // The sort is stable, so equal counts keep the Map's insertion order.
  return [...counts].sort(([, a], [, b]) => b - a)
}

export function emptyListText(filter: ContactFilter, search: string): string {
  // Comes before the look at the search, so this text also stands for a search without hits among
  // collected contacts.
  if (filter.kind === 'auto') return '아직 자동 수집된 연락처가 없습니다 — 메일을 주고받으면 여기에 모입니다'
  return search.trim() ? '검색 결과가 없습니다' : '연락처가 없습니다 — 새 연락처를 등록하거나 가져오기를 사용하세요'
}
