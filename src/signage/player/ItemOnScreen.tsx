import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import type { SignagePlayerItem } from '../digital-signage/records'
import { SignageVideo } from './SignageVideo'
import { type Showing, type ShowingListener, startShowing } from './showing'

interface ItemOnScreenProps extends ShowingListener {
  item: SignagePlayerItem
  src: string
  onStart(): void
  onLoaded(): void
}

const look =
  'absolute inset-0 size-full object-contain transition-opacity duration-700 ease-out starting:opacity-15 motion-reduce:transition-none'

/** One showing, from its first rendering on; the next one needs another `key`. */
export function ItemOnScreen({ item, src, onLoaded, ...given }: ItemOnScreenProps) {
  // A new list may name another address for what is on screen; that holds from the next showing on.
  const [address] = useState(src)
  const showing = useRef<Showing>(undefined)
  const onEnd = useEffectEvent(given.onEnd)
  const hasNothingToShow = useEffectEvent(given.hasNothingToShow)
  const onNext = useEffectEvent(given.onNext)
  const start = useEffectEvent(() => {
    given.onStart()
    return startShowing(item, {
      onEnd: (event, hasFailed) => onEnd(event, hasFailed),
      hasNothingToShow: () => hasNothingToShow(),
      onNext: () => onNext(),
    })
  })
  // Before the browser can tell that the media do not load: a failure that nobody hears would count as a full showing.
  useLayoutEffect(() => {
    const started = start()
    showing.current = started
    return started.stop
  }, [])
  const { type, dwell_sec, duration_sec } = item
  useEffect(() => showing.current?.retime({ type, dwell_sec, duration_sec }), [type, dwell_sec, duration_sec])

  const load = () => {
    showing.current?.loaded()
    onLoaded()
  }
  const fail = () => showing.current?.fail()
  if (type === 'image') return <img src={address} alt="" draggable={false} className={look} onLoad={load} onError={fail} />
  return <SignageVideo plays src={address} className={look} onLoadedData={load} onEnded={() => showing.current?.end()} onError={fail} />
}

/** Loads what comes next, so that it shows without delay. */
export function ItemAhead({ item, src }: { item: SignagePlayerItem; src: string }) {
  if (item.type === 'image') return <img src={src} alt="" aria-hidden="true" className="hidden" />
  return <SignageVideo src={src} className="hidden" />
}
