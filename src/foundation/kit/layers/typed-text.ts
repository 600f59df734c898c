import { type MouseEvent, useEffect } from 'react'
import { type LayerId, layerAround, topModal } from './layer-stack'

/** What each field showed when its user first typed into it. Only the event before the change still knows it. */
const textsBefore = new WeakMap<Element, string>()

const fields = 'input, textarea, [contenteditable]'
/** What only narrows something down is quickly typed again. */
const searches = '[type="search"], [role="searchbox"], [enterkeyhint="search"]'

function textOf(field: Element): string {
  return field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement ? field.value : (field.textContent ?? '')
}

function rememberText({ target }: Event) {
  if (target instanceof Element && !textsBefore.has(target)) textsBefore.set(target, textOf(target))
}

/** Asking again for the same layer adds no second listener. */
export function listenForTyping(layer: HTMLElement): void {
  layer.addEventListener('beforeinput', rememberText)
}

/** Each text that was typed earlier and has come back, by the layer that shows it. */
const typedEarlier = new Set<{ layer: LayerId }>()

/** For drafts: `isBack` as long as a text from before is shown. Its layer counts as typed into. */
export function useTypedEarlier(isBack: boolean): void {
  useEffect(() => {
    // Mostly the component that has the draft renders the dialog around it. Both come together, and then it lies on top.
    const layer = topModal()
    if (!isBack || !layer) return
    const text = { layer: layer.id }
    typedEarlier.add(text)
    return () => void typedEarlier.delete(text)
  }, [isBack])
}

/** Whether the layer around this element shows text that somebody typed there. */
function holdsTypedText(part: Element): boolean {
  const layer = layerAround(part)
  if ([...typedEarlier].some((text) => text.layer === layer?.id)) return true
  const typedInto = [...(layer?.element.querySelectorAll(fields) ?? [])].filter((field) => !field.matches(searches))
  return typedInto.some((field) => (textsBefore.get(field) ?? textOf(field)) !== textOf(field))
}

/**
 * Whether a click on a layer's backdrop closes it. Not over typed text; and the second click of a double click still belongs to
 * the button that opened the layer.
 */
export const isClickBeside = ({ detail, currentTarget }: MouseEvent): boolean => detail < 2 && !holdsTypedText(currentTarget)

/** The handlers of a layer's backdrop. */
export const closeByClickBeside = (close: () => void) => ({
  // A click that closes nothing leaves the focus in the field, too.
  onMouseDown: (press: MouseEvent) => !isClickBeside(press) && press.preventDefault(),
  onClick: (click: MouseEvent) => isClickBeside(click) && close(),
})
