import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { AssignmentFields, assignmentOf } from '../pieces/AssignmentFields'
import type { SignageAssignment, SignageDisplayGroup } from '../records'

interface GroupCardProps {
  group: SignageDisplayGroup
  playlists: readonly { _id: string; name: string }[]
  schedules: readonly { _id: string; name: string }[]
  /** Saves at once; ends when it is saved or has failed. */
  onAssign(assignment: SignageAssignment): Promise<unknown>
  onDelete(): void
}

const placeholders = { playlist: '선택…', schedule: '선택…' }

export function GroupCard({ group, playlists, schedules, onAssign, onDelete }: GroupCardProps) {
  const { name, display_count } = group
  /** What was chosen last, until the group has it. After a failure the group shows its former one again. */
  const [pending, setPending] = useState<SignageAssignment>()
  const assignment = pending ?? group.assignment
  const assign = async (chosen: SignageAssignment) => {
    setPending(chosen)
    await onAssign(chosen)
    setPending((current) => (current === chosen ? undefined : current))
  }
  return (
    <article aria-label={name} aria-busy={pending !== undefined || undefined} className="rounded-8 border border-line py-2 pr-2 pl-4">
      <div className="flex items-center gap-2">
        <h3 {...tooltip(name)} className="truncate font-semibold text-ink">
          {name}
        </h3>
        <p className="shrink-0 text-muted text-small">{display_count}개 화면</p>
        <IconButton label="삭제" className="ml-auto" onClick={onDelete}>
          <Trash2 />
        </IconButton>
      </div>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1 pb-1.5">
        <span className="text-muted text-small">편성</span>
        <AssignmentFields
          value={assignment}
          playlists={playlists}
          schedules={schedules}
          placeholders={placeholders}
          onChange={(changed) => assign(changed.kind === assignment.kind ? assignmentOf(changed) : unchosen(changed.kind))}
        />
      </div>
    </article>
  )
}

/** A new kind is saved before anything of that kind is chosen. */
const unchosen = (kind: SignageAssignment['kind']): SignageAssignment => ({ kind, playlist_id: null, schedule_id: null })
