import { entryOf } from '~/foundation/store/entry-of'
import type { AppState } from '~/foundation/store/state'
import { usePeopleFields, useProfileLookup } from './profiles'

type KnownNames = Pick<AppState, 'aliases' | 'profiles'>

/** The name to show for a person: the viewer's own alias, else the profile's name, else what came with the data, else the tag. */
export function displayNameOf({ aliases, profiles }: KnownNames, tag: string | null | undefined, fallback?: string | null): string {
  const known = tag && (entryOf(aliases, tag) || entryOf(profiles, tag)?.display_name)
  return known || fallback || tag || ''
}

export function useDisplayName(tag: string | null | undefined, fallback?: string | null): string {
  useProfileLookup(tag)
  return usePeopleFields((state) => displayNameOf(state, tag, fallback))
}

/** Hangul syllables, kana and CJK ideographs. */
const eastAsian = /[\uAC00-\uD7A3\u3041-\u30FF\u3400-\u9FFF\uF900-\uFAFF]/

/** What an avatar without picture shows: the given name of a Korean full name, else the initials. */
export function avatarInitials(name: string | null | undefined, fallback = '?'): string {
  const text = (name || fallback || '?').trim()
  if (!text) return '?'
  const letters = Array.from(text.replace(/\s/g, ''))
  if (eastAsian.test(text)) return letters.slice(-2).join('')
  const [first = '', second] = text.split(/\s+/)
  const initials = second ? firstLetter(first) + firstLetter(second) : Array.from(first).slice(0, 2).join('')
  return initials.toUpperCase()
}

const firstLetter = (word: string) => Array.from(word)[0] ?? ''
