import { useState } from 'react'
import { createUserStore } from '~/foundation/store/user-change'

/**
 * The addresses of pictures and videos that have come, but that this browser can't show, such as an iPhone's HEIC. A row that
 * comes back into view knows them from the start, and keeps its height.
 */
const useUnshownFiles = createUserStore<{ addresses: ReadonlySet<string> }>(() => ({ addresses: new Set() }))

export function useIsUnshown(): (file: { url: string }) => boolean {
  const { addresses } = useUnshownFiles()
  return ({ url }) => addresses.has(url)
}

/** Whether the server gives the file. Only the answer's head is read: a video can have many megabytes. */
async function hasCome(address: string): Promise<boolean> {
  const request = new AbortController()
  try {
    return (await fetch(address, { signal: request.signal })).ok
  } catch {
    return false
  } finally {
    request.abort()
  }
}

/** For the element that shows a file: it gets `loading` as its key, and tells of its failure, which doesn't say whether the file has come. */
export function useShownFile(url: string) {
  const [loading, setLoading] = useState<'first' | 'second'>('first')
  return {
    loading,
    async onFailure(address: string) {
      if (!(await hasCome(address))) return
      // A connection that broke may be back by now.
      if (loading === 'first') setLoading('second')
      else useUnshownFiles.setState(({ addresses }) => ({ addresses: new Set([...addresses, url]) }))
    },
  }
}
