import type { Unsubscribe } from '~/platform/bridge/events'
import { numberOf, recordOf, textOf } from '~/platform/bridge/json-fields'
import { bytesToBase64, randomBytes, utf8Bytes } from '../crypto/bytes'
import { subtleCrypto } from '../crypto/envelopes'

/** What a closing window says of a password that it copied: enough to recognise it, not to know it. */
export const readCopiedMark = recordOf({ salt: textOf, digest: textOf, clearAt: numberOf })

export const clipboardChannelName = 'parlora:vault-clipboard'

export async function digestOf(text: string, salt: string): Promise<string> {
  return bytesToBase64(await subtleCrypto().digest('SHA-256', utf8Bytes(salt + text)))
}

/** Returns what calls it off. */
export function handOverAtEnd(text: string, clearAt: number): Unsubscribe {
  const salt = bytesToBase64(randomBytes(16))
  let digest = ''
  // Made ahead, since a closing window waits for nothing.
  void digestOf(text, salt).then(
    (made) => {
      digest = made
    },
    () => undefined,
  )
  // A channel that is opened while the window closes carries nothing any more.
  const mainWindow = new BroadcastChannel(clipboardChannelName)
  const tell = () => mainWindow.postMessage({ salt, digest, clearAt })
  window.addEventListener('pagehide', tell)
  return () => {
    window.removeEventListener('pagehide', tell)
    mainWindow.close()
  }
}
