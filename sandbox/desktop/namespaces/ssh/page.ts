/*
 * Puts the SSH bridge together for the page, mostly by handing on the host's own methods. Opening
 * a window is the exception: the session is started in the host first, and its id then travels in
 * the new window's address. Terminal output comes back as events, and each piece is acknowledged
 * to the host by its length.
 */
import type { SshBridge } from '~/platform/bridge/namespaces/desktop/ssh'
import type { PageMembers } from '../../page/members'
import { openWindow } from '../../page/open-window'
import { inProcess, listen } from '../../page/process'
import type { SshProcess } from './process'

const host = inProcess<SshBridge & SshProcess>('ssh')
const { query, stats, analyze } = inProcess<SshBridge['recordings']>('ssh.recordings')

// After the terminal had its turn, so that the server never gets far ahead of it.
listen<{ sessionId: string; data: string }>('ssh.onData', ({ sessionId, data }) => setTimeout(() => host.taken(sessionId, data.length)))

/**
 * `label` is only for the window's address; the host's `open` takes the request without it.
 */
async function openInWindow({ label, ...request }: Parameters<SshBridge['openInWindow']>[0]): Promise<void> {
  // The session has to exist first, because its id is part of both the address and the window's
  // key.
  const sessionId = await host.open(request)
  try {
    openWindow(
      `/desktop/?${new URLSearchParams({ 'ssh-session': sessionId, label })}`,
      `ssh:${sessionId}`,
      { width: 860, height: 560 },
      false,
    )
  } catch (failure) {
    // Without a window nobody would end the session, so it is closed before the caller gets the
    // original failure.
    await host.close(sessionId)
    throw failure
  }
}

export const members: PageMembers = () => ({
  ssh: {
    credAvailable: host.credAvailable,
    wrapCredential: host.wrapCredential,
    unwrapCredential: host.unwrapCredential,
    openInWindow,
    listSessions: host.listSessions,
    getStatus: host.getStatus,
    write: host.write,
    resize: host.resize,
    close: host.close,
    approveHostKey: host.approveHostKey,
    rejectHostKey: host.rejectHostKey,
    confirmDangerous: host.confirmDangerous,
    exec: host.exec,
    recordings: { query, stats, analyze, config: inProcess('ssh.recordings.config') },
    onData: host.onData,
    onState: host.onState,
    onCommand: host.onCommand,
    onCommandAnalysis: host.onCommandAnalysis,
    onCommandBlocked: host.onCommandBlocked,
    onHostKeyTofu: host.onHostKeyTofu,
    onHostKeyChanged: host.onHostKeyChanged,
  },
})
