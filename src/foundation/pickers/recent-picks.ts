/*
 * Keeps a short list of recently used channel slugs per purpose in the browser's storage, newest
 * first and without repeats.
 */
import { readLocalList } from '~/foundation/storage/local-storage'
import { writeUserLocal } from '~/foundation/store/user-change'

const maxRecent = 5

const storageKey = (purpose: string) => `relay-desk:channel-picker:recent:${purpose}`

/** The channels last sent to for this purpose, the newest first. */
export function recentPickerChannels(purpose: string): string[] {
  return readLocalList(storageKey(purpose))
    .filter((slug) => typeof slug === 'string')
    .slice(0, maxRecent)
}

export function rememberPickerChannel(purpose: string, slug: string): void {
  // Taking the slug out first moves a repeated pick to the front instead of listing it twice.
  const others = recentPickerChannels(purpose).filter((other) => other !== slug)
  writeUserLocal(storageKey(purpose), JSON.stringify([slug, ...others].slice(0, maxRecent)))
}
