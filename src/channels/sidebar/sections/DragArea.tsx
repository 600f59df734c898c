import { type KeyboardEvent, type PointerEvent, type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { whenIdle } from '~/foundation/on-demand/when-idle'
import { draggedBy, dragHelpId } from './drag-marks'
import { isDragging } from './drag-state'
import type { Layout } from './layout'
import { watchPress } from './long-press'

const loadSession = () => import('./drag/DragSession')
/** A pointer over the list is most likely about to open a channel, which the code for a drag must not hold up. */
const preloadSession = () => void loadSession().catch(() => undefined)
const DragSession = onDemand(async () => (await loadSession()).DragSession, 'piece')

/** What was taken hold of, and how. */
export interface Grip {
  id: string
  event: globalThis.PointerEvent | globalThis.KeyboardEvent
  /** The list it belongs to. */
  area: HTMLElement
  /** Whether it is still wanted once the code for a drag has arrived and begins. */
  isHeld(): boolean
}

interface DragAreaProps {
  /** The arrangement of all channels, shown or not. */
  layout: Layout
  children: ReactNode
}

/** Lets the channels inside be dragged from place to place, and the sections into another order. */
export function DragArea({ layout, children }: DragAreaProps) {
  const [grip, setGrip] = useState<Grip | null>(null)
  const area = useRef<HTMLDivElement>(null)
  const holdStill = useEffectEvent((event: TouchEvent) => {
    if (grip) event.preventDefault()
  })
  useEffect(() => {
    const element = area.current
    if (!element) return
    // A finger that drags must not scroll, which only a listener can refuse that was there before the touch.
    const listener = (event: TouchEvent) => holdStill(event)
    element.addEventListener('touchmove', listener, { passive: false })
    return () => element.removeEventListener('touchmove', listener)
  }, [])

  const take = async (next: Grip) => {
    try {
      await loadSession()
      if (next.isHeld()) setGrip(next)
    } catch (failure) {
      console.error('[sidebar] drag and drop could not be loaded', failure)
    }
  }
  const press = ({ nativeEvent: event, currentTarget }: PointerEvent<HTMLElement>) => {
    const id = draggedBy(event.target)
    if (id === undefined || event.button !== 0 || !event.isPrimary) return
    watchPress(event, {
      onHold: (isHeld) => void take({ id, event, area: currentTarget, isHeld }),
      onRelease: () => !isDragging() && setGrip(null),
    })
  }
  const pickUp = (event: KeyboardEvent<HTMLElement>) => {
    const id = event.code === 'Space' && !isDragging() ? draggedBy(event.target) : undefined
    if (id === undefined) return
    // On a button the space bar is a click too.
    event.preventDefault()
    const key = new globalThis.KeyboardEvent('keydown', { code: event.code })
    void take({ id, event: key, area: event.currentTarget, isHeld: () => !isDragging() })
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: takes the events of the buttons inside
    <div ref={area} onPointerEnter={() => void whenIdle(preloadSession)} onPointerDown={press} onKeyDown={pickUp}>
      <p id={dragHelpId} hidden>
        스페이스 키로 집어 화살표 키로 옮기고, 다시 스페이스 키로 놓습니다. Esc 키로 취소합니다.
      </p>
      {children}
      {grip && (
        <DragSession key={grip.event.timeStamp} grip={grip} layout={layout} onEnd={() => setGrip((now) => (now === grip ? null : now))} />
      )}
    </div>
  )
}
