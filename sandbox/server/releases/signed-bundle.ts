import { generateKeyPairSync, sign, verify } from 'node:crypto'
import { gunzipSync, gzipSync } from 'node:zlib'
import { Refusal } from '../refusal'

/** The files of a bundle by their paths. */
export type BundleFiles = Map<string, Buffer>

/** Whoever publishes bundles holds the private key; the public one is built into every host that loads them. */
const { privateKey, publicKey } = generateKeyPairSync('ed25519')
const signatureBytes = 64

/** One signed file for everything that the page consists of. */
export function packBundle(files: BundleFiles): Buffer {
  const entries = [...files].map(([path, content]) => [path, content.toString('base64')])
  const content = gzipSync(JSON.stringify(entries), { level: 1 })
  return Buffer.concat([sign(null, content, privateKey), content])
}

/** Refuses a bundle that somebody else made or that was changed on the way. */
export function openBundle(bundle: Buffer): BundleFiles {
  const signature = bundle.subarray(0, signatureBytes)
  const content = bundle.subarray(signatureBytes)
  if (!verify(null, content, publicKey, signature)) throw new Refusal(422, 'The bundle is not what its maker signed.')
  const entries: [string, string][] = JSON.parse(gunzipSync(content).toString())
  return new Map(entries.map(([path, file]) => [path, Buffer.from(file, 'base64')]))
}
