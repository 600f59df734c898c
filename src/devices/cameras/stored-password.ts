import { toast } from '~/foundation/toast/toast'
import { hostCapabilities } from '~/platform/bridge/host'
import { hostPart } from '~/platform/bridge/host-part'

/** Tells a protected password from one that the host or an earlier version has stored as it is. */
const mark = 'wrapped-password:'

/** A camera's login in memory. */
export interface CameraPassword {
  password?: string
  /** What is stored, with the password that it was opened to: none where the system's key store refused it. */
  storedPassword?: { text: string; password: string }
}

/**
 * A camera's password as it may be stored. The desktop host seals it with the key store of the system; elsewhere all that
 * a plugin stores is encrypted anyway. Where it can't be sealed, what is stored stays.
 */
export async function protectPassword({ password = '', storedPassword }: CameraPassword): Promise<string> {
  const isUnchanged = password === storedPassword?.password
  if (!password) return isUnchanged ? storedPassword.text : ''
  if (!hostCapabilities.sshLocal) return password
  try {
    return mark + (await hostPart('ssh').wrapCredential({ method: 'password', password }))
  } catch (failure) {
    console.warn('[cameras] a password could not be sealed', failure)
    if (!isUnchanged) toast('이 컴퓨터에 안전하게 보관할 수 없어, 새 비밀번호는 저장하지 않습니다.', 'warn')
    return storedPassword?.text ?? ''
  }
}

/** The password of a stored text; an empty one when the system's key store refuses it, which may pass. */
export async function revealPassword(text: string): Promise<Required<CameraPassword>> {
  const password = await openStored(text)
  return { password, storedPassword: { text, password } }
}

async function openStored(text: string): Promise<string> {
  if (!text.startsWith(mark)) return text
  try {
    const auth = await hostPart('ssh').unwrapCredential(text.slice(mark.length))
    return auth.method === 'password' ? auth.password : ''
  } catch (failure) {
    console.warn('[cameras] a stored password could not be opened', failure)
    return ''
  }
}
