import { draftKeys, endDraft, writeDraft } from '~/foundation/drafts/drafts'
import { handBackDraft } from '~/foundation/drafts/hand-back'
import { holdInHand, unlessInHand } from '~/foundation/drafts/in-hand'

const keyStart = 'message-under-way:'

/** Keeps what has left its field on the device, for the case that its window ends before the answer. Returns what ends that. */
export function keepUnderWay(text: string): () => void {
  const key = keyStart + Math.random()
  const release = holdInHand(key)
  writeDraft(key, text)
  return () => {
    endDraft(key)
    release()
  }
}

let shown: Promise<unknown> = Promise.resolve()
globalThis.addEventListener?.('pagehide', () => {
  shown = new Promise((resolve) => addEventListener('pageshow', resolve, { once: true }))
})
/** To be waited for after a failure: a page that is left loses its requests, which is no answer. Some pages come back and go on. */
export const pageShown = () => shown

/** What a window was sending when it ended can be copied, once. It may have arrived, so it doesn't go back into its field. */
export async function offerUnderWay(): Promise<void> {
  const title = '보내는 중에 닫힌 메시지입니다. 도착하지 않았으면 복사해 다시 보내세요.'
  for (const key of draftKeys(keyStart)) await unlessInHand(key, async () => handBackDraft(key, title))
}
