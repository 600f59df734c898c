import { type Stretch, touches } from '~/foundation/scrolling/viewport'
import type { VisionItem } from '../data/records'
import type { PriorityGroup } from './groups'

/** The list renders only what is near the view, so each card has this height. */
export const cardHeight = 76
export const sectionHeaderHeight = 32
const dropLineHeight = 40

export interface SectionPlace {
  group: PriorityGroup
  top: number
  height: number
}

/** The sections from the top of the list. Empty ones are there only as places to drop an item on. */
export function layOutSections(groups: readonly PriorityGroup[], showsEmpty: boolean): SectionPlace[] {
  let top = 0
  return groups
    .filter(({ items }) => showsEmpty || items.length > 0)
    .map((group) => {
      const height = sectionHeaderHeight + (group.items.length * cardHeight || dropLineHeight)
      top += height
      return { group, top: top - height, height }
    })
}

/** The cards to render, with their places below the section's header. The dragged one is always among them. */
export function cardsWithin(
  { group, top }: SectionPlace,
  down: Stretch,
  draggedId: string | undefined,
): { item: VisionItem; top: number }[] {
  const firstTop = top + sectionHeaderHeight
  return group.items
    .map((item, index) => ({ item, top: index * cardHeight }))
    .filter((card) => card.item.id === draggedId || touches(down, firstTop + card.top, firstTop + card.top + cardHeight))
}

/** Where an item's card stands in the list. */
export function placeOfCard(sections: readonly SectionPlace[], id: string): { top: number; height: number } | undefined {
  for (const { group, top } of sections) {
    const index = group.items.findIndex((item) => item.id === id)
    if (index >= 0) return { top: top + sectionHeaderHeight + index * cardHeight, height: cardHeight }
  }
  return undefined
}
