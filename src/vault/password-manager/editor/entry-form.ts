/*
 * Translates between a stored entry and the plain values an editor's fields can hold. entryFormOf
 * goes one way and entryBodyOf the other, so a day survives the round trip while title and tags
 * come back tidied. The password takes part in neither: it opens empty and is left out of the
 * body.
 */
import { splitAtCommas } from '~/foundation/text/comma-list'
import type { VaultEntryBody } from '~/platform/bridge/namespaces/desktop/passwords'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'

export interface EntryForm {
  title: string
  username: string
  url: string
  memo: string
  /** With commas between them. */
  tags: string
  /** "2026-03-31", or empty for none. */
  expiresAt: string
  rotationIntervalDays: number | null
  /** Empty for the stored one. */
  password: string
  /** To be sealed under the master key. */
  isPersonal: boolean
  favorite: boolean
}

export const emptyEntryForm: EntryForm = {
  title: '',
  username: '',
  url: '',
  memo: '',
  tags: '',
  expiresAt: '',
  rotationIntervalDays: null,
  password: '',
  isPersonal: false,
  favorite: false,
}

const mostTags = 20

export function entryFormOf(entry: VaultEntry): EntryForm {
  const { title, username, url, memo, tags, expiresAt, rotationIntervalDays, favorite } = entry
  const day = expiresAt?.slice(0, 10) ?? ''
  // isPersonal comes from emptyEntryForm, so it opens as false whatever the entry is.
  return { ...emptyEntryForm, title, username, url, memo, tags: tags.join(', '), expiresAt: day, rotationIntervalDays, favorite }
}

/** A day as the moment it is kept as. */
export const midnightUtcOf = (day: string): string | null => (day ? `${day}T00:00:00.000Z` : null)

/**
 * Line breaks count as commas, and tags past the twentieth are dropped without an error.
 */
export function entryBodyOf({ title, username, url, memo, tags, expiresAt, rotationIntervalDays, favorite }: EntryForm): VaultEntryBody {
  return {
    title: title.trim(),
    username,
    url,
    memo,
    tags: splitAtCommas(tags.replace(/[\r\n]+/g, ',')).slice(0, mostTags),
    favorite,
    expiresAt: midnightUtcOf(expiresAt),
    rotationIntervalDays,
  }
}
