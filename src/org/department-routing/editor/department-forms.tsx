/*
 * Connects the department dialog to stored drafts, with one form for a new department and one for
 * an existing one. Both save what stands in the draft, end that draft once the save has succeeded,
 * and then look whether a draft is still stored. If none is, the form closes; if one is, it stays
 * open. Closing by hand ends the draft without saving.
 */
import { useState } from 'react'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { readDraft } from '~/foundation/drafts/drafts'
import { useDraft } from '~/foundation/drafts/use-draft'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { type DepartmentRecord, newDepartmentDraft } from '../records'
import type { DepartmentSave } from '../use-departments'
import { DepartmentEditorDialog } from './DepartmentEditorDialog'

interface DepartmentFormProps {
  isSaving: boolean
  /** Answers whether it was saved. */
  onSave(department: DepartmentSave): Promise<boolean>
  onClose(): void
}

const newKey = 'department:new'

export function NewDepartmentForm({ isSaving, onSave, onClose }: DepartmentFormProps) {
  const [draft, setDraft, endDraft] = useDraft(newKey, newDepartmentDraft())
  /** What was changed while the department was created is still to be saved. */
  const [created, setCreated] = useState<DepartmentRecord>()
  const save = async () => {
    // A failed save returns here, with the draft untouched and the form still open.
    if (!(await onSave({ edited: draft, opened: created }))) return
    endDraft(draft)
    // A draft that remains holds edits made during the save. Remembering what was created locks
    // the slug and makes the next save an update, compared against these values, instead of a
    // second create.
    if (readDraft(newKey) === undefined) onClose()
    else setCreated(draft)
  }
  return (
    <DepartmentEditorDialog
      isNew={!created}
      draft={draft}
      isSaving={isSaving}
      onChange={(fields) => setDraft((before) => ({ ...before, ...fields }))}
      onClose={() => {
        endDraft()
        onClose()
      }}
      onSave={() => void save()}
    />
  )
}

export function DepartmentForm({ department, isSaving, onSave, onClose }: DepartmentFormProps & { department: DepartmentRecord }) {
  // The slug keeps the drafts of different departments apart.
  const key = `department:${department.slug}`
  const draft = useRecordDraft(key, department)
  const save = async () => {
    if (!(await onSave({ edited: draft.fields, opened: draft.opened }))) return
    // Hands over the changes as they stood when the save began, not those typed since.
    draft.end(draft.changes)
    if (readDraft(key) === undefined) onClose()
  }
  return (
    <DepartmentEditorDialog
      isNew={false}
      draft={draft.fields}
      notice={<DraftNotice draft={draft} />}
      isSaving={isSaving}
      onChange={draft.change}
      onClose={() => {
        draft.end()
        onClose()
      }}
      onSave={() => void save()}
    />
  )
}
