/*
 * Asks the host service to describe a page and fills the gaps, so that the form gets an answer
 * even when the service fails.
 */
import type { PluginContext } from '~/foundation/plugins/context'
import { recordOrDefaults, textOrNull } from '~/platform/bridge/json-fields'
import { bookmarkFallbackTitle, defaultFaviconUrl, normalizeBookmarkUrl } from '../store/urls'

export interface BookmarkMetadata {
  /**
   * The normalized address, or the text as given where normalizing leaves nothing. draftOf
   * compares it with the address being saved to decide whether the icon still fits.
   */
  url: string
  title: string | null
  description: string | null
  favicon_url: string | null
}

const readAnswer = recordOrDefaults({ title: textOrNull, description: textOrNull, favicon_url: textOrNull })

/** A page that the host can't read is named after its address. */
export async function fetchBookmarkMetadata({ service }: PluginContext, address: string): Promise<BookmarkMetadata> {
  const url = normalizeBookmarkUrl(address)
  if (!url) return { url: address, title: null, description: null, favicon_url: null }
  // A failed call counts as an empty answer. Without a title and an icon, a description on its own
  // is dropped too.
  const { title, description, favicon_url } = readAnswer(await service('fetch-metadata', { url }).catch(() => undefined))
  if (title || favicon_url) return { url, title, description, favicon_url: favicon_url ?? defaultFaviconUrl(url) }
  return { url, title: bookmarkFallbackTitle(url), description: null, favicon_url: defaultFaviconUrl(url) }
}
