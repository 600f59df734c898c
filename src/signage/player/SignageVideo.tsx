import { type ComponentProps, useEffect, useRef } from 'react'

interface SignageVideoProps extends Pick<ComponentProps<'video'>, 'className' | 'onLoadedData' | 'onEnded' | 'onError'> {
  src: string
  /** Otherwise it is only loaded. */
  plays?: boolean
}

/** A silent video that gives its decoder back as soon as it is gone; a screen shows thousands of them. */
export function SignageVideo({ src, plays = false, ...video }: SignageVideoProps) {
  const element = useRef<HTMLVideoElement>(null)
  useEffect(() => (element.current ? load(element.current, src, plays) : undefined), [src, plays])
  return <video ref={element} muted playsInline preload="auto" {...video} />
}

function load(video: HTMLVideoElement, src: string, plays: boolean): () => void {
  video.src = src
  // A browser may refuse to start it; its time then ends it.
  if (plays) video.play().catch(() => undefined)
  return () => {
    video.removeAttribute('src')
    video.load()
  }
}
