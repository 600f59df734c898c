import { type ReactNode, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { listenForBackButton } from './back-button'
import type { FloatingAnchor } from './floating'
import { focusEdge, focusInitially, isFocusLost, returnFocus, useOpeners } from './focus'
import { listenForLayerKeys } from './keys'
import {
  type Dismissal,
  hasKeyboard,
  isOnTop,
  isWithin,
  LayerContext,
  type LayerKind,
  layerAround,
  type OpenLayer,
  openLayer,
  raiseLayer,
  useOwnLayer,
} from './layer-stack'
import { Overlay } from './Overlay'
import { usePressOutside } from './press-outside'
import { lockPageScroll } from './scroll-lock'
import { listenForTyping } from './typed-text'

interface LayerProps {
  kind: LayerKind
  /** False while it is still on screen only to leave. */
  open?: boolean
  /** Called for Escape, the phone's back button, and a press outside a popup. Without it they close nothing, nor what is beneath. */
  onClose?(): void
  /** Off for windows unless given. */
  closeOnEsc?: boolean
  /** Where the focus goes on opening: to the first control, to the box itself, or nowhere. The kinds' defaults are in this order. */
  focus?: 'first' | 'box' | 'stay'
  /** The windows that are open stay above it, and usable. */
  beneathWindows?: boolean
  /** What a popup was opened by; presses on it are left to its own handler. */
  trigger?: FloatingAnchor | null
  /** Of fixed position and without a z-index. The box among them has the role of a dialog and `tabIndex={-1}`. */
  children: ReactNode
}

const usualFocus = { modal: 'first', popup: 'box', window: 'stay' } as const
/** Time for the content to put the focus where it wants it. */
const firstFocusMs = 30

/**
 * Whatever lies over the page is rendered in one of these. Layers lie in the order they opened; Escape and the back button
 * go to the topmost only; the focus stays inside and afterwards returns to where it was.
 */
export function Layer(props: LayerProps) {
  const parent = useOwnLayer()
  const [id] = useState({ parent })
  return (
    <LayerContext value={id}>
      <Overlay>
        <LayerBody {...props} />
      </Overlay>
    </LayerContext>
  )
}

function LayerBody(props: LayerProps) {
  const { kind, open = true, onClose, focus = usualFocus[kind], trigger = null, children } = props
  const id = useOwnLayer()
  const root = useRef<HTMLDivElement>(null)
  useStackPlace(root, { ...props, open, focus })
  const pressInside = usePressOutside(open && kind === 'popup', trigger, () => {
    // The popup is gone before the press moves the focus, and a field in it takes over its text only when it is left.
    root.current?.querySelector<HTMLElement>('input:focus, textarea:focus')?.blur()
    onClose?.()
  })
  useEffect(() => {
    if (open && kind === 'modal') return lockPageScroll()
  }, [open, kind])

  const raise = kind === 'window' ? () => raiseLayer(id) : undefined
  const keepsTab = kind === 'modal' || focus !== 'stay'
  const wrapTo = (edge: 'first' | 'last') => root.current && focusEdge(root.current, edge)
  return (
    <div ref={root} inert={!open} className="relative" onPointerDownCapture={raise ?? pressInside} onFocusCapture={raise}>
      {keepsTab && <FocusGuard onFocus={() => wrapTo('last')} />}
      {children}
      {keepsTab && <FocusGuard onFocus={() => wrapTo('first')} />}
    </div>
  )
}

/** Catches the focus as Tab takes it out. The browser finds the way there, so editors, frames and hidden fields need no care. */
function FocusGuard({ onFocus }: { onFocus(): void }) {
  // biome-ignore lint/a11y/noNoninteractiveTabindex lint/a11y/noStaticElementInteractions: the focus never rests here
  return <span data-focus-guard tabIndex={0} className="fixed top-0 left-0 outline-none" onFocus={onFocus} />
}

/** Holds the layer's place on the stack while it is open, takes the focus there and gives it back. */
function useStackPlace(root: RefObject<HTMLElement | null>, props: LayerProps & Required<Pick<LayerProps, 'open' | 'focus'>>) {
  const { kind, open, focus, beneathWindows, onClose } = props
  const closeOnEsc = props.closeOnEsc ?? kind !== 'window'
  const id = useOwnLayer()
  const openers = useOpeners(open)
  const close = useEffectEvent(() => onClose?.())
  const closesOn = useEffectEvent((dismissal: Dismissal) => dismissal === 'back' || closeOnEsc)

  useLayoutEffect(() => {
    const element = root.current
    if (!open || !element) return
    listenForLayerKeys()
    listenForBackButton()
    listenForTyping(element)
    const layer: OpenLayer = {
      id,
      kind,
      element,
      openers,
      beneathWindows,
      close: () => close(),
      closesOn: (dismissal) => closesOn(dismissal),
    }
    const leave = openLayer(layer)
    const takeFocus = () => {
      if (focus !== 'stay' && (isOnTop(id) || (beneathWindows && hasKeyboard(id)))) focusInitially(element, focus)
    }
    if (focus === 'box') takeFocus()
    const timer = focus === 'first' ? setTimeout(takeFocus, firstFocusMs) : undefined
    return () => {
      clearTimeout(timer)
      // Not when whatever closed the layer has put the focus elsewhere already.
      const hadFocus = isWithin(layerAround(document.activeElement)?.id ?? null, id) || (focus !== 'stay' && isFocusLost())
      leave()
      if (hadFocus) returnFocus(layer.openers)
    }
  }, [root, id, kind, open, focus, beneathWindows, openers])
}
