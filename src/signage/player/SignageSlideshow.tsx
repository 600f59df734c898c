import { useRef, useState } from 'react'
import type { SignagePlayEvent, SignagePlayerItem } from '../digital-signage/records'
import { ItemAhead, ItemOnScreen } from './ItemOnScreen'

interface SignageSlideshowProps {
  /** At least one. */
  items: readonly SignagePlayerItem[]
  playlistId: string | null
  mediaSrc(url: string): string
  onItemStart(item: SignagePlayerItem): void
  onItemEnd(event: SignagePlayEvent): void
}

/**
 * Plays the items one after the other, for ever. Of a new list the item at the same place goes on when it is the same one,
 * else it cuts in at once.
 */
export function SignageSlideshow({ items, playlistId, mediaSrc, onItemStart, onItemEnd }: SignageSlideshowProps) {
  /** Each showing has a number of its own, so that a single item starts again like any other. */
  const [{ counter, showing }, setPlace] = useState({ counter: 0, showing: 0 })
  /** How many in a row did not load. */
  const failures = useRef(0)
  const position = counter % items.length
  const item = items[position]
  const next = items[(position + 1) % items.length]
  if (!item) return null
  return (
    <>
      <ItemOnScreen
        key={`${showing} ${position} ${item.asset_id}`}
        item={item}
        src={mediaSrc(item.url)}
        onStart={() => onItemStart(item)}
        onLoaded={() => {
          failures.current = 0
        }}
        onEnd={(event, hasFailed) => {
          if (hasFailed) failures.current += 1
          onItemEnd({ ...event, playlist_id: playlistId })
        }}
        hasNothingToShow={() => failures.current >= items.length}
        onNext={() => setPlace((place) => ({ counter: (place.counter + 1) % items.length, showing: place.showing + 1 }))}
      />
      {next && items.length > 1 && <ItemAhead key={`${showing} ${next.asset_id}`} item={next} src={mediaSrc(next.url)} />}
    </>
  )
}
