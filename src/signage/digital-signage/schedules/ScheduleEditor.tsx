/*
 * Edits one weekly schedule: its name in the title and its time slots in the grid. Both write to
 * one draft, which is kept under a key of the schedule's id and stays separate from the saved
 * record. Saving merges the draft into the newest schedule on the server, hands the answer to the
 * parent and then settles the draft. A preview can be opened from the draft at any time, without
 * saving it first.
 */
import { Play, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { TextField } from '~/foundation/kit/fields/TextField'
import { DetailPanel } from '~/foundation/kit/page/DetailPanel'
import type { PluginContext } from '~/foundation/plugins/context'
import { useIsNarrow } from '~/foundation/window/viewport'
import { newestOf } from '../pieces/newest-of'
import { tellsFailure } from '../pieces/notices'
import { useKeptEdit } from '../pieces/use-kept-edit'
import { PlaylistPreview } from '../playlists/PlaylistPreview'
import type { SignagePlaylistEntry, SignageSchedule } from '../records'
import { signageApi } from '../service'
import { mergeSchedule, scheduleDraftKey } from './merge-schedule'
import { type NowPlaying, previewNow } from './preview-now'
import { WeeklyScheduleGrid } from './week/WeeklyScheduleGrid'

interface ScheduleEditorProps {
  schedule: SignageSchedule
  playlists: readonly SignagePlaylistEntry[]
  ctx: PluginContext
  isDeleting: boolean
  /** Gets the name as it stands in the field. */
  onDelete(name: string): void
  /**
   * Gets the schedule as the server answered, which may contain a colleague's changes besides
   * those made here.
   */
  onSaved(schedule: SignageSchedule): void
}

export function ScheduleEditor({ schedule, playlists, ctx, isDeleting, onDelete, onSaved }: ScheduleEditorProps) {
  const isNarrow = useIsNarrow()
  // The merge function is the same one that saving uses, so a kept draft and a save follow the
  // same rules.
  const edit = useKeptEdit(scheduleDraftKey(schedule._id), schedule, mergeSchedule)
  const { opened, edited: draft, isChanged } = edit
  // Filled by the preview and shown beside the name; an empty text hides it.
  const [activeLabel, setActiveLabel] = useState('')
  // The preview is open exactly while this is set, and closing it sets undefined.
  const [playing, setPlaying] = useState<NowPlaying>()
  // Applies the patch to the draft as it is at that moment, so that a change of the name and one
  // of the grid in quick succession do not undo each other.
  const change = (patch: Partial<SignageSchedule>) => edit.change((now) => ({ ...now, ...patch }))

  // The draft is the one from when the save began, so the merge and the settling below speak of
  // the same text, even if the user types on while the server answers.
  const save = useAction(async () => {
    // Fetched right before the update, because the merge needs three states: as opened, as edited
    // and as it is now. Without it, the update would overwrite what others saved since the
    // schedule was opened.
    const newest = await newestOf(opened, signageApi.listSchedules)
    const answer = await signageApi.updateSchedule(mergeSchedule(opened, draft, newest))
    onSaved(answer)
    // Comes after the update, so a failed save throws before it and leaves the draft and the label
    // alone.
    edit.saved(draft, answer)
    setActiveLabel('')
    ctx.notify('스케줄 저장됨 — 배정된 화면에 곧 반영됩니다', 'success')
  }, tellsFailure(ctx))
  // The result is either a text, which says in a notice why there is nothing to show, or what the
  // preview needs to play.
  const preview = useAction(async () => {
    const found = await previewNow(draft, setActiveLabel)
    if (typeof found === 'string') ctx.notify(found, 'info')
    else setPlaying(found)
  }, tellsFailure(ctx))

  return (
    <DetailPanel
      label="스케줄 편집"
      title={
        <span className="flex items-center gap-2">
          <TextField
            aria-label="스케줄 이름"
            className="w-56 min-w-0 shrink"
            value={draft.name}
            onChange={(event) => change({ name: event.target.value })}
          />
          {activeLabel && (
            <span role="status" className="min-w-0 truncate font-normal text-emerald-700 text-small">
              {activeLabel}
            </span>
          )}
        </span>
      }
      actions={
        <span className="flex items-center gap-1.5 narrow:gap-0.5">
          {isNarrow ? (
            <IconButton label="지금 미리보기" disabled={preview.isBusy} onClick={() => preview.run()}>
              <Play />
            </IconButton>
          ) : (
            <Button icon={<Play size={14} />} busy={preview.isBusy} onClick={() => preview.run()}>
              지금 미리보기
            </Button>
          )}
          <Button variant="primary" busy={save.isBusy} disabled={!isChanged} onClick={() => save.run()}>
            저장
          </Button>
          <IconButton label="삭제" disabled={isDeleting} onClick={() => onDelete(draft.name)}>
            <Trash2 />
          </IconButton>
        </span>
      }
    >
      <div className="flex h-full flex-col">
        <DraftNotice draft={edit.notice} className="mx-4 mt-3" />
        <WeeklyScheduleGrid schedule={draft} playlists={playlists} onChange={change} />
      </div>
      {playing && <PlaylistPreview {...playing} onClose={() => setPlaying(undefined)} />}
    </DetailPanel>
  )
}
