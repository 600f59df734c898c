import { openLink, webSchemes } from '~/foundation/text/links'
import { watchResize } from '~/foundation/window/watch-resize'
import { createFrameFit, type FrameBoxes, type Zoom } from './fit'
import { lendFonts } from './fonts'
import { followTouches } from './gestures'
import { fillImages, type ImageCache, type ImageResolvers } from './images'
import { releasePicture } from './proxied-picture'

/** What outlives a reload of the frame, for as long as the body stays the same. */
interface BodyMemory {
  cache: ImageCache
  zoom: Zoom
  /** Call when the body goes away. */
  forget(): void
}

export function createBodyMemory(): BodyMemory {
  const cache: ImageCache = new Map()
  return {
    cache,
    zoom: { factor: null },
    forget() {
      for (const address of cache.values()) void address.then(releasePicture)
      cache.clear()
    },
  }
}

interface FrameContent extends ImageResolvers {
  /** The whole document. */
  source: string
  showRemote: boolean
  memory: BodyMemory
}

/** For whatever changes the height without telling. */
const lateMeasuresMs = [300, 1200]

/** No link leads anywhere inside the frame; web and mail addresses open outside. */
function catchLinks(page: Document, signal: AbortSignal) {
  const view = page.defaultView
  function follow(event: MouseEvent) {
    const link = view && event.target instanceof view.Element && event.target.closest('a, area')
    if (!link) return
    event.preventDefault()
    openLink(link.getAttribute('href') ?? link.getAttribute('xlink:href') ?? '', { schemes: [...webSchemes, 'mailto'], needsScheme: true })
  }
  page.addEventListener('click', follow, { signal, capture: true })
}

/** Events stop at the frame's edge, but the menu or dialog around it still has to close on a press or on Escape. */
function passOnDismissals(page: Document, frame: HTMLIFrameElement, signal: AbortSignal) {
  const passEscape = ({ key, repeat }: KeyboardEvent) => {
    if (key === 'Escape') frame.dispatchEvent(new KeyboardEvent('keydown', { key, repeat, bubbles: true, cancelable: true }))
  }
  page.addEventListener('keydown', passEscape, { signal })
  for (const press of ['pointerdown', 'mousedown']) {
    page.addEventListener(press, () => frame.dispatchEvent(new MouseEvent(press, { bubbles: true })), { signal })
  }
}

function wirePage(page: Document, boxes: FrameBoxes, { memory, ...content }: FrameContent, signal: AbortSignal) {
  const fit = createFrameFit(boxes, memory.zoom)
  let nextFrame = 0
  const measureSoon = () => {
    cancelAnimationFrame(nextFrame)
    nextFrame = requestAnimationFrame(fit.measure)
  }
  fillImages(page, { ...content, cache: memory.cache, signal, onChange: measureSoon })
  lendFonts(page, signal)
  page.fonts.addEventListener('loadingdone', measureSoon, { signal })
  catchLinks(page, signal)
  followTouches(page, boxes.outer, fit, signal)
  passOnDismissals(page, boxes.frame, signal)
  fit.measure()

  let width = boxes.outer.clientWidth
  const stopWatching = watchResize(boxes.outer, () => {
    if (boxes.outer.clientWidth !== width) measureSoon()
    width = boxes.outer.clientWidth
  })
  const timers = lateMeasuresMs.map((ms) => setTimeout(fit.measure, ms))
  signal.addEventListener(
    'abort',
    () => {
      stopWatching()
      cancelAnimationFrame(nextFrame)
      for (const timer of timers) clearTimeout(timer)
    },
    { once: true },
  )
}

/**
 * Same origin lets us reach in; with `allow-scripts` beside it a mail's script could reach out. But without that WebKit runs no
 * listener inside the frame, not even ours, and no link would open. There only the document's own policy stops scripts.
 */
function sandboxRules(): string {
  const isWebKit = navigator.vendor.startsWith('Apple')
  return isWebKit ? 'allow-same-origin allow-scripts' : 'allow-same-origin'
}

/** Shows a mail's document in a new frame inside `middle`. After the returned function nothing of it runs any more. */
export function mountFrame(outer: HTMLElement, middle: HTMLElement, content: FrameContent): () => void {
  const life = new AbortController()
  const frame = document.createElement('iframe')
  frame.title = 'email-body'
  frame.setAttribute('sandbox', sandboxRules())
  frame.setAttribute('scrolling', 'no')
  frame.className = 'block h-50 w-full max-w-none origin-top-left border-0'
  frame.srcdoc = content.source
  const wire = () => {
    if (frame.contentDocument) wirePage(frame.contentDocument, { outer, middle, frame }, content, life.signal)
  }
  frame.addEventListener('load', wire, { signal: life.signal, once: true })
  middle.append(frame)
  return () => {
    life.abort()
    frame.remove()
  }
}
