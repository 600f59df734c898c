import type { FileVaultLockReply } from '~/platform/bridge/namespaces/desktop/library'
import { vaultApi } from './stored-files'

const heartbeatMs = 15_000

/** Names the one who holds the lock. */
export interface LockedByOther {
  ok: false
  holder: string
}

const heldBy = ({ locked_by }: FileVaultLockReply): LockedByOther => ({ ok: false, holder: locked_by || '다른 사용자' })

/**
 * The hold of one open editor on a stored text file. `onTaken` is called when another user has taken the lock; the host then
 * decides whether a save still counts, so the editor may go on.
 */
export function createEditLock(fileId: string, onTaken: () => void) {
  let heartbeat: ReturnType<typeof setInterval> | undefined
  let released = false

  async function keepAlive() {
    try {
      const { mine } = await vaultApi().editHeartbeat(fileId)
      if (!mine && !released) onTaken()
    } catch {
      // The next one comes soon enough.
    }
  }

  async function giveUp() {
    try {
      await vaultApi().editRelease(fileId)
    } catch {
      // A lock without heartbeats ends by itself.
    }
  }

  return {
    /** Answers the file's text, or who is editing it. `force` takes the lock from them. */
    async acquire(editorName: string, force = false): Promise<{ ok: true; text: string } | LockedByOther> {
      const reply = await vaultApi().editAcquire(fileId, { name: editorName, force })
      if (!reply.ok) return heldBy(reply)
      clearInterval(heartbeat)
      // The editor may have closed before the lock came.
      if (released) await giveUp()
      else heartbeat = setInterval(keepAlive, heartbeatMs)
      return { ok: true, text: reply.content ?? '' }
    },

    /** Stores the whole text as a new version. */
    async save(text: string): Promise<{ ok: true } | LockedByOther> {
      const reply = await vaultApi().editSave(fileId, text, null)
      return reply.ok ? { ok: true } : heldBy(reply)
    },

    /** To be called when the editor closes, whether or not it ever held the lock. */
    async release(): Promise<void> {
      released = true
      clearInterval(heartbeat)
      await giveUp()
    },
  }
}
