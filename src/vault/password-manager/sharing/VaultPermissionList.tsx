/*
 * Shows who may reach a vault entry and lets a manager revoke or add permissions. The list is
 * loaded by entry id, and the answer also carries the owner and whether the viewer may manage;
 * without that right neither the revoke buttons nor the share form appear. Revoking goes through a
 * confirmation that holds the chosen permission, while adding is left to VaultShareForm. Both ways
 * end in the same step, which tells the parent and then loads the list again.
 */
import { Plus, X } from 'lucide-react'
import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { formatDateNumeric } from '~/foundation/format/time'
import { Button } from '~/foundation/kit/buttons/Button'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { ConfirmDialog } from '~/foundation/kit/dialogs/ConfirmDialog'
import { Tag } from '~/foundation/kit/marks/Tag'
import { ErrorState, ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { shortUserTag } from '~/foundation/people/user-tag'
import { tellApart, withKey } from '~/foundation/text/tell-apart'
import type { VaultEntry, VaultPermission } from '~/platform/bridge/tool-records/passwords'
import { vaultFailureText } from '../../failure-text'
import { listPermissions, passwordBridge } from '../../service'
import { VaultShareForm } from './VaultShareForm'

/**
 * An empty label falls through to the id, and an empty id to the fixed text, so a row has some
 * name in any case.
 */
const nameOf = ({ principalLabel, principalId }: VaultPermission) => principalLabel || principalId || '(everyone)'
const tagOf = ({ principalId }: VaultPermission) => shortUserTag(principalId)

interface VaultPermissionListProps {
  entry: VaultEntry
  onChanged(): void
}

export function VaultPermissionList({ entry, onChanged }: VaultPermissionListProps) {
  const { data, error, reload } = useLoad(entry._id, listPermissions, { errorText: (failure) => vaultFailureText(failure) || '오류' })
  const [isSharing, setSharing] = useState(false)
  // The permission waiting for confirmation; null keeps the dialog closed.
  const [revoked, setRevoked] = useState<VaultPermission | null>(null)
  // Returns the promise of the reload, so that a caller can wait until the list is fresh. The
  // parent is told first and does not wait for it.
  const changed = () => {
    onChanged()
    return reload()
  }
  // The server needs both ids, that of the entry and that of the permission. If the call is
  // rejected, the next step is skipped: the parent hears nothing, and the list stays with the
  // error above it.
  const revocation = useAction(
    async ({ _id }: VaultPermission) => {
      await passwordBridge().permissions.revoke(entry._id, _id)
      await changed()
    },
    { inline: true, errorText: vaultFailureText },
  )
  // A failed load takes over the whole view only while there is no data. If a later reload fails
  // with the old list still at hand, the error goes into the strip above it instead. Hooks must
  // stay above this early return.
  if (!data) return error === undefined ? <Loading /> : <ErrorState title={error} onRetry={() => void reload()} />

  const { owner, permissions, canManage } = data
  // A failed revocation takes precedence over a failed load, as there is one strip for both.
  const failure = revocation.error ?? error
  // Worked out over the whole list, because two principals can bear the same name. The row and the
  // confirmation use the same label, so the user confirms exactly what was clicked.
  const tagOfNamesake = tellApart(permissions, nameOf, tagOf)
  const labelOf = (permission: VaultPermission) => withKey(nameOf(permission), tagOfNamesake(permission))
  return (
    <>
      {failure && <ErrorStrip text={failure} />}
      <ul aria-label="권한" className="divide-y divide-line">
        <li className="flex min-h-10 items-center gap-2.5">
          <Tag tone="indigo">OWNER</Tag>
          <span className="min-w-0 flex-1 truncate text-ink">{owner.principalLabel}</span>
          <span className="text-muted text-small">manage</span>
        </li>
        {permissions.map((permission) => (
          <RowBoundary key={permission._id} as="li" record={permission}>
            <PermissionRow
              permission={permission}
              label={labelOf(permission)}
              onRevoke={canManage ? () => setRevoked(permission) : undefined}
            />
          </RowBoundary>
        ))}
      </ul>
      {canManage && !isSharing && (
        <Button className="self-start" icon={<Plus size={14} />} onClick={() => setSharing(true)}>
          권한 추가
        </Button>
      )}
      {canManage && isSharing && (
        <VaultShareForm
          entry={entry}
          onCancel={() => setSharing(false)}
          onSaved={() => {
            // The form closes at once and does not wait for the reload, so the new permission
            // appears a moment later.
            setSharing(false)
            void changed()
          }}
        />
      )}
      <ConfirmDialog
        open={revoked !== null}
        onClose={() => setRevoked(null)}
        variant="danger"
        title={`"${revoked && labelOf(revoked)}" 권한을 취소할까요?`}
        confirmLabel="권한 취소"
        cancelLabel="닫기"
        onConfirm={() => revoked && revocation.run(revoked)}
      />
    </>
  )
}

interface PermissionRowProps {
  permission: VaultPermission
  label: string
  onRevoke?(): void
}

/**
 * Without onRevoke the row has no button, which is how it looks to someone who cannot manage the
 * entry. An expiry is appended to the level after "~"; a permission without one shows the level
 * alone.
 */
function PermissionRow({ permission, label, onRevoke }: PermissionRowProps) {
  const { principalType, level, expiresAt } = permission
  return (
    <li className="flex min-h-10 items-center gap-2.5">
      <Tag>{principalType}</Tag>
      <span className="min-w-0 flex-1 truncate text-ink">{label}</span>
      <span className="text-muted text-small">
        {level}
        {expiresAt && ` ~${formatDateNumeric(new Date(expiresAt))}`}
      </span>
      {onRevoke && (
        <IconButton size="small" label="취소" aria-label={`${label} 권한 취소`} onClick={onRevoke}>
          <X />
        </IconButton>
      )}
    </li>
  )
}
