/*
 * Edits an existing entry or creates a new one in a modal. The outer component loads the entry,
 * and the inner one keeps only the changes against the values it opened with, as a draft in
 * memory. The form is those opened values with the changes laid over them, and a save is given
 * both. Ending the draft comes after a successful save or a decision to drop it. Copied generator
 * passwords are tracked apart, since they may exist nowhere in the form.
 */
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { DraftNotice } from '~/foundation/drafts/DraftNotice'
import { useDraftInMemory } from '~/foundation/drafts/use-draft'
import { changedFields } from '~/foundation/edits/changed-fields'
import { Button } from '~/foundation/kit/buttons/Button'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import { requireReadFields } from '~/foundation/kit/fields/unread-fields'
import { ErrorStrip, FormErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../../failure-text'
import { useVaultLock } from '../../lock/use-vault-lock'
import { vaultDrafts } from '../../lock/vault-lock'
import { getEntry } from '../../service'
import { EntryFields } from './EntryFields'
import { type EntryForm, emptyEntryForm, entryFormOf } from './entry-form'
import { saveEntryForm } from './save-entry'

interface VaultEntryEditorProps {
  /** Null for a new entry. */
  entryId: string | null
  /** Where a new entry goes; null or left out for no folder. */
  folderId?: string | null
  /** Gets the entry after a save, where the host's answer can be read. */
  onClose(isSaved?: boolean, saved?: VaultEntry): void
}

export function VaultEntryEditor({ entryId, folderId, onClose }: VaultEntryEditorProps) {
  // Hooks must run in the same order on every render, so this is called for a new entry too, with
  // null as its key. The check for null comes next and does not look at the result.
  const load = useLoad(entryId, getEntry, { errorText: vaultFailureText })
  if (entryId === null) return <EntryDialog entry={null} folderId={folderId} onClose={onClose} />
  // The dialog mounts only with loaded data, so its fields never start out empty for an existing
  // entry. No folder is passed along here, as folderId is for new entries.
  if (load.data) return <EntryDialog entry={load.data} onClose={onClose} />
  return (
    <Modal open size="lg" title="항목 수정" onClose={() => onClose()}>
      <div className="h-40">{load.error ? <ErrorStrip text={load.error} onRetry={() => void load.reload()} /> : <Loading />}</div>
    </Modal>
  )
}

interface EntryDialogProps extends Pick<VaultEntryEditorProps, 'folderId' | 'onClose'> {
  entry: VaultEntry | null
}

/** What is typed here lasts while the vault is open, and only in memory; closing the dialog drops it, so that is asked about. */
function EntryDialog({ entry, folderId, onClose }: EntryDialogProps) {
  // Everything of the lock except config is passed to the save as keys.
  const { config, ...keys } = useVaultLock()
  const entryId = entry?._id ?? null
  const opened = entry ? entryFormOf(entry) : emptyEntryForm
  // The key ends in the entry's id, or in 'new'. All new entries therefore share one draft,
  // whichever folder they were started in.
  const [changes, setChanges, endChanges, notice] = useDraftInMemory<Partial<EntryForm>>(`${vaultDrafts}entry:${entryId ?? 'new'}`, {})
  // Changes win over the opened values: an entry opened with the title 'Mail' and changes of {
  // title: 'Post' } shows 'Post' and keeps the other fields.
  const form = { ...opened, ...changes }
  const hasChanges = Object.keys(changes).length > 0
  /** A password of the generator was copied, maybe to a website that now has it. */
  const [isTaken, setTaken] = useState(false)

  const { run, isBusy, error } = useAction(
    async () => {
      // Runs before anything is sent, so an error thrown here stops the save and appears in the
      // dialog.
      requireReadFields()
      const saved = await saveEntryForm({ entryId, folderId, opened, form, keys, config })
      // Reached only when the save succeeded. After a failure the draft and the dialog both
      // remain, and the user can try again.
      endChanges()
      onClose(true, saved)
    },
    { inline: true, errorText: vaultFailureText },
  )
  const drop = () => {
    // The draft outlives the dialog, so closing alone would bring the same text back the next time
    // this key is opened.
    endChanges()
    onClose()
  }
  const askToDrop = async () => {
    const question = { title: '저장하지 않은 내용을 버릴까요?', description: '입력하거나 생성한 비밀번호는 다시 볼 수 없습니다.' }
    // A copied password counts as a loss even when no field was changed. With neither, the dialog
    // closes without a question.
    const isLoss = hasChanges || isTaken
    if (!isLoss || (await askConfirmation({ ...question, confirmLabel: '버리기', variant: 'danger' }))) drop()
  }
  // A title of blanks alone does not count. This guards both the button and Enter in the title
  // field.
  const isReady = form.title.trim() !== ''
  const save = async () => {
    const question = {
      title: '복사한 비밀번호 없이 저장할까요?',
      description: '생성해서 복사한 비밀번호가 비밀번호 칸에 없습니다. 저장한 뒤에는 다시 볼 수 없습니다.',
      confirmLabel: '비밀번호 없이 저장',
    }
    // Asks only when a generated password was copied and the password field is empty. Declining
    // returns before run, so the dialog stays open with everything typed. With any password in the
    // field, the save goes ahead unasked.
    if (isTaken && !form.password && !(await askConfirmation(question))) return
    await run()
  }
  const saveLabel = entry ? '저장' : '만들기'
  return (
    <Modal
      open
      size="lg"
      title={entry ? '항목 수정' : '새 비밀번호'}
      busy={isBusy}
      onClose={() => void askToDrop()}
      footer={
        <>
          <Button disabled={isBusy} onClick={drop}>
            취소
          </Button>
          <Button variant="primary" busy={isBusy} disabled={!isReady} onClick={() => void save()}>
            {isBusy ? '저장 중…' : saveLabel}
          </Button>
        </>
      }
    >
      <DraftNotice className="mb-3" draft={notice} />
      <EntryFields
        entry={entry}
        form={form}
        onChange={(patch) => setChanges((before) => changedFields(opened, { ...opened, ...before, ...patch }))}
        onTaken={() => setTaken(true)}
        onSubmit={() => isReady && void save()}
      />
      {error && (
        <div className="mt-3">
          <FormErrorStrip text={error} />
        </div>
      )}
    </Modal>
  )
}
