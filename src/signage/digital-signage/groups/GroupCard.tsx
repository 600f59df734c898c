/*
 * Shows one group and saves what it is to play as soon as the choice is complete. A choice lies
 * over the group's own assignment until its save has ended; then the group as it was passed in
 * shows again, changed or not. Choosing another kind alone sends nothing.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { isSame } from '~/foundation/edits/changed-fields'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { AssignmentFields, assignmentOf, isComplete } from '../pieces/AssignmentFields'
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
  /** The group goes on with what it plays until something of a new kind is chosen. */
  const isOpen = (chosen: SignageAssignment) => chosen.kind !== group.assignment.kind && !isComplete(chosen)
  // A choice that is still open waits for the user and not for the server, so the card is not
  // marked busy for it.
  const isSaving = pending !== undefined && !isOpen(pending)
  const assign = async (chosen: SignageAssignment) => {
    // Going back to what the group already has needs no request, but only while none is running.
    // With A stored and B on its way, choosing A again must be sent too, or B would win.
    if (!isSaving && isSame(assignmentOf(chosen), assignmentOf(group.assignment))) return setPending(undefined)
    setPending(chosen)
    // Emptying the drop-down of the group's present kind does not count as open: it is saved with
    // a null id.
    if (isOpen(chosen)) return
    // The id of the other kind is dropped only from what is sent; the pending choice keeps both.
    await onAssign(assignmentOf(chosen))
    // Compared by identity, so that an earlier save that ends late does not wipe out a newer
    // choice.
    setPending((current) => (current === chosen ? undefined : current))
  }
  return (
    <article aria-label={name} aria-busy={isSaving || undefined} className="rounded-8 border border-line py-2 pr-2 pl-4">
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
          actsAtOnce
          value={assignment}
          playlists={playlists}
          schedules={schedules}
          placeholders={placeholders}
          onChange={assign}
        />
      </div>
    </article>
  )
}
