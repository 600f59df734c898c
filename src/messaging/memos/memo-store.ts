import { readLocalRecord, writeLocal } from '~/foundation/storage/local-storage'
import { useAppStore } from '~/foundation/store/app-store'
import { watchFields } from '~/foundation/store/watched-fields'

/** Notes that people make for themselves on messages. They stay on this device, apart for each user, and are never sent. */

/** One object: user tag to message id to text. */
const storageKey = 'parlora.message-memos.v1'

/** Characters, without blanks around the text. */
export const memoMaxLength = 2000

type Memos = Record<string, string>

function readMemos(owner: string): Memos {
  const memos = readLocalRecord(storageKey)[owner]
  if (typeof memos !== 'object' || memos === null) return {}
  return Object.fromEntries(Object.entries(memos).filter((entry): entry is [string, string] => typeof entry[1] === 'string'))
}

/** Loads the private memos of this signed-in user; null when nobody is signed in. */
export function setMemoOwner(tag: string | null): void {
  if (useAppStore.getState().messageMemoOwner === tag) return
  useAppStore.setState({ messageMemoOwner: tag, messageMemos: tag === null ? {} : readMemos(tag) })
}

// What another window has stored.
globalThis.addEventListener?.('storage', ({ key }) => {
  const owner = useAppStore.getState().messageMemoOwner
  if (owner !== null && (key === storageKey || key === null)) useAppStore.setState({ messageMemos: readMemos(owner) })
})

/**
 * An empty text removes the memo. What is stored is read again first, since other windows store theirs there too. False
 * when the change could not be stored and lives only as long as this window.
 */
export function setMessageMemo(messageId: string, text: string): boolean {
  const owner = useAppStore.getState().messageMemoOwner
  if (owner === null || !messageId) return false
  const { [messageId]: _, ...others } = readMemos(owner)
  const memo = text.trim()
  const messageMemos = memo ? { ...others, [messageId]: memo } : others
  const isStored = writeLocal(storageKey, JSON.stringify({ ...readLocalRecord(storageKey), [owner]: messageMemos }))
  useAppStore.setState({ messageMemos })
  return isStored
}

const useMemos = watchFields('messageMemos')

export function useMessageMemo(messageId: string): string | undefined {
  return useMemos((state) => state.messageMemos[messageId])
}
