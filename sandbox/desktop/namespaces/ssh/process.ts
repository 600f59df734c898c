import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto'
import type { SshAuth, SshBridge } from '~/platform/bridge/namespaces/desktop/ssh'
import type { Answered } from '../../process/windows'

const algorithm = 'aes-256-gcm'
const nonceLength = 12
const tagLength = 16

/** Stands in for the system's key store, whose key never leaves it. */
export function members(): Pick<Answered<SshBridge>, 'credAvailable' | 'wrapCredential' | 'unwrapCredential'> {
  const key = randomBytes(32)
  return {
    credAvailable: async () => ({ available: true }),
    async wrapCredential(auth: SshAuth) {
      const nonce = randomBytes(nonceLength)
      const cipher = createCipheriv(algorithm, key, nonce)
      const sealed = Buffer.concat([cipher.update(JSON.stringify(auth)), cipher.final()])
      return Buffer.concat([nonce, cipher.getAuthTag(), sealed]).toString('base64')
    },
    async unwrapCredential(wrapped: string) {
      const bytes = Buffer.from(wrapped, 'base64')
      const decipher = createDecipheriv(algorithm, key, bytes.subarray(0, nonceLength))
      decipher.setAuthTag(bytes.subarray(nonceLength, nonceLength + tagLength))
      return JSON.parse(Buffer.concat([decipher.update(bytes.subarray(nonceLength + tagLength)), decipher.final()]).toString())
    },
  }
}
