/*
 * Holds the shapes of the library and the small operations on stored files that the routes and the
 * seed share. Contents are kept in memory, version by version, and `current` picks the one that
 * readers get. Locks carry the time they were last heard of and expire by comparison with the
 * world's clock, without a timer.
 */
import type { NewLibraryItem } from '~/platform/bridge/namespaces/desktop/library'
import { Refusal } from '../../../refusal'
import type { World } from '../../../world/world'

export interface Content {
  mime: string
  bytes: Uint8Array
}

interface Version extends Content {
  id: string
  number: number
  comment: string | null
  createdAt: number
}

export interface VaultFile {
  id: string
  owner: string
  name: string
  source: string
  /** The oldest first. */
  versions: Version[]
  /**
   * One of `versions`, though not necessarily the last: restoring points it at an older one.
   */
  current: Version
  updatedAt: number
  inTrash: boolean
  lock?: { tag: string; name: string; heardAt: number }
}

export interface Item extends NewLibraryItem {
  id: string
  owner_user_tag: string
  created_at: number
  description?: string
  visibility: 'private' | 'org'
  tags: string[]
  collection?: string
  /** The people it was shared with by name. A share into a channel is its card there. */
  users: string[]
}

export interface Library {
  items: Map<string, Item>
  files: Map<string, VaultFile>
  collections: Map<string, { id: string; name: string; owner: string }>
}

/**
 * Takes an address or a bare key: "/uploads/quote.pdf" and "quote.pdf" both look up "quote.pdf".
 */
export function uploadAt(world: World, url: unknown): Content {
  const upload = world.files.get(String(url).replace(/^\/uploads\//, ''))
  if (!upload) throw new Refusal(404, '파일을 찾을 수 없습니다.')
  return upload
}

export const contentRecord = ({ mime, bytes }: Content) => ({ mime, base64: Buffer.from(bytes).toString('base64') })

const lockLifeMs = 45_000

/**
 * An expired lock stays on the file but no longer counts: at 44,999 ms it holds, at 45,000 ms it
 * doesn't.
 */
export const liveLock = (world: World, { lock }: VaultFile) => (lock && world.now() - lock.heardAt < lockLifeMs ? lock : undefined)

export function editorOf(world: World, file: VaultFile) {
  const lock = liveLock(world, file)
  return lock && { name: lock.name }
}

export function newFile(about: Pick<VaultFile, 'id' | 'owner' | 'name' | 'source'>, { mime, bytes }: Content, time: number): VaultFile {
  const current = { id: 'v1', number: 1, mime, bytes, comment: null, createdAt: time }
  return { ...about, versions: [current], current, updatedAt: time, inTrash: false }
}

/**
 * Numbers by the count of versions, not by the current one: with three versions and the first
 * restored, the next is still v4.
 */
export function addVersion(file: VaultFile, { mime, bytes }: Content, comment: string | null, time: number): void {
  const number = file.versions.length + 1
  file.current = { id: `v${number}`, number, mime, bytes, comment, createdAt: time }
  file.versions.push(file.current)
  file.updatedAt = time
}
