export interface DragElement {
  id: string
  element: HTMLElement
}

interface DragZone {
  /** Takes what is dropped beside its items. */
  zone?: DragElement
  items: DragElement[]
}

function marked(area: HTMLElement, mark: 'dragItem' | 'dropZone', selector: string): DragElement[] {
  return [...area.querySelectorAll<HTMLElement>(selector)].map((element) => ({ id: element.dataset[mark] ?? '', element }))
}

/** What takes part when a channel is dragged, as it stands in the list at that moment. */
export function dragZones(area: HTMLElement): DragZone[] {
  return marked(area, 'dropZone', '[data-drop-zone]').map((zone) => ({ zone, items: marked(zone.element, 'dragItem', '[data-drag-item]') }))
}

/** What takes part when a section is dragged. */
export const sectionsAsZone = (area: HTMLElement): DragZone => ({ items: marked(area, 'dragItem', '[data-drag-item][data-drop-zone]') })

export const findItem = (area: HTMLElement, id: string): HTMLElement | null => area.querySelector(`[data-drag-item="${CSS.escape(id)}"]`)
