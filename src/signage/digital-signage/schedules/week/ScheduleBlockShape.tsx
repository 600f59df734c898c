/*
 * Draws one placed block as a button laid over its day's column: top and height are shares of the
 * day, left and width come from its lane. It keeps no state. A click reports the selection, while
 * drags are read by the surrounding week from the data attributes.
 */
import { weekdayLabels } from '~/foundation/dates/labels'
import { classes } from '~/foundation/kit/classes'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { SignagePlaylistEntry } from '../../records'
import type { PlacedBlock } from './lanes'
import { playlistColor } from './playlist-colors'
import { formatScheduleRange, minutesOfDay } from './times'

interface ScheduleBlockShapeProps {
  block: PlacedBlock
  playlists: readonly SignagePlaylistEntry[]
  /** Decides whether there is room for the times. */
  gridHeight: number
  isSelected: boolean
  onSelect(): void
}

/**
 * In pixels; a block must be taller than this to show its times below the name.
 */
const twoLinesHeight = 30

/** A block on the week grid. `data-block` and `data-edge` tell the grid what the pointer took hold of. */
export function ScheduleBlockShape({ block, playlists, gridHeight, isSelected, onSelect }: ScheduleBlockShapeProps) {
  const { id, startMin, endMin, lane, lanes, playlist_id } = block
  // A block may name a playlist that is not in the list; it then gets this text and the grey
  // colour.
  const name = playlists.find(({ _id }) => _id === playlist_id)?.name ?? '(편성 없음)'
  const range = formatScheduleRange(startMin, endMin)
  const color = playlistColor(playlists, playlist_id)
  const share = (endMin - startMin) / minutesOfDay
  // In a grid 600 high, an hour takes 60 / 1440 of it, which is 25, and shows the name alone; an
  // hour and a half takes 37.5 and shows the times too.
  const hasRoom = share * gridHeight > twoLinesHeight
  return (
    <button
      type="button"
      data-block={id}
      aria-label={`${weekdayLabels[block.day]} ${range} ${name}`}
      aria-pressed={isSelected}
      {...tooltip(`${name} · ${range}`)}
      onClick={onSelect}
      className={classes(
        '@container absolute flex min-h-3.75 cursor-grab flex-col overflow-hidden rounded-4 inset-ring pt-px pr-0.5 pl-2 text-left text-caption leading-tight active:cursor-grabbing',
        color.fill,
        isSelected && 'z-5 ring-2 ring-accent',
      )}
      style={{
        top: `${(startMin / minutesOfDay) * 100}%`,
        height: `${share * 100}%`,
        left: `calc(${(lane / lanes) * 100}% + 2px)`,
        width: `calc(${100 / lanes}% - 4px)`,
      }}
    >
      <span className={classes('absolute inset-y-0 left-0 w-0.75', color.bar)} />
      <span className={classes('font-semibold narrow:whitespace-nowrap', !hasRoom && 'truncate')}>{name}</span>
      {hasRoom && <span className="wrap-normal @max-[34px]:hidden">{range}</span>}
      <span data-edge="top" className="absolute inset-x-0 top-0 h-2 cursor-ns-resize" />
      <span data-edge="bottom" className="absolute inset-x-0 bottom-0 h-2 cursor-ns-resize" />
    </button>
  )
}
