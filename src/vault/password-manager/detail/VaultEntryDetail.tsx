/*
 * Loads one entry and shows it in a dialog with tabs for its overview, permissions and audit log.
 * The outer component handles loading and failure; the inner one starts only with an entry in
 * hand, so its hooks can rely on the id. The secret and the removal live above the tabs, which
 * lets their errors show on whichever tab is open. Changes are reported to the caller, which also
 * decides what follows an edit.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { Button } from '~/foundation/kit/buttons/Button'
import { ConfirmDialog } from '~/foundation/kit/dialogs/ConfirmDialog'
import { PageDialog } from '~/foundation/kit/dialogs/PageDialog'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ErrorState, ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { UnderlinedTabs } from '~/foundation/kit/tabs/UnderlinedTabs'
import type { VaultEntry } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../../failure-text'
import { useSecret } from '../../secrets/use-secret'
import { deleteEntry, getEntry } from '../../service'
import { VaultPermissionList } from '../sharing/VaultPermissionList'
import { EntryOverview } from './EntryOverview'
import { VaultAuditList } from './VaultAuditList'

type Tab = 'overview' | 'permissions' | 'audit'

const tabs: { key: Tab; label: string }[] = [
  { key: 'overview', label: '개요' },
  { key: 'permissions', label: '권한·공유' },
  { key: 'audit', label: '감사 로그' },
]

/**
 * Kept outside the component so that useSecret gets the same object on every render.
 */
const secretTexts = { missing: 'no cipher returned', failure: vaultFailureText }
/**
 * Shared by the loading dialog and the loaded one, so the frame keeps its size when the entry
 * arrives.
 */
const size = 'h-130 max-h-full w-150'

interface VaultEntryDetailProps {
  /** To be mounted anew for another one, so that nothing revealed stays. */
  entryId: string
  onClose(): void
  /**
   * Only asks for the editor; the dialog does not close itself when this is called.
   */
  onEdit(): void
  /** The entry or its permissions have changed. */
  onChanged(): void
}

export function VaultEntryDetail({ entryId, ...handlers }: VaultEntryDetailProps) {
  const { data: entry, error, isLoading, reload } = useLoad(entryId, getEntry, { errorText: vaultFailureText })
  // Checked before the error and the loading flag: once there is an entry it stays on the page,
  // even if a later reload is running or has failed.
  if (entry) return <LoadedDetail entry={entry} {...handlers} />
  return (
    <PageDialog title="비밀번호" size={size} onClose={handlers.onClose}>
      {isLoading ? <Loading /> : <ErrorState title={error ?? '항목을 찾을 수 없습니다.'} onRetry={() => void reload()} />}
    </PageDialog>
  )
}

/**
 * The caller's level decides the actions: 'edit' gives the edit button, 'manage' gives that and
 * the delete button, and other levels get neither.
 */
function LoadedDetail({ entry, onClose, onEdit, onChanged }: Omit<VaultEntryDetailProps, 'entryId'> & { entry: VaultEntry }) {
  const { _id: id, title, username, url, tags, myLevel } = entry
  const [tab, setTab] = useState<Tab>('overview')
  const [isRemoving, setRemoving] = useState(false)
  // Held here and not in EntryOverview, because choosing another tab unmounts the overview.
  const secret = useSecret(id, secretTexts)
  const removal = useAction(
    async () => {
      // The order matters: a failed deletion throws here, so the caller is not told of a change
      // and the dialog stays open to show the error. After a success the caller hears of the
      // change before the dialog closes.
      await deleteEntry(id)
      onChanged()
      onClose()
    },
    { inline: true, errorText: vaultFailureText },
  )
  // There is one strip for both, and a failed removal goes before a failed secret.
  const error = removal.error ?? secret.error
  // Empty parts drop out together with their separator: 'root' with no url gives 'root', and with
  // neither the result is '', which hides the line.
  const account = [username, url].filter(Boolean).join(' · ')
  return (
    <PageDialog
      title={title}
      size={size}
      onClose={onClose}
      actions={
        <>
          {(myLevel === 'edit' || myLevel === 'manage') && (
            <Button variant="plain" size="small" icon={<Pencil size={14} />} onClick={onEdit}>
              수정
            </Button>
          )}
          {myLevel === 'manage' && (
            <Button variant="plain-danger" size="small" icon={<Trash2 size={14} />} onClick={() => setRemoving(true)}>
              삭제
            </Button>
          )}
        </>
      }
    >
      {(account || tags.length > 0) && (
        <div className="flex shrink-0 flex-wrap items-center gap-x-2 gap-y-1 px-5 pt-3 narrow:px-4">
          {account && <p className="max-w-full select-text truncate text-soft">{account}</p>}
          {tags.map((tag) => (
            <Tag key={tag} className="max-w-full truncate">
              {tag}
            </Tag>
          ))}
        </div>
      )}
      <div className="shrink-0 border-line border-b px-5 narrow:px-4">
        <UnderlinedTabs label="항목" items={tabs} selected={tab} onSelect={setTab} />
      </div>
      <div className="flex min-h-0 flex-1 flex-col gap-3 overflow-y-auto p-5 narrow:p-4">
        {error && <ErrorStrip text={error} />}
        {tab === 'overview' && <EntryOverview entry={entry} secret={secret} />}
        {tab === 'permissions' && <VaultPermissionList entry={entry} onChanged={onChanged} />}
        {tab === 'audit' && <VaultAuditList entryId={id} />}
      </div>
      <ConfirmDialog
        open={isRemoving}
        onClose={() => setRemoving(false)}
        variant="danger"
        title={`"${title}" 을(를) 휴지통으로 보낼까요?`}
        confirmLabel="삭제"
        onConfirm={() => removal.run()}
      />
    </PageDialog>
  )
}
