import { createContext, useContext } from 'react'

/**
 * - "modal": nothing beneath it takes keys or focus (dialogs, drawers, sheets).
 * - "popup": has the keyboard until a press elsewhere closes it (menus, popovers).
 * - "window": stands beside the page, has the keyboard while the focus is in it, and comes to the front when used.
 */
export type LayerKind = 'modal' | 'popup' | 'window'

/** Who a layer is, open or not, and which layer it was opened from. Null stands for the page. */
export type LayerId = { readonly parent: LayerId } | null

export const LayerContext = createContext<LayerId>(null)

/** The layer that the calling component is rendered in. */
export const useOwnLayer = () => useContext(LayerContext)

/** The two ways of saying "close this" without pointing at it. */
export type Dismissal = 'escape' | 'back'

export interface OpenLayer {
  id: LayerId
  kind: LayerKind
  element: HTMLElement
  /** Where the focus goes when it closes: the first of these that can still take it. */
  openers: readonly HTMLElement[]
  beneathWindows?: boolean
  closesOn(dismissal: Dismissal): boolean
  close(): void
}

/** From the lowest to the topmost. */
let stack: OpenLayer[] = []

/** Above the page's own panels and below the toasts; popups with nothing but popups above them cover the toasts too. */
const lowestZIndex = 101
const popupZIndex = 9999

function restack(layers: OpenLayer[]) {
  stack = layers
  const firstOnTop = layers.findLastIndex(({ kind }) => kind !== 'popup') + 1
  for (const [place, { element }] of layers.entries()) {
    element.style.zIndex = String((place < firstOnTop ? lowestZIndex : popupZIndex) + place)
  }
}

export function isWithin(id: LayerId, outer: LayerId): boolean {
  return id === outer || (id !== null && isWithin(id.parent, outer))
}

/** Puts a layer on top until the returned function is called. */
export function openLayer(layer: OpenLayer): () => void {
  // React starts the inner layer first when two open together.
  const inner = stack.findIndex(({ id }) => isWithin(id, layer.id))
  const top = layer.beneathWindows ? stack.findLastIndex(({ kind }) => kind !== 'window') + 1 : stack.length
  restack(stack.toSpliced(inner < 0 ? top : inner, 0, layer))
  return () => restack(stack.filter((other) => other !== layer))
}

/** Brings a window to the front, with what was opened from it. */
export function raiseLayer(id: LayerId): void {
  if (isBlocked(id)) return
  restack([...stack.filter((layer) => !isWithin(layer.id, id)), ...stack.filter((layer) => isWithin(layer.id, id))])
}

/** Whether a modal layer lies above this one, or above the page. */
export function isBlocked(id: LayerId): boolean {
  return stack.findLastIndex(({ kind }) => kind === 'modal') > stack.findIndex((layer) => layer.id === id)
}

export const isOnTop = (id: LayerId) => stack.at(-1)?.id === id

export const topModal = () => stack.findLast(({ kind }) => kind === 'modal')

/** None for what is part of the page. */
export function layerAround(target: EventTarget | null): OpenLayer | undefined {
  return target instanceof Node ? stack.find(({ element }) => element.contains(target)) : undefined
}

function takesKeys({ kind, element }: OpenLayer): boolean {
  return kind !== 'window' || element.contains(document.activeElement)
}

/** Whether keys are meant for this layer, or for the page: nothing lies above it, and the focus is in no other window. */
export function hasKeyboard(id: LayerId): boolean {
  return (stack.findLast(takesKeys)?.id ?? null) === id
}

interface Part {
  layer: LayerId
  dismissal: Dismissal
  close(): void
}

/** What closes within a layer or the page (a panel, a search, a detail), in the order it opened. */
let parts: Part[] = []

/** `beneath` is for what the others stand in, whenever it opens. */
export function openPart(part: Part, beneath = false): () => void {
  parts = beneath ? [part, ...parts] : [...parts, part]
  return () => {
    parts = parts.filter((other) => other !== part)
  }
}

/** The layer that Escape or the back button is meant for; none when it is the page. */
export function layerToDismiss(dismissal: Dismissal): OpenLayer | undefined {
  return stack.findLast((layer) => (dismissal === 'escape' ? takesKeys(layer) || layer.closesOn(dismissal) : layer.kind !== 'window'))
}

/** Closes the one thing on top. A layer that refuses still shields what is beneath. Answers false when nothing is open. */
export function dismissTop(dismissal: Dismissal): boolean {
  const layer = layerToDismiss(dismissal)
  const part = parts.findLast((part) => part.dismissal === dismissal && part.layer === (layer?.id ?? null))
  if (part) part.close()
  else if (layer?.closesOn(dismissal)) layer.close()
  return Boolean(part ?? layer)
}
