import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { readLocalJson, writeLocal } from '~/foundation/storage/local-storage'
import { jsonOf } from '~/platform/bridge/json-fields'
import { readPlayerPlaylist, type SignagePlayerPlaylist } from '../digital-signage/records'
import type { DeviceClient } from './service'
import { signagePlaylistCacheKey, signagePlaylistPollMs } from './timings'

/** What the screen is to play: the server's last answer, or the one kept from before while the server is out of reach. */
export function usePlayerPlaylist(client: DeviceClient, token: string) {
  const cacheKey = signagePlaylistCacheKey(token)
  const [playlist, setPlaylist] = useState(() => readPlayerPlaylist(readLocalJson(cacheKey)))
  const [isOnline, setIsOnline] = useState(true)
  const held = useRef(playlist?.revision)

  const take = useEffectEvent((polled: Polled | undefined) => {
    setIsOnline(polled !== undefined)
    if (!polled || polled.playlist.revision === held.current) return
    held.current = polled.playlist.revision
    setPlaylist(polled.playlist)
    writeLocal(cacheKey, polled.text)
  })
  useEffect(() => {
    let latest: AbortController | undefined
    const run = async () => {
      latest?.abort()
      const current = new AbortController()
      latest = current
      const polled = await poll(client, current.signal)
      if (!current.signal.aborted) take(polled)
      // The next poll gave up on this one: the server does not answer.
      else if (latest !== undefined) setIsOnline(false)
    }
    void run()
    const timer = setInterval(run, signagePlaylistPollMs)
    return () => {
      clearInterval(timer)
      const last = latest
      latest = undefined
      last?.abort()
    }
  }, [client])

  return { playlist, isOnline }
}

interface Polled {
  playlist: SignagePlayerPlaylist
  /** As it came. */
  text: string
}

const readAnswer = jsonOf(readPlayerPlaylist)

/** Nothing when the server did not answer with a playlist. */
async function poll(client: DeviceClient, signal: AbortSignal): Promise<Polled | undefined> {
  try {
    const response = await client.getPlaylist(signal)
    const text = await response.text()
    const playlist = response.ok ? readAnswer(text) : undefined
    return playlist && { playlist, text }
  } catch {
    return undefined
  }
}
