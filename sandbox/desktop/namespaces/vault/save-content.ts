import { errorMessage } from '~/platform/bridge/errors'
import type { Desktop } from '../../process/desktop'

/** Saves the bytes that the server gives at a path into the machine's folder. */
export async function saveContent({ ask, folder }: Desktop, path: string, name: string) {
  try {
    const { mime, base64 } = await ask('GET', path)
    folder.save(name || 'download', { mime: String(mime), bytes: Buffer.from(String(base64), 'base64') })
    return { saved: true }
  } catch (failure) {
    return { error: errorMessage(failure) }
  }
}
