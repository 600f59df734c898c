import { Tag } from '~/foundation/kit/marks/Tag'
import type { VisionItem } from '../data/records'
import { statusColors } from '../data/vocabulary'

/** An item's id in the colour of its status. */
export function ItemIdChip({ item }: { item: VisionItem }) {
  return (
    <Tag tone={statusColors[item.status]} className="font-mono">
      {item.id}
    </Tag>
  )
}
