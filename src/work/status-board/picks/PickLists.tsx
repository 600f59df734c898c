import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { watchResize } from '~/foundation/window/watch-resize'
import type { RestPick } from '~/platform/bridge/tool-records/rest-picks'
import { picksPerPage } from './pick-store'
import { type PickActions, RestPickCard, RestPickCardSkeleton } from './RestPickCard'

const grid = 'grid grid-cols-1 gap-3 @lg:grid-cols-2 @3xl:grid-cols-3'

interface PickGridProps extends PickActions {
  items: RestPick[]
  /** Of the next page; null at the end. */
  cursor: string | null
  isLoadingMore: boolean
  onNearEnd(): void
}

export function PickGrid({ items, cursor, isLoadingMore, onNearEnd, onOpen, onLike }: PickGridProps) {
  return (
    <div className="relative">
      <div className={grid}>
        {items.map((item) => (
          // This clips, so it is a square box around the card: a clip with round corners is blended anew in each frame of a scroll.
          <div key={item.pick_id} className="grid [contain-intrinsic-size:auto_320px] [content-visibility:auto]">
            <RestPickCard item={item} onOpen={onOpen} onLike={onLike} />
          </div>
        ))}
      </div>
      {cursor && <PageMarker key={cursor} onSeen={onNearEnd} />}
      <p role="status" className="h-12 pt-5 text-center text-muted text-small">
        {isLoadingMore && '더 불러오는 중…'}
        {!cursor && items.length >= picksPerPage && '모든 추천을 다 봤어요'}
      </p>
    </div>
  )
}

/** Covers the last 400 px of the list, since an observer's own margin does not reach into a box that scrolls. */
function PageMarker({ onSeen }: { onSeen(): void }) {
  const marker = useRef<HTMLDivElement>(null)
  const tell = useEffectEvent(onSeen)
  useEffect(() => {
    const observer = new IntersectionObserver((changes) => changes.at(-1)?.isIntersecting && tell())
    if (marker.current) observer.observe(marker.current)
    return () => observer.disconnect()
  }, [])
  return <div ref={marker} className="pointer-events-none absolute bottom-12 h-100 w-px" />
}

export function PickGridSkeleton() {
  return (
    <div role="status" aria-label="불러오는 중" className={grid}>
      {[...Array(6).keys()].map((place) => (
        <RestPickCardSkeleton key={place} />
      ))}
    </div>
  )
}

/** Fades the ends of a row beyond which there is more. */
function edgeFadeOf({ scrollLeft, scrollWidth, clientWidth }: HTMLElement): string {
  const left = scrollLeft > 4 ? 56 : 0
  const right = scrollWidth - clientWidth - scrollLeft > 4 ? 72 : 0
  return `linear-gradient(to right, transparent, black ${left}px, black calc(100% - ${right}px), transparent)`
}

export function PopularPicksStrip({ items, onOpen, onLike }: PickActions & { items: RestPick[] }) {
  const row = useRef<HTMLDivElement>(null)
  const [fade, setFade] = useState<string>()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the number of cards decides how far the row reaches
  useEffect(() => {
    const element = row.current
    if (!element) return
    const measure = () => setFade(edgeFadeOf(element))
    measure()
    return watchResize(element, measure)
  }, [items.length])
  return (
    <div
      ref={row}
      className="scrollbar-none flex snap-x gap-3 overflow-x-auto *:w-60 *:shrink-0 *:snap-start"
      style={{ maskImage: fade }}
      onScroll={(event) => setFade(edgeFadeOf(event.currentTarget))}
    >
      {items.map((item) => (
        <RestPickCard key={item.pick_id} item={item} onOpen={onOpen} onLike={onLike} />
      ))}
    </div>
  )
}
