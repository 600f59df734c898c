import { StickyNote, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useDraft } from '~/foundation/drafts/use-draft'
import { Button } from '~/foundation/kit/buttons/Button'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { ProjectNote } from '~/platform/bridge/tool-records/projects'
import { projectsApi } from '../service'
import { AuthoredEntry } from '../shared/manage/AuthoredEntry'
import { type Entries, useEntries } from '../shared/manage/entries'
import { InfoSection } from '../shared/manage/InfoAside'
import { useProjectsT } from '../texts/use-projects-t'

type Notes = Entries<ProjectNote>

/** Give it the code as its `key` too, so that what one project's notes are doing says nothing of the next. */
export function ProjectNotes({ code }: { code: string }) {
  const t = useProjectsT()
  const notes = useEntries('notes', code, projectsApi.notes.list)
  const [draft, setDraft, endDraft] = useDraft(`project-note:${code}`, '')
  const text = draft.trim()
  const add = useAction(async () => {
    if (!text) return
    const note = await projectsApi.notes.create(code, text)
    notes.update((list) => [note, ...list.filter(({ id }) => id !== note.id)])
    endDraft(draft)
  })

  return (
    <InfoSection title={t('projects.notes')} icon={<StickyNote size={14} />} note={notes.data?.length || undefined}>
      <TextArea
        rows={2}
        aria-label={t('projects.notes')}
        placeholder={t('projects.notePlaceholder')}
        value={draft}
        onChange={(event) => setDraft(event.target.value)}
        onKeyDown={(event) => {
          if (isCommandEnter(event)) void add.run()
        }}
      />
      <div className="my-1.5 flex justify-end">
        <Button size="small" busy={add.isBusy} disabled={!text} onClick={() => void add.run()}>
          {t(add.isBusy ? 'projects.noteAdding' : 'projects.noteAdd')}
        </Button>
      </div>
      <NoteList notes={notes} />
    </InfoSection>
  )
}

function NoteList({ notes }: { notes: Notes }) {
  const t = useProjectsT()
  if (notes.isLoading) return <Loading text={t('projects.loading')} />
  if (notes.error !== undefined)
    return <ErrorStrip text={`${t('projects.noteLoadError')} — ${notes.error}`} onRetry={() => void notes.reload()} />
  if (!notes.data?.length) {
    return (
      <div className="py-4 text-center text-muted text-small">
        <p className="font-medium text-soft">{t('projects.noteEmpty')}</p>
        <p>{t('projects.noteEmptyDesc')}</p>
      </div>
    )
  }
  return (
    <ul className="divide-y divide-well">
      {notes.data.map((note) => (
        <ProjectNoteItem key={note.id} note={note} notes={notes} />
      ))}
    </ul>
  )
}

function ProjectNoteItem({ note, notes }: { note: ProjectNote; notes: Notes }) {
  const { update } = notes
  const t = useProjectsT()
  const [isConfirming, setIsConfirming] = useState(false)
  const remove = useAction(async () => {
    await projectsApi.notes.remove(note)
    update((list) => list.filter(({ id }) => id !== note.id))
  })

  async function save(text: string) {
    const saved = await projectsApi.notes.update(note, text)
    update((list) => list.map((other) => (other.id === note.id ? saved : other)))
  }

  async function confirmRemoval() {
    await remove.run()
    setIsConfirming(false)
  }

  return (
    <AuthoredEntry
      draftKey={`project-note-edit:${note.id}`}
      entry={note}
      isOvertaken={(edit) => notes.isOvertaken(note.id, edit)}
      onSave={save}
      onDelete={() => setIsConfirming(true)}
      isDeleting={remove.isBusy}
    >
      {isConfirming && (
        <div role="alert" className="mt-1.5 flex flex-wrap items-center justify-end gap-1 text-small">
          <span className="mr-auto text-rose-700">{t('projects.noteDeleteConfirm')}</span>
          <Button size="small" variant="plain" onClick={() => setIsConfirming(false)}>
            {t('projects.noteCancel')}
          </Button>
          <Button size="small" variant="danger" icon={<Trash2 size={14} />} busy={remove.isBusy} onClick={() => void confirmRemoval()}>
            {t('projects.noteDelete')}
          </Button>
        </div>
      )}
    </AuthoredEntry>
  )
}
