import { type ReactNode, type RefObject, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'

const distance = 18
const timing = { duration: 180, easing: 'cubic-bezier(0.22, 0.61, 0.36, 1)' }

interface SlidingPaneProps {
  /** Another name is another pane. */
  name: string
  /** The side on which a new pane comes in; the one before leaves to the other side. */
  from: 'left' | 'right'
  /** One pane for all names: what it shows changes in place, and stays when the sliding begins or ends. */
  isStill: boolean
  children: ReactNode
}

/** Shows one pane at a time and slides from one to the next. The first one is simply there. */
export function SlidingPane({ name, from, isStill, children }: SlidingPaneProps) {
  const previousRef = useRef<LeftPane>(null)
  return (
    <div className="relative flex min-h-0 min-w-0 flex-1">
      <Pane key={usePaneNumber(name, isStill)} from={from} previousRef={previousRef}>
        {children}
      </Pane>
    </div>
  )
}

function usePaneNumber(name: string, isStill: boolean): number {
  const [shown, setShown] = useState({ name, isStill, number: 0 })
  if (shown.name === name && shown.isStill === isStill) return shown.number
  const slides = shown.name !== name && !shown.isStill && !isStill
  const next = { name, isStill, number: shown.number + (slides ? 1 : 0) }
  setShown(next)
  return next.number
}

/**
 * The elements of the pane before, as they last were. Its components are gone: they would already render what the store
 * says now.
 */
interface LeftPane {
  element: HTMLElement
  /** What is taken out of the page forgets how far it was scrolled. */
  scrolled: [part: Element, top: number][]
}

interface PaneProps {
  from: SlidingPaneProps['from']
  previousRef: RefObject<LeftPane | null>
  children: ReactNode
}

function Pane({ from, previousRef, children }: PaneProps) {
  const ref = useRef<HTMLDivElement>(null)
  const enter = useEffectEvent((pane: HTMLElement) => {
    if (!previousRef.current) return
    const offset = from === 'right' ? distance : -distance
    pane.animate([{ ...fadedAt(offset), offset: 0 }], timing)
    slideOut(previousRef.current, pane, -offset)
    previousRef.current = null
  })
  useLayoutEffect(() => {
    const pane = ref.current
    if (!pane) return
    enter(pane)
    return () => {
      const scrolled = [...pane.querySelectorAll('*')].filter((part) => part.scrollTop > 0)
      previousRef.current = { element: pane, scrolled: scrolled.map((part) => [part, part.scrollTop]) }
    }
  }, [previousRef])
  return (
    <div ref={ref} className="absolute inset-0 flex flex-col">
      {children}
    </div>
  )
}

function fadedAt(offset: number): Keyframe {
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches
  return isCalm ? { opacity: 0 } : { opacity: 0, translate: `${offset}px` }
}

function slideOut({ element, scrolled }: LeftPane, next: HTMLElement, offset: number): void {
  element.inert = true
  element.ariaHidden = 'true'
  next.before(element)
  for (const [part, top] of scrolled) part.scrollTop = top
  element.animate([fadedAt(offset)], { ...timing, fill: 'forwards' }).onfinish = () => element.remove()
}
