import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { requireReadDates } from '~/foundation/kit/date-fields/unread-dates'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import { ErrorStrip, FormErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { readVaultEntry, type VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../../failure-text'
import { useVaultLock } from '../../lock/use-vault-lock'
import { getEntry, saveEntry } from '../../service'
import { EntryFields } from './EntryFields'
import { type EntryForm, emptyEntryForm, entryBodyOf, entryFormOf } from './entry-form'
import { sealPassword } from './seal-password'

interface VaultEntryEditorProps {
  /** Null for a new entry. */
  entryId: string | null
  /** Where a new entry goes; null or left out for no folder. */
  folderId?: string | null
  /** Gets the entry after a save, where the host's answer can be read. */
  onClose(isSaved?: boolean, saved?: VaultEntry): void
}

export function VaultEntryEditor({ entryId, folderId, onClose }: VaultEntryEditorProps) {
  const load = useLoad(entryId, getEntry, { errorText: vaultFailureText })
  if (entryId === null) return <EntryDialog entry={null} folderId={folderId} onClose={onClose} />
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

function EntryDialog({ entry, folderId, onClose }: EntryDialogProps) {
  const { config, ...keys } = useVaultLock()
  const [form, setForm] = useState<EntryForm>(entry ? entryFormOf(entry) : emptyEntryForm)
  const { run, isBusy, error } = useAction(
    async () => {
      requireReadDates()
      const sealed = form.password ? await sealPassword(form.password, { entry, isPersonal: form.isPersonal, keys, config }) : {}
      const body = { ...entryBodyOf(form), ...(folderId && { folderId }), ...sealed }
      onClose(true, readVaultEntry(await saveEntry(entry?._id ?? null, body)))
    },
    { inline: true, errorText: vaultFailureText },
  )
  const isReady = form.title.trim() !== ''
  const saveLabel = entry ? '저장' : '만들기'
  return (
    <Modal
      open
      size="lg"
      title={entry ? '항목 수정' : '새 비밀번호'}
      busy={isBusy}
      onClose={() => onClose()}
      footer={
        <>
          <Button disabled={isBusy} onClick={() => onClose()}>
            취소
          </Button>
          <Button variant="primary" busy={isBusy} disabled={!isReady} onClick={() => void run()}>
            {isBusy ? '저장 중…' : saveLabel}
          </Button>
        </>
      }
    >
      <EntryFields
        entry={entry}
        form={form}
        onChange={(patch) => setForm((before) => ({ ...before, ...patch }))}
        onSubmit={() => isReady && void run()}
      />
      {error && (
        <div className="mt-3">
          <FormErrorStrip text={error} />
        </div>
      )}
    </Modal>
  )
}
