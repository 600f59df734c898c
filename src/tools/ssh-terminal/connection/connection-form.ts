import type { SshAuth, SshServer } from '~/platform/bridge/namespaces/desktop/ssh'

/** What the dialog begins with. */
export interface ConnectionStart {
  host?: string
  port?: number
  user?: string
}

export interface ConnectionForm {
  label: string
  host: string
  /** Digits only. */
  port: string
  user: string
  method: SshAuth['method']
  password: string
  privateKey: string
  passphrase: string
}

export interface ConnectionRequest extends SshServer {
  label?: string
  user: string
  auth: SshAuth
}

export const emptySecrets = { password: '', privateKey: '', passphrase: '' }

export const formOf = ({ host = '', port = 22, user = '' }: ConnectionStart): ConnectionForm => ({
  label: '',
  host,
  port: String(port),
  user,
  method: 'password',
  ...emptySecrets,
})

/** How a PEM block of any kind begins. */
const pemStart = /^-----BEGIN .*?-----/

export function isValidConnection({ host, port, user, method, password, privateKey }: ConnectionForm): boolean {
  const portNumber = Number.parseInt(port, 10)
  if (!host.trim() || !user.trim() || !(portNumber >= 1 && portNumber <= 65_535)) return false
  return method === 'password' ? password !== '' : pemStart.test(privateKey.trim())
}

export function connectionRequest({
  label,
  host,
  port,
  user,
  method,
  password,
  privateKey,
  passphrase,
}: ConnectionForm): ConnectionRequest {
  return {
    label: label.trim() || undefined,
    host: host.trim(),
    port: Number.parseInt(port, 10),
    user: user.trim(),
    auth: method === 'password' ? { method, password } : { method, privateKey, ...(passphrase && { passphrase }) },
  }
}
