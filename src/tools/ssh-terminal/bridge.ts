import type { SshBridge } from '~/platform/bridge/namespaces/desktop/ssh'

/** Every call of the terminal and its windows goes through here, so that an older host fails with a clear word. */
export function sshBridge(): SshBridge {
  if (!api.ssh) throw new Error('window.api.ssh not available')
  return api.ssh
}
