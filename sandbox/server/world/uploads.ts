/*
 * Keeps uploaded bytes in the world's file map and returns the description a message can attach.
 */
import { randomBytes } from 'node:crypto'
import { extname } from 'node:path'
import { imageSize } from 'image-size'
import type { AttachmentRecord } from '~/platform/bridge/records'
import type { World } from './world'

export type UploadedFile = Pick<AttachmentRecord, 'url' | 'name' | 'mime' | 'size' | 'width' | 'height'>

/** Keeps a file under a key that can't be guessed and describes it as an attachment. */
export function storeUpload(world: World, name: string, mime: string, bytes: Buffer): UploadedFile {
  const key = `${randomBytes(16).toString('hex')}${extname(name).toLowerCase()}`
  world.files.set(key, { key, name, mime, bytes })
  return { url: `/uploads/${key}`, name, mime, size: bytes.length, ...(mime.startsWith('image/') ? measuresOf(bytes) : {}) }
}

function measuresOf(picture: Buffer): { width?: number; height?: number } {
  try {
    const { width, height, orientation = 1 } = imageSize(picture)
    // Orientations 5 to 8 are turned by a quarter, so the sides swap: 4000 by 3000 with
    // orientation 6 is shown as 3000 by 4000.
    const liesOnItsSide = orientation >= 5
    return liesOnItsSide ? { width: height, height: width } : { width, height }
  } catch {
    // A picture that cannot be measured is still kept, only without its measures.
    return {}
  }
}
