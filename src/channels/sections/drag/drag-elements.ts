export interface DragElement {
  id: string
  element: HTMLElement
}

export interface DragZone extends DragElement {
  items: DragElement[]
}

function marked(area: HTMLElement, mark: 'dragItem' | 'dropZone', selector: string): DragElement[] {
  return [...area.querySelectorAll<HTMLElement>(selector)].map((element) => ({ id: element.dataset[mark] ?? '', element }))
}

/** What takes part in a drag, as it stands in the list when the drag begins. */
export function dragZones(area: HTMLElement): DragZone[] {
  return marked(area, 'dropZone', '[data-drop-zone]').map((zone) => ({
    ...zone,
    items: marked(zone.element, 'dragItem', '[data-drag-item]'),
  }))
}

/** The sections themselves, for a change of their order. */
export const dragSections = (area: HTMLElement): DragElement[] => marked(area, 'dragItem', '[data-drag-item][data-drop-zone]')

export const findItem = (area: HTMLElement, id: string): HTMLElement | null => area.querySelector(`[data-drag-item="${CSS.escape(id)}"]`)
