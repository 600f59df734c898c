/*
 * Edits a schedule's rules as blocks in a week, together with its default playlist. The rules in
 * the props are the source: they become blocks on each render, and a change turns all blocks back
 * into rules and hands them to `onChange`. Toolbar, keys and finished gestures all go through
 * `change`, which works on a ref to the latest blocks. Local state is just the selected id and the
 * playlist last chosen.
 */
import { useLayoutEffect, useRef, useState } from 'react'
import { classes } from '~/foundation/kit/classes'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { useEscape, useShortcuts } from '~/foundation/kit/layers/keys'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { NamedOptions } from '../../pieces/NamedOptions'
import type { SignagePlaylistEntry, SignageSchedule } from '../../records'
import { blocksToRules, copiedOnSameDay, copiedToDays, rulesToBlocks, type ScheduleBlock } from './blocks'
import { blocksAfter, type Gesture } from './gestures'
import { playlistColor } from './playlist-colors'
import { ScheduleBlockToolbar } from './ScheduleBlockToolbar'
import { WeekColumns } from './WeekColumns'

interface WeeklyScheduleGridProps {
  schedule: SignageSchedule
  playlists: readonly SignagePlaylistEntry[]
  /**
   * Holds one of the two fields, to be laid over the schedule.
   */
  onChange(change: Pick<SignageSchedule, 'rules'> | Pick<SignageSchedule, 'default_playlist_id'>): void
}

/**
 * As many as there are playlist colours; a ninth playlist would repeat the first one's dot.
 */
const legendSize = 8
/** The same for the toolbar and for what stands in its place, so that the week stays where it is when a block is pressed. */
const barHeight = 'flex h-10 items-center overflow-hidden @max-[39rem]:h-18 narrow:h-36!'
const takesText = 'input, textarea, [contenteditable="true"]'

export function WeeklyScheduleGrid({ schedule, playlists, onChange }: WeeklyScheduleGridProps) {
  // Rule `r1` for Monday and Tuesday gives `r1_1` and `r1_2`. The first change saves these as
  // rules of one day, whose ids stay as they are, so the selection still finds its block
  // afterwards.
  const blocks = rulesToBlocks(schedule.rules)
  // A gesture ends with the blocks of then, not with those of its press.
  const latestBlocks = useRef(blocks)
  // Runs after each render, so the ref returns to what the props say even if the parent did not
  // take over a change.
  useLayoutEffect(() => {
    latestBlocks.current = blocks
  })
  const [selectedId, select] = useState<string>()
  // What the next drawn block gets.
  const [lastPlaylistId, setLastPlaylistId] = useState<string>()
  const selected = blocks.find(({ id }) => id === selectedId)

  function change(next: (blocks: ScheduleBlock[]) => ScheduleBlock[]) {
    const changed = next(latestBlocks.current)
    // Set at once, so that a second change before the next render builds on this one and does not
    // undo it.
    latestBlocks.current = changed
    onChange({ rules: blocksToRules(changed) })
  }
  function remove(id: string) {
    change((current) => current.filter((block) => block.id !== id))
    // Ids can come back: after `b5`, the largest, is deleted, the next new block is `b5` again,
    // and a selection left behind would take hold of it.
    select(undefined)
  }
  function finish(gesture: Gesture) {
    // The first in the list stands in until a playlist is chosen, or when the chosen one is no
    // longer listed. With no playlists, drawing adds nothing, but moving and resizing still work.
    const playlist = playlists.find(({ _id }) => _id === lastPlaylistId) ?? playlists[0]
    const after = blocksAfter(latestBlocks.current, gesture, playlist?._id)
    if (!after) return
    change(() => after)
    // `blocksAfter` puts the new block last.
    if (gesture.kind === 'create') select(after.at(-1)?.id)
  }
  // Escape lets go of the block. The editor, which may hold unsaved changes, stays open.
  useEscape(true, () => select(undefined))
  useShortcuts((event) => {
    const isTyping = event.target instanceof Element && event.target.closest(takesText)
    // Tested before the default is prevented, so that both keys still delete text in fields and do
    // nothing here without a selection.
    if (!selected || isTyping || (event.key !== 'Delete' && event.key !== 'Backspace')) return
    event.preventDefault()
    remove(selected.id)
  })

  return (
    <div className="@container/week flex min-h-0 flex-1 flex-col">
      <div className="flex min-h-12 shrink-0 flex-wrap items-center gap-x-4 gap-y-1.5 px-4 py-2">
        <span {...tooltip('규칙에 맞는 시간대가 없을 때 재생')} className="flex items-center gap-1.5 text-small text-soft">
          기본 편성
          <SelectField
            aria-label="기본 편성"
            className="max-w-44"
            value={schedule.default_playlist_id ?? ''}
            onChange={(event) => onChange({ default_playlist_id: event.target.value || null })}
          >
            <NamedOptions none="없음(빈 화면)" items={playlists} chosen={schedule.default_playlist_id} />
          </SelectField>
        </span>
        <div className="@container @max-[52rem]/week:basis-full min-w-0 flex-1">
          <div className={barHeight}>
            {selected ? (
              <ScheduleBlockToolbar
                key={selected.id}
                block={selected}
                playlists={playlists}
                onPatch={(patch) => {
                  // A change of priority carries no playlist and leaves the remembered one alone.
                  if (patch.playlist_id) setLastPlaylistId(patch.playlist_id)
                  change((current) => current.map((block) => (block.id === selected.id ? { ...block, ...patch } : block)))
                }}
                onDuplicate={(days) =>
                  change((current) => (days.length > 0 ? copiedToDays(current, selected, days) : copiedOnSameDay(current, selected)))
                }
                onDelete={() => remove(selected.id)}
              />
            ) : (
              <Legend playlists={playlists} />
            )}
          </div>
        </div>
      </div>
      <WeekColumns
        timezone={schedule.timezone}
        blocks={blocks}
        playlists={playlists}
        selectedId={selectedId}
        onSelect={select}
        onGesture={finish}
      />
    </div>
  )
}

/**
 * Colours go by a playlist's place, so the whole list is passed for each dot, not the shortened
 * one.
 */
function Legend({ playlists }: Pick<WeeklyScheduleGridProps, 'playlists'>) {
  return (
    <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-0.5 text-muted text-small">
      <p>빈 곳을 끌어 편성 추가 · 블록을 끌어 이동 · 위/아래 끝을 끌어 시간 조절</p>
      {playlists.slice(0, legendSize).map(({ _id, name }) => (
        <span key={_id} className="flex min-w-0 max-w-40 items-center gap-1">
          <span className={classes('size-2 shrink-0 rounded-full', playlistColor(playlists, _id).bar)} />
          <span className="truncate">{name}</span>
        </span>
      ))}
    </div>
  )
}
