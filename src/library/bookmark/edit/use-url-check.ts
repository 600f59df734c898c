import { useState } from 'react'
import { useDebounced } from '~/foundation/async/pacing/debounce'
import { useLoad } from '~/foundation/async/use-load'
import type { PluginContext } from '~/foundation/plugins/context'
import { findBookmarkByUrlHash } from '../store/bookmarks'
import { identifyPage } from '../store/urls'
import { type BookmarkForm, isUndescribed } from './form'
import { type BookmarkMetadata, fetchBookmarkMetadata } from './metadata'

const shortestUrl = 6
const typingPauseMs = 350

/** The warning is a courtesy: when the lookup fails, there is none. */
const findStoredPage = (address: string) =>
  identifyPage(address)
    .then(({ url_hash }) => findBookmarkByUrlHash(url_hash))
    .catch(() => null)

/** Once typing rests: looks whether the page is stored already, and has a new bookmark without texts described by its page. */
export function useUrlCheck(context: PluginContext, form: BookmarkForm, onMetadata: (metadata: BookmarkMetadata) => void) {
  const address = form.url.trim()
  const isLongEnough = address.length >= shortestUrl
  const settled = useDebounced(address, typingPauseMs)
  const checked = isLongEnough && settled === address ? address : null
  const [toDescribe, setToDescribe] = useState<string | null>(null)

  const stored = useLoad(checked, findStoredPage, {
    keepPrevious: true,
    onLoaded: () => setToDescribe(isUndescribed(form) ? checked : null),
  })
  const metadata = useLoad(toDescribe === checked ? checked : null, (url) => fetchBookmarkMetadata(context, url), { onLoaded: onMetadata })

  return { duplicate: isLongEnough && stored.data?.id !== form.id ? stored.data : null, isFetching: metadata.isLoading }
}
