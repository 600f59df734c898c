/*
 * Lists the permissions in a manifest and lets the user allow or refuse them all together. It
 * neither stores the answer nor closes itself: both buttons call back, and the caller controls
 * open.
 */
import { ShieldCheck } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { useConfirmation } from '~/foundation/kit/dialogs/confirmation'
import { Modal } from '~/foundation/kit/dialogs/Modal'
import type { PluginManifest } from '~/foundation/plugins/manifest'
import { type PluginPermission, pluginPermissionTexts } from '~/foundation/plugins/requirement-labels'

interface PluginPermissionDialogProps {
  manifest: PluginManifest
  open: boolean
  /** The dialog waits for the promise; it stays when that fails. */
  onGrant(): Promise<void>
  onDeny(): void
}

/** Asks the user to allow what a plugin wants to do. */
export function PluginPermissionDialog({ manifest, open, onGrant, onDeny }: PluginPermissionDialogProps) {
  // The last callback is empty because nothing is left to do here after a success; in
  // PluginConsent the new grant removes the dialog.
  const { busy, confirm } = useConfirmation(open, onGrant, () => {})
  // Every way of closing the Modal counts as a refusal, and a click beside it does not close it.
  // The hint about the "more" menu is left out for a plugin with its own header, as the host then
  // shows no such menu.
  return (
    <Modal
      open={open}
      onClose={onDeny}
      icon={<ShieldCheck size={18} />}
      title={manifest.name}
      description="이 플러그인이 다음 권한을 요청합니다."
      showCloseButton={false}
      closeOnBackdrop={false}
      footer={
        <>
          <Button onClick={onDeny}>거부</Button>
          <Button autoFocus variant="primary" busy={busy} onClick={confirm}>
            허용
          </Button>
        </>
      }
    >
      {manifest.permissions.length > 0 && (
        <ul className="mb-3 divide-y divide-line rounded-8 border border-line">
          {manifest.permissions.map((permission) => (
            <PermissionRow key={permission} permission={permission} />
          ))}
        </ul>
      )}
      <p className="text-muted text-small">
        {!manifest.customHeader && '권한은 플러그인 상단의 더보기 → 권한 회수 에서 언제든 회수할 수 있습니다. '}
        플러그인 버전이 변경되어 권한 요청이 늘어나면 다시 동의해야 합니다.
      </p>
    </Modal>
  )
}

/**
 * Each permission needs an entry in pluginPermissionTexts, since taking title and description from
 * undefined would throw.
 */
function PermissionRow({ permission }: { permission: PluginPermission }) {
  const { title, description } = pluginPermissionTexts[permission]
  return (
    <li className="flex items-start gap-3 px-3 py-2">
      <div className="min-w-0 flex-1">
        <div className="font-semibold text-ink">{title}</div>
        <div className="text-small text-soft">{description}</div>
      </div>
      <code className="shrink-0 text-caption text-muted leading-5">{permission}</code>
    </li>
  )
}
