/*
 * Shows the selected block's day and times, with controls for its playlist and priority and
 * buttons to copy or delete it. It holds no copy of the block: each control reports what is wanted
 * through a callback, and the new value comes back in the `block` prop. The times are text here,
 * as they are changed by dragging in the week.
 */
import { Copy } from 'lucide-react'
import { weekdayLabels } from '~/foundation/dates/labels'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import type { SignagePlaylistEntry } from '../../records'
import type { ScheduleBlock } from './blocks'
import { formatScheduleRange } from './times'

interface ScheduleBlockToolbarProps {
  block: ScheduleBlock
  playlists: readonly SignagePlaylistEntry[]
  /**
   * Carries just the field that changed, to be laid over the block. A priority field without a
   * number reports 0.
   */
  onPatch(patch: Partial<Pick<ScheduleBlock, 'playlist_id' | 'priority'>>): void
  /** To these weekdays; without any, beside the block on its own day. */
  onDuplicate(days: readonly number[]): void
  onDelete(): void
}

/**
 * Weekdays count from Sunday as 0. The lists may include the block's own day, because
 * `copiedToDays` leaves that one out: 평일 for a Tuesday block copies to the other four workdays.
 */
const copies = [
  { label: '평일', days: [1, 2, 3, 4, 5] },
  { label: '주말', days: [0, 6] },
  { label: '매일', days: [0, 1, 2, 3, 4, 5, 6] },
]

export function ScheduleBlockToolbar({ block, playlists, onPatch, onDuplicate, onDelete }: ScheduleBlockToolbarProps) {
  // The field needs an option for the value it holds. Without the extra one, a block whose
  // playlist is not listed would look as if it had another playlist.
  const isListed = playlists.some(({ _id }) => _id === block.playlist_id)
  return (
    <section aria-label="선택한 시간대" className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-1.5 narrow:basis-full">
      <p className="font-semibold text-ink">
        {weekdayLabels[block.day]} {formatScheduleRange(block.startMin, block.endMin)}
      </p>
      <SelectField
        aria-label="플레이리스트"
        className="max-w-44"
        value={block.playlist_id}
        onChange={(event) => onPatch({ playlist_id: event.target.value })}
      >
        {!isListed && <option value={block.playlist_id}>{playlists.length === 0 ? '플레이리스트 없음' : '(편성 없음)'}</option>}
        {optionsOf(playlists.map(({ _id, name }) => [_id, name]))}
      </SelectField>
      <span {...tooltip('우선순위 — 겹칠 때 높은 값 우선')} className="flex items-center gap-1.5 text-small text-soft">
        우선
        <NumberField
          actsAtOnce
          aria-label="우선순위"
          className="w-16"
          value={block.priority}
          onChange={(priority) => onPatch({ priority: priority ?? 0 })}
        />
      </span>
      <span className="flex items-center gap-1 whitespace-nowrap text-small text-soft">
        복제
        {copies.map(({ label, days }) => (
          <Button key={label} size="small" onClick={() => onDuplicate(days)}>
            {label}
          </Button>
        ))}
        <IconButton label="같은 요일에 복제" onClick={() => onDuplicate([])}>
          <Copy />
        </IconButton>
      </span>
      <Button variant="plain-danger" className="ml-auto" onClick={onDelete}>
        삭제
      </Button>
    </section>
  )
}
