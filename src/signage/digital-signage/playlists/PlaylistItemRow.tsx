/*
 * Shows one item of a playlist with the controls to change, move or remove it. It keeps no state:
 * each control reports to the editor through a callback, and the new value comes back in `item`.
 * The transition is read by the index of the selected option, so the options must stay in the
 * order of `transitions`.
 */
import { ArrowDown, ArrowUp, X } from 'lucide-react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ToggleButton } from '~/foundation/kit/buttons/ToggleButton'
import { classes } from '~/foundation/kit/classes'
import { NumberField } from '~/foundation/kit/fields/NumberField'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { SignageMediaThumb } from '../pieces/SignageMediaThumb'
import { transitions } from '../records'
import { transitionLabels, type WorkingItem } from './items'

interface PlaylistItemRowProps {
  item: WorkingItem
  isFirst: boolean
  isLast: boolean
  /**
   * Gets only the fields that changed, which the editor lays over the item. A cleared time field
   * reports 1 second, the same as the field's minimum, so an item is not left without a time.
   */
  onChange(patch: Partial<WorkingItem>): void
  /**
   * -1 moves the item up and 1 moves it down. The button is disabled at the end of the list it
   * points to, by `isFirst` and `isLast`.
   */
  onMove(step: -1 | 1): void
  onRemove(): void
}

export function PlaylistItemRow({ item, isFirst, isLast, onChange, onMove, onRemove }: PlaylistItemRowProps) {
  // `asset` is absent when the content has been deleted. The row then stays, with a text in place
  // of the title and an image icon as its picture, so that the user can see the item and remove
  // it.
  const { asset, dwell_sec, transition, enabled } = item
  const title = asset?.title ?? '(삭제된 콘텐츠)'
  return (
    <li aria-label={title} className="flex flex-wrap items-center gap-x-3 gap-y-2 px-4 py-2">
      <div className={classes('flex min-w-0 grow basis-48 items-center gap-3', !enabled && 'opacity-50')}>
        <SignageMediaThumb
          url={asset?.url ?? ''}
          thumb_url={asset?.thumb_url}
          type={asset?.type ?? 'image'}
          className="h-10 w-16 shrink-0 rounded-6"
        />
        <div className="min-w-0">
          <p {...tooltip(title)} className="truncate font-medium text-ink">
            {title}
          </p>
          <p className="text-muted text-small">{asset?.type === 'video' ? '동영상' : '이미지'}</p>
        </div>
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <span {...tooltip('노출시간(초)')}>
          <NumberField
            actsAtOnce
            aria-label="노출시간(초)"
            className="w-22"
            unit="초"
            min={1}
            value={dwell_sec}
            onChange={(seconds) => onChange({ dwell_sec: seconds ?? 1 })}
          />
        </span>
        <SelectField
          aria-label="전환 효과"
          value={transition}
          onChange={(event) => onChange({ transition: transitions[event.target.selectedIndex] ?? 'fade' })}
        >
          {optionsOf(transitions.map((choice) => [choice, transitionLabels[choice]]))}
        </SelectField>
        <ToggleButton pressed={enabled} className="w-14 justify-center" onClick={() => onChange({ enabled: !enabled })}>
          {enabled ? '사용' : '꺼짐'}
        </ToggleButton>
        <span className="flex">
          <IconButton label="위로" disabled={isFirst} onClick={() => onMove(-1)}>
            <ArrowUp />
          </IconButton>
          <IconButton label="아래로" disabled={isLast} onClick={() => onMove(1)}>
            <ArrowDown />
          </IconButton>
          <IconButton label="제거" onClick={onRemove}>
            <X />
          </IconButton>
        </span>
      </div>
    </li>
  )
}
