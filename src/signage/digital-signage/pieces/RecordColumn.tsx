/*
 * Draws a titled list column: a heading with an add button, and below it the loaded records or a
 * line of text when there are none. The caller owns both the load and the selection; the column
 * reads them and reports clicks through `onAdd` and `onSelect`. The heading and the add button
 * stand outside `Loaded`, so they are there whatever state the load is in.
 */
import { Plus } from 'lucide-react'
import { Loaded } from '~/foundation/async/Loaded'
import type { Load } from '~/foundation/async/use-load'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { LongList } from '~/foundation/kit/lists/LongList'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'

interface RecordColumnProps<Data, Item> {
  title: string
  addLabel: string
  onAdd(): void
  load: Load<Data>
  /**
   * Runs twice in a render that has rows, once for the empty check and once for the list, so it
   * should be cheap and free of side effects.
   */
  itemsOf(data: Data): readonly Item[]
  emptyText: string
  /** The small line below the name. */
  detailOf(item: Item): string
  /**
   * Compared with the `_id` of each row; when undefined, no row is marked as the current one.
   */
  selectedId: string | undefined
  onSelect(id: string): void
}

/** The left column of a tab whose records open beside it. */
export function RecordColumn<Data, Item extends { _id: string; name: string }>(props: RecordColumnProps<Data, Item>) {
  const { title, addLabel, onAdd, load, itemsOf, emptyText, detailOf, selectedId, onSelect } = props
  return (
    <>
      <div className="flex h-11 shrink-0 items-center justify-between border-line border-b pr-2.5 pl-5 narrow:h-12 narrow:pl-4">
        <h2 className="font-semibold text-ink text-reading">{title}</h2>
        <IconButton label={addLabel} onClick={onAdd}>
          <Plus />
        </IconButton>
      </div>
      <Loaded load={load}>
        {(data) =>
          itemsOf(data).length === 0 ? (
            <p className="px-5 py-2 text-muted narrow:px-4">{emptyText}</p>
          ) : (
            <LongList label={`${title} 목록`} items={itemsOf(data)} itemKey={({ _id }) => _id} focusable={false}>
              {(item) => (
                <ListRow
                  twoLines
                  active={item._id === selectedId}
                  aria-current={item._id === selectedId || undefined}
                  title={<span {...tooltip(item.name)}>{item.name}</span>}
                  metaElements={[detailOf(item)]}
                  onClick={() => onSelect(item._id)}
                />
              )}
            </LongList>
          )
        }
      </Loaded>
    </>
  )
}
