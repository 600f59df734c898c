import { hostPart } from '~/platform/bridge/host-part'
import type { FileVaultLockReply } from '~/platform/bridge/namespaces/desktop/library'
import { readFileVaultVersions } from '~/platform/bridge/tool-records/library'
import { withLineEndsOf, withPlainLineEnds } from './line-ends'

const heartbeatMs = 15_000

/** Names the one who holds the lock. */
interface LockedByOther {
  ok: false
  holder: string
}

/** Of a save that somebody else's newer version has kept from being sent. */
interface NotReplaced {
  ok: false
  holder?: undefined
}

const currentVersion = async (fileId: string) =>
  readFileVaultVersions(await hostPart('vault').get(fileId)).find(({ is_current }) => is_current)?.id

const heldBy = ({ locked_by }: FileVaultLockReply): LockedByOther => ({ ok: false, holder: locked_by || '다른 사용자' })

/**
 * The hold of one open editor on a stored text file. `onTaken` is called when another user has taken the lock; the host then
 * decides whether a save still counts, so the editor may go on. `mayReplace` is asked before a save replaces a version that
 * came after the one that was opened.
 */
export function createEditLock(fileId: string, onTaken: () => void, mayReplace: () => Promise<boolean>) {
  let opened: { version?: string; text: string } = { text: '' }
  let heartbeat: ReturnType<typeof setInterval> | undefined
  let released = false

  async function keepAlive() {
    try {
      const { mine } = await hostPart('vault').editHeartbeat(fileId)
      if (!mine && !released) onTaken()
    } catch {
      // The next one comes soon enough.
    }
  }

  async function giveUp() {
    try {
      await hostPart('vault').editRelease(fileId)
    } catch {
      // A lock without heartbeats ends by itself.
    }
  }

  return {
    /** Answers the file's text and its version, or who is editing it. `force` takes the lock from them. */
    async acquire(editorName: string, force = false): Promise<{ ok: true; text: string; version?: string } | LockedByOther> {
      // Asked first: a version that is saved in between then counts as newer than the text.
      const seen = await currentVersion(fileId).catch(() => undefined)
      const reply = await hostPart('vault').editAcquire(fileId, { name: editorName, force })
      if (!reply.ok) return heldBy(reply)
      clearInterval(heartbeat)
      // The editor may have closed before the lock came.
      if (released) await giveUp()
      else heartbeat = setInterval(keepAlive, heartbeatMs)
      // A host may answer only whoever holds the lock. The editor opens without an answer, too.
      const version = seen ?? (await currentVersion(fileId).catch(() => undefined))
      opened = { version, text: reply.content ?? '' }
      return { ok: true, text: withPlainLineEnds(opened.text), version }
    },

    /** Stores the whole text as a new version, and answers which. When the newest can't be read, it is the opened one. */
    async save(typed: string): Promise<{ ok: true; version?: string } | LockedByOther | NotReplaced> {
      const newest = await currentVersion(fileId).catch(() => opened.version)
      if (newest !== opened.version && !(await mayReplace())) return { ok: false }
      const text = withLineEndsOf(opened.text, typed)
      const reply = await hostPart('vault').editSave(fileId, text, null)
      if (!reply.ok) return heldBy(reply)
      // Without an answer the next save asks.
      opened = { text, version: await currentVersion(fileId).catch(() => undefined) }
      return { ok: true, version: opened.version }
    },

    /** To be called when the editor closes, whether or not it ever held the lock. */
    async release(): Promise<void> {
      released = true
      clearInterval(heartbeat)
      await giveUp()
    },
  }
}
