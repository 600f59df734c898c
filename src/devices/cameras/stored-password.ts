import { hostCapabilities } from '~/platform/bridge/host'
import { hostPart } from '~/platform/bridge/host-part'

/** Tells a protected password from one that the host or an earlier version has stored as it is. */
const mark = 'wrapped-password:'

/** A camera's login in memory. */
export interface CameraPassword {
  password?: string
  /** The stored text of a password that the system's key store did not open: stored again while no other is typed. */
  sealedPassword?: string
}

/**
 * A camera's password as it may be stored. The desktop host seals it with the key store of the system; elsewhere all that
 * a plugin stores is encrypted anyway.
 */
export async function protectPassword({ password, sealedPassword }: CameraPassword): Promise<string> {
  if (!password) return sealedPassword ?? ''
  if (!hostCapabilities.sshLocal) return password
  return mark + (await hostPart('ssh').wrapCredential({ method: 'password', password }))
}

/** The password of a stored text; without one when the system's key store refuses it, which may pass. */
export async function revealPassword(stored: string): Promise<CameraPassword> {
  if (!stored.startsWith(mark)) return { password: stored }
  try {
    const auth = await hostPart('ssh').unwrapCredential(stored.slice(mark.length))
    return { password: auth.method === 'password' ? auth.password : '' }
  } catch (failure) {
    console.warn('[cameras] a stored password could not be opened', failure)
    return { sealedPassword: stored }
  }
}
