import { useState } from 'react'
import { useAction } from '~/foundation/async/use-action'
import { useLoad } from '~/foundation/async/use-load'
import { askConfirmation } from '~/foundation/kit/dialogs/prompts'
import type { PluginContext } from '~/foundation/plugins/context'
import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import type { SshAuth } from '~/platform/bridge/namespaces/desktop/ssh'
import type { ConnectionRequest, ConnectionStart } from './connection/connection-form'
import { stopAwaiting, whenConnected } from './connection/when-connected'
import { addressLabel, isSameAddress } from './hosts/addresses'
import {
  deleteSshHost,
  insertSshHost,
  listSshHosts,
  markSshHostConnected,
  type SshHostChange,
  type SshHostRecord,
  type SshLogin,
  updateSshHost,
} from './hosts/host-table'

/** The size of a terminal until its window has measured itself. */
const firstSize = { cols: 100, rows: 30 }

/**
 * The saved hosts, and how they are connected to, changed and added. Commands go to the selected one, so it stays selected
 * however the list changes. Beside the list there always is one; over it only the one that was asked for.
 */
export function useSshTerminal(ctx: PluginContext, coversList: boolean) {
  const hosts = useLoad('hosts', listSshHosts, { onFailure: (failure) => ctx.log.error('host list failed', failure) })
  const [selectedId, setSelectedId] = useState<number | null>(null)
  const selected = hosts.data?.find(({ id }) => id === selectedId)
  const first = coversList ? undefined : hosts.data?.[0]
  if (!selected && first) setSelectedId(first.id)
  /** What the dialog for a new connection begins with, while it is open. */
  const [dialog, setDialog] = useState<ConnectionStart | null>(null)

  const connectSshHost = async ({ label, hostId, ...request }: ConnectionRequest & { hostId?: number }) => {
    const title = label ?? addressLabel(request)
    await hostPart('ssh').openInWindow({ ...request, label: title, ...firstSize })
    if (hostId !== undefined) void stampConnection(hostId)
    ctx.notify(`SSH 새 창 — ${title}`, 'success')
  }
  const onFailure = (failure: unknown) => ctx.notify(`연결 실패: ${errorMessage(failure)}`, 'error')
  const connectNew = useAction(connectSshHost, { onFailure, overlapping: true })
  const connectSaved = useAction(
    async ({ id, name, host, port, user, encrypted_credential }: SshHostRecord) => {
      const auth = encrypted_credential && (await unwrapped(encrypted_credential))
      if (!auth) return setDialog({ host, port, user })
      stopAwaiting({ host, port, user })
      await connectSshHost({ label: name, host, port, user, auth, hostId: id })
    },
    { onFailure },
  )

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
      return await hostPart('ssh').wrapCredential(auth)
    } catch (failure) {
      ctx.log.warn('cred wrap failed (host 저장은 cred 없이 진행)', failure)
      return null
    }
  }

  async function unwrapped(credential: string): Promise<SshAuth | null> {
    try {
      return await hostPart('ssh').unwrapCredential(credential)
    } catch (failure) {
      ctx.notify(`자격증명 복호화 실패: ${errorMessage(failure)}`, 'error')
      return null
    }
  }

  /**
   * Answers with the host where it was saved already: that keeps its login until the new one has opened a connection. Under
   * another name the same address is another host. A password never replaces a kept key, which may lie nowhere else.
   */
  async function saveHost(request: ConnectionRequest, login: SshLogin): Promise<SshHostRecord | undefined> {
    const { label, host, port, user } = request
    const mayRenew = (saved: SshHostRecord) =>
      login.auth_method === 'key' || saved.auth_method === 'password' || !saved.encrypted_credential
    try {
      const alike = (await listSshHosts()).filter(
        (saved) => isSameAddress(saved, request) && (!label || saved.name === label) && mayRenew(saved),
      )
      const known = alike.find((saved) => saved.id === selectedId) ?? alike[0]
      const id = known?.id ?? (await insertSshHost({ name: label ?? `${user}@${host}`, host, port, user, ...login }))
      await hosts.refresh()
      setSelectedId(id)
      return known
    } catch (failure) {
      ctx.log.error('host save failed', failure)
      return undefined
    }
  }

  async function change(id: number, changes: SshHostChange): Promise<void> {
    await updateSshHost(id, changes)
    await hosts.refresh()
  }

  const remove = useAction(
    async ({ id, name }: SshHostRecord) => {
      if (!(await askConfirmation({ title: `"${name}" 을(를) 삭제할까요?`, confirmLabel: '삭제', variant: 'danger' }))) return
      await deleteSshHost(id)
      await hosts.refresh()
    },
    { errorText: '삭제 실패: ' },
  )

  return {
    hosts,
    selected,
    select: setSelectedId,
    dialog,
    openDialog: (start: ConnectionStart = {}) => setDialog(start),
    closeDialog: () => setDialog(null),
    isConnecting: connectNew.isBusy || connectSaved.isBusy,

    async addAndConnect(request: ConnectionRequest): Promise<void> {
      const login: SshLogin = { encrypted_credential: await wrapped(request), auth_method: request.auth.method }
      const known = await saveHost(request, login)
      setDialog(null)
      stopAwaiting(request)
      if (known && login.encrypted_credential) {
        whenConnected(request, () => void change(known.id, login).catch((failure) => ctx.log.error('login not kept', failure)))
      }
      if (!(await connectNew.run(request))) stopAwaiting(request)
    },
    connectSaved: connectSaved.run,
    change,
    remove: remove.run,
  }
}
