/*
 * Plays a list of items in a loop over the whole window, with buttons and keys to step and pause.
 * One state holds the place in the list and the number of the showing, and every step, whether by
 * timer, by the end of a video or by the user, goes through `move`. A new showing number remounts
 * the picture or video and starts the clock again. Pausing stops the clock, and resuming plays the
 * current item from its beginning.
 */
import { ChevronLeft, ChevronRight, Pause, Play, X } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { classes } from '~/foundation/kit/classes'
import { useShortcuts } from '~/foundation/kit/layers/keys'
import { Layer } from '~/foundation/kit/layers/Layer'
import { useMediaAddress } from '~/foundation/server/media-url'
import { longestShowingMs, type TimedItem } from '../../playback/item-time'
import type { SignageOrientation } from '../records'

export interface PreviewItem extends TimedItem {
  url: string
}

interface PlaylistPreviewProps {
  /** At least one. */
  items: readonly PreviewItem[]
  /**
   * Changes the shape of the frame and the word in the header; the items are fitted inside without
   * being cropped.
   */
  orientation?: SignageOrientation
  title?: string
  onClose(): void
}

/** Plays items over the whole window, as a screen would. */
export function PlaylistPreview(props: PlaylistPreviewProps) {
  return (
    <Layer kind="modal" focus="box" onClose={props.onClose}>
      <PreviewPlayer {...props} />
    </Layer>
  )
}

const darkButton = 'text-white! hover:bg-white/15!'

function PreviewPlayer({ items, orientation = 'landscape', title = '미리보기', onClose }: PlaylistPreviewProps) {
  /** Each showing has a number of its own, so that a single item starts again like any other. */
  const [{ position, showing }, setPlace] = useState({ position: 0, showing: 0 })
  const [isPlaying, setIsPlaying] = useState(true)
  const video = useRef<HTMLVideoElement>(null)
  const addressOf = useMediaAddress()
  // The effect below depends on this object, so a caller that builds new items on each render
  // would start the clock again each time.
  const item = items[position]

  // Wraps at both ends. The length is added first because `%` keeps the minus sign: with 3 items,
  // back from 0 gives (0 - 1 + 3) % 3 = 2, and on from 2 gives 3 % 3 = 0. With a single item the
  // position stays 0 and only `showing` changes.
  const move = (step: -1 | 1) =>
    setPlace((place) => ({ position: (place.position + step + items.length) % items.length, showing: place.showing + 1 }))
  const toggle = () => {
    // Only pausing is done here. When playing resumes, the effect runs again and restarts the
    // video together with its timer.
    if (isPlaying) video.current?.pause()
    setIsPlaying(!isPlaying)
  }
  // Lets the timer call the latest `move` without making it a dependency, which would restart the
  // clock on every render.
  const next = useEffectEvent(() => move(1))

  // biome-ignore lint/correctness/useExhaustiveDependencies: each showing starts the clock anew, also of the same item
  useEffect(() => {
    if (!isPlaying || !item) return
    restart(video.current)
    // The limit for this showing. A video that ends sooner moves on through `onEnded`; the step
    // changes `showing`, and the cleanup then clears this timer, so one showing does not lead to
    // two steps.
    const timer = setTimeout(() => next(), longestShowingMs(item))
    return () => clearTimeout(timer)
  }, [isPlaying, item, showing])

  useShortcuts((event) => {
    if (event.key === 'ArrowRight') move(1)
    else if (event.key === 'ArrowLeft') move(-1)
    else if (event.key === ' ') toggle()
    else return
    // Reached only for the three keys handled above, so that space and the arrows do not also
    // scroll; other keys keep their usual effect.
    event.preventDefault()
  })

  // The `starting:` style applies when an element is first drawn. The elements are keyed by
  // `showing`, so each showing fades in, also when the same item comes again.
  const look = 'absolute inset-0 size-full object-contain transition-opacity duration-500 ease-out starting:opacity-20'
  // Picks the ratio for the frame's class and for its width alike; the two must agree. The 128px
  // taken off the height there are the header and the button bar, h-14 and h-18, or 56 + 72 at 4px
  // a step.
  const isPortrait = orientation === 'portrait'
  return (
    <div role="dialog" aria-modal="true" aria-label={title} tabIndex={-1} className="fixed inset-0 flex flex-col text-white outline-none">
      <div aria-hidden="true" className="absolute inset-0 bg-ink/96" onClick={onClose} />
      <header className="relative flex h-14 shrink-0 items-center gap-3 px-5">
        <h2 className="truncate text-title">{title}</h2>
        <p className="shrink-0 text-small text-white/75">
          {isPortrait ? '세로' : '가로'} · {items.length}개 항목
        </p>
        <IconButton label="닫기" className={classes('ml-auto', darkButton)} onClick={onClose}>
          <X />
        </IconButton>
      </header>
      <div className="pointer-events-none relative grid min-h-0 flex-1 place-items-center px-5">
        <div
          className={classes('pointer-events-auto relative overflow-hidden bg-black', isPortrait ? 'aspect-9/16' : 'aspect-video')}
          style={{ width: `min(100%, calc((100 * var(--vh) - 128px) * ${isPortrait ? 9 / 16 : 16 / 9}))` }}
        >
          {item?.type === 'video' ? (
            <video key={showing} ref={video} src={addressOf(item.url)} muted playsInline className={look} onEnded={() => move(1)} />
          ) : (
            item && <img key={showing} src={addressOf(item.url)} alt="" draggable={false} className={look} />
          )}
          <div aria-hidden="true" className="absolute inset-x-2 top-2 flex gap-1">
            {items.map((_, place) => (
              <span key={place} className={classes('h-0.5 flex-1 rounded-full', place === position ? 'bg-white' : 'bg-white/35')} />
            ))}
          </div>
        </div>
      </div>
      <div className="pointer-events-none relative flex h-18 shrink-0 items-center justify-center">
        <div className="pointer-events-auto flex items-center gap-1">
          <IconButton label="이전" className={darkButton} onClick={() => move(-1)}>
            <ChevronLeft />
          </IconButton>
          <IconButton label={isPlaying ? '일시정지' : '재생'} className={darkButton} onClick={toggle}>
            {isPlaying ? <Pause /> : <Play />}
          </IconButton>
          <IconButton label="다음" className={darkButton} onClick={() => move(1)}>
            <ChevronRight />
          </IconButton>
          <span className="ml-2 min-w-12 text-small tabular-nums">
            {position + 1} / {items.length}
          </span>
        </div>
      </div>
    </div>
  )
}

/**
 * Does nothing for an image, as the ref is null then.
 */
function restart(video: HTMLVideoElement | null): void {
  if (!video) return
  video.currentTime = 0
  // A browser may refuse to start it; the clock then moves on.
  video.play().catch(() => undefined)
}
