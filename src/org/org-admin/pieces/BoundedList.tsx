import { X } from 'lucide-react'
import type { ReactNode } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { LongList } from '~/foundation/kit/lists/LongList'
import { RowControls } from '~/foundation/kit/lists/RowControls'

/** Half a row tells that there is more. */
const mostRowsInSight = 7.5

interface BoundedListProps<Item> {
  label: string
  items: readonly Item[]
  itemKey(item: Item): string
  /** What one row holds, side by side. */
  children(item: Item): ReactNode
}

/** As high as its rows, up to a few; beyond them it scrolls, and only those in and near the view are on the page. */
export function BoundedList<Item>({ label, items, itemKey, children }: BoundedListProps<Item>) {
  return (
    <div
      className="-mx-2 flex flex-col [--row:36px] narrow:[--row:44px]"
      style={{ height: `calc(${Math.min(items.length, mostRowsInSight)} * var(--row))` }}
    >
      <LongList label={label} items={items} itemKey={itemKey}>
        {(item) => (
          <div className="has-row-controls flex h-(--row) items-center gap-2 rounded-6 px-2 hover:bg-sunken">{children(item)}</div>
        )}
      </LongList>
    </div>
  )
}

interface RemoveButtonProps {
  label: string
  disabled?: boolean
  onClick(): unknown
}

/** At the end of a row with the class `has-row-controls`. */
export function RemoveButton({ label, disabled, onClick }: RemoveButtonProps) {
  return (
    <RowControls className="ml-auto">
      <IconButton label={label} size="small" disabled={disabled} onClick={() => onClick()}>
        <X />
      </IconButton>
    </RowControls>
  )
}
