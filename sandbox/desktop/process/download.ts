import { type BundleFiles, openBundle } from '../../server/releases/signed-bundle'

/** Downloads what the maker has published, and refuses what somebody else made or changed. */
export async function downloadSigned(address: string, onProgress: (doneBytes: number, totalBytes: number) => void): Promise<BundleFiles> {
  const answer = await fetch(address)
  if (!answer.ok || !answer.body) throw new Error(`HTTP ${answer.status}`)
  const totalBytes = Number(answer.headers.get('content-length'))
  const parts: Uint8Array[] = []
  let doneBytes = 0
  onProgress(0, totalBytes)
  for await (const part of answer.body) {
    parts.push(part)
    doneBytes += part.length
    onProgress(doneBytes, totalBytes)
  }
  return openBundle(Buffer.concat(parts))
}
