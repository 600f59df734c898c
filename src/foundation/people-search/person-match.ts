import { findJamoMatchRange, hasHangul } from './hangul'

/** Whatever is known of a person: a profile, a search result, a member. */
export interface PersonLike {
  user_tag?: string | null
  email?: string | null
  display_name?: string | null
}

function normalizeSearchText(text: string | null | undefined): string {
  return (text ?? '').normalize('NFC').trim().replace(/\s+/g, ' ').toLowerCase()
}

function compactSearchText(text: string | null | undefined): string {
  return normalizeSearchText(text).replaceAll(' ', '')
}

/** Everything a person can be found by. */
export function personSearchKeys({ user_tag, email, display_name }: PersonLike): string[] {
  const words = normalizeSearchText(display_name).split(' ')
  const keys = [
    compactSearchText(user_tag),
    compactSearchText(email),
    compactSearchText(email?.split('@')[0]),
    words.join(''),
    ...words,
    words.toReversed().join(''),
  ]
  return [...new Set(keys)].filter(Boolean)
}

/**
 * Whether the text finds the person, as Koreans type names: "지훈", by initial consonants "ㅂㅈㅎ", or "박지후" on the way
 * to 박지훈. The empty text finds everybody.
 */
export function matchesPersonQuery(query: string, person: PersonLike): boolean {
  const sought = compactSearchText(query)
  if (!sought) return true
  const isKorean = hasHangul(sought)
  return personSearchKeys(person).some((key) => key.includes(sought) || (isKorean && findJamoMatchRange(key, sought) !== undefined))
}

/** What stands below a person's name: "jihun · jpark@example.com", or the one of the two there is. */
export function formatUserLabel({ user_tag, email }: PersonLike): string {
  const tag = user_tag?.trim() ?? ''
  const address = email?.trim() ?? ''
  if (!tag || !address) return tag || address
  return tag.toLowerCase() === address.toLowerCase() ? tag : `${tag} · ${address}`
}
