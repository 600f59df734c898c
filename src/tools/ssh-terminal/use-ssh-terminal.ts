import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { sshBridge } from './bridge'
import type { ConnectionRequest, ConnectionStart } from './connection/connection-form'
import { addressLabel } from './hosts/addresses'
import {
  deleteSshHost,
  insertSshHost,
  listSshHosts,
  markSshHostConnected,
  type SshHostChange,
  type SshHostRecord,
  updateSshHost,
} from './hosts/host-table'

/** The size of a terminal until its window has measured itself. */
const firstSize = { cols: 100, rows: 30 }

/** The saved hosts, and how they are connected to, changed and added. */
export function useSshTerminal(ctx: PluginContext) {
  const hosts = useLoad('hosts', listSshHosts, { onFailure: (failure) => ctx.log.error('host list failed', failure) })
  const [selectedId, setSelectedId] = useState<number | null>(null)
  /** What the dialog for a new connection begins with, while it is open. */
  const [dialog, setDialog] = useState<ConnectionStart | null>(null)

  const connectSshHost = async ({ label, hostId, ...request }: ConnectionRequest & { hostId?: number }) => {
    const title = label ?? addressLabel(request)
    await sshBridge().openInWindow({ ...request, label: title, ...firstSize })
    if (hostId !== undefined) void stampConnection(hostId)
    ctx.notify(`SSH 새 창 — ${title}`, 'success')
  }
  const connect = useAction(connectSshHost, { onFailure: (failure) => ctx.notify(`연결 실패: ${errorMessage(failure)}`, 'error') })

  async function stampConnection(hostId: number): Promise<void> {
    try {
      await markSshHostConnected(hostId)
      await hosts.refresh()
    } catch (failure) {
      ctx.log.warn('connection time not kept', failure)
    }
  }

  /** Null when the host can't seal it, and is then asked for at each connection. */
  async function wrapped({ auth }: ConnectionRequest): Promise<string | null> {
    try {
      return await sshBridge().wrapCredential(auth)
    } catch (failure) {
      ctx.log.warn('cred wrap failed (host 저장은 cred 없이 진행)', failure)
      return null
    }
  }

  async function saveHost(request: ConnectionRequest): Promise<void> {
    const { label, host, port, user, auth } = request
    const encrypted_credential = await wrapped(request)
    try {
      const id = await insertSshHost({ name: label ?? `${user}@${host}`, host, port, user, encrypted_credential, auth_method: auth.method })
      await hosts.refresh()
      setSelectedId(id)
    } catch (failure) {
      ctx.log.error('host save failed', failure)
    }
  }

  return {
    hosts,
    selectedId,
    select: setSelectedId,
    dialog,
    openDialog: (start: ConnectionStart = {}) => setDialog(start),
    closeDialog: () => setDialog(null),
    isConnecting: connect.isBusy,

    async addAndConnect(request: ConnectionRequest): Promise<void> {
      await saveHost(request)
      setDialog(null)
      await connect.run(request)
    },

    async connectSaved({ id, name, host, port, user, encrypted_credential }: SshHostRecord): Promise<void> {
      if (!encrypted_credential) {
        setDialog({ host, port, user })
        return
      }
      const [opened] = await Promise.allSettled([(async () => sshBridge().unwrapCredential(encrypted_credential))()])
      if (opened.status === 'fulfilled') {
        await connect.run({ label: name, host, port, user, auth: opened.value, hostId: id })
        return
      }
      ctx.notify(`자격증명 복호화 실패: ${errorMessage(opened.reason)}`, 'error')
      setDialog({ host, port, user })
    },

    async change(id: number, change: SshHostChange): Promise<void> {
      await updateSshHost(id, change)
      await hosts.refresh()
    },

    async remove({ id, name }: SshHostRecord): Promise<void> {
      if (!(await askConfirmation({ title: `"${name}" 을(를) 삭제할까요?`, confirmLabel: '삭제', variant: 'danger' }))) return
      await deleteSshHost(id)
      await hosts.refresh()
      setSelectedId(null)
    },
  }
}
