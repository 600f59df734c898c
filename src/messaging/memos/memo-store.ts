import { notYetBuilt } from '~/foundation/not-yet-built'
import { useAppStore } from '~/foundation/store/app-store'
import { watchFields } from '~/foundation/store/watched-fields'

export const memoMaxLength = 2000

const useMemos = watchFields('messageMemos')

/** Loads the private memos of this signed-in user; null when nobody is signed in. */
export function setMemoOwner(_tag: string | null): void {
  notYetBuilt()
}

/** An empty text removes the memo. */
export function setMessageMemo(_messageId: string, _text: string): void {
  notYetBuilt()
}

export function getMessageMemo(messageId: string): string | undefined {
  return useAppStore.getState().messageMemos[messageId]
}

export function useMessageMemo(messageId: string): string | undefined {
  return useMemos((state) => state.messageMemos[messageId])
}
