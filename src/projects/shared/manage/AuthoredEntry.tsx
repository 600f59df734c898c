import { Check, Pencil, Trash2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { readDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { useRecordDraft } from '~/foundation/drafts/use-record-draft'
import { formatTimeAgo } from '~/foundation/format/time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { isCommandEnter } from '~/foundation/kit/fields/enter-key'
import { focusAtEnd } from '~/foundation/kit/fields/focus-at-end'
import { TextArea } from '~/foundation/kit/fields/TextArea'
import { consumeEscape } from '~/foundation/kit/layers/keys'
import { RowControls } from '~/foundation/kit/lists/RowControls'
import { useAppStore } from '~/foundation/store/app-store'
import { useProjectsT } from '../../texts/use-projects-t'
import type { TextEdit } from './entries'

interface AuthoredEntryProps {
  /** Of the text that is typed and not saved, as in `useDraft`. */
  draftKey: string
  entry: { body: string; author_tag: string; author_name: string; created_at?: string; edited: boolean }
  /** Before the author's name. */
  badge?: ReactNode
  /** Between the author's name and the time of writing. */
  detail?: string
  /** Stands in place of the body, and the entry offers nothing. */
  deletedText?: string
  /** Asked before a save. Where it is so, what was typed is handed back. */
  isOvertaken(edit: TextEdit): Promise<boolean>
  /** Gets the trimmed text when it differs from the body. A failure is shown, and the editing goes on. */
  onSave(text: string): Promise<unknown>
  onDelete(): void
  isDeleting: boolean
  /** Below the body. */
  children?: ReactNode
}

/** A list item that somebody wrote, and that only they can edit or delete. */
export function AuthoredEntry(props: AuthoredEntryProps) {
  const { draftKey, entry, badge, detail, deletedText, isOvertaken, onSave, onDelete, isDeleting, children } = props
  const t = useProjectsT()
  const [isEditing, setIsEditing] = useState(() => readDraft(draftKey) !== undefined)
  const isOwn = useAppStore((state) => entry.author_tag !== '' && state.settings?.user_tag === entry.author_tag)
  const writtenAt = useTimeText(() => formatTimeAgo(entry.created_at ?? ''))
  return (
    <li className="has-row-controls py-2">
      <div className="flex min-h-6 items-center gap-1 text-muted text-small">
        {badge}
        <span className="truncate font-medium text-ink">{entry.author_name}</span>
        <span className="mr-auto shrink-0">
          {detail && `· ${detail} `}· {writtenAt} {entry.edited && `(${t('projects.noteEdited')})`}
        </span>
        {isOwn && !isEditing && !deletedText && (
          <RowControls>
            <IconButton size="small" label={t('projects.noteEdit')} disabled={isDeleting} onClick={() => setIsEditing(true)}>
              <Pencil />
            </IconButton>
            <IconButton size="small" label={t('projects.noteDelete')} disabled={isDeleting} onClick={onDelete}>
              <Trash2 />
            </IconButton>
          </RowControls>
        )}
      </div>
      {isEditing ? (
        <EntryEditor draftKey={draftKey} body={entry.body} isOvertaken={isOvertaken} onSave={onSave} onDone={() => setIsEditing(false)} />
      ) : (
        <>
          <p className={deletedText ? 'text-muted italic' : 'whitespace-pre-wrap text-body'}>{deletedText ?? entry.body}</p>
          {children}
        </>
      )}
    </li>
  )
}

interface EntryEditorProps extends Pick<AuthoredEntryProps, 'draftKey' | 'isOvertaken' | 'onSave'> {
  body: string
  onDone(): void
}

function EntryEditor({ draftKey, body, isOvertaken, onSave, onDone }: EntryEditorProps) {
  const t = useProjectsT()
  // What was left half-written opens by itself, and takes the focus from nobody.
  const [wasLeft] = useState(() => readDraft(draftKey) !== undefined)
  const draft = useRecordDraft(draftKey, { body })
  const text = draft.fields.body.trim()
  const finish = () => {
    draft.end()
    onDone()
  }
  const save = useAction(async () => {
    if (!text) return
    if (text !== body) {
      if (await isOvertaken({ opened: draft.opened.body, text })) handBackDraft(draftKey, t('projects.noteOvertaken'))
      else await onSave(text)
    }
    finish()
  })
  return (
    <>
      <DraftNotice draft={draft} className="mb-1.5" />
      <TextArea
        ref={wasLeft ? undefined : focusAtEnd}
        rows={2}
        aria-label={t('projects.noteEdit')}
        value={draft.fields.body}
        readOnly={save.isBusy}
        onChange={(event) => draft.change({ body: event.target.value })}
        onKeyDown={(event) => {
          if (isCommandEnter(event)) void save.run()
          else if (consumeEscape(event) && !save.isBusy) finish()
        }}
      />
      <div className="mt-1.5 flex justify-end gap-1">
        <Button size="small" variant="plain" disabled={save.isBusy} onClick={finish}>
          {t('projects.noteCancel')}
        </Button>
        <Button size="small" icon={<Check size={14} />} busy={save.isBusy} disabled={!text} onClick={() => void save.run()}>
          {t('projects.noteSave')}
        </Button>
      </div>
    </>
  )
}
