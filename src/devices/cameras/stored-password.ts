import { hostCapabilities } from '~/platform/bridge/host'

/** Tells a protected password from one that the host or an earlier version has stored as it is. */
const mark = 'wrapped-password:'

/**
 * A camera's password as it may be stored. The desktop host seals it with the key store of the system; elsewhere all that
 * a plugin stores is encrypted anyway.
 */
export async function protectPassword(password: string): Promise<string> {
  if (!password || !hostCapabilities.sshLocal) return password
  return mark + (await api.ssh.wrapCredential({ method: 'password', password }))
}

/** The password of a stored text; empty when the system's key store no longer knows it. */
export async function revealPassword(stored: string): Promise<string> {
  if (!stored.startsWith(mark)) return stored
  try {
    const auth = await api.ssh.unwrapCredential(stored.slice(mark.length))
    return auth.method === 'password' ? auth.password : ''
  } catch (failure) {
    console.warn('[cameras] a stored password could not be opened', failure)
    return ''
  }
}
