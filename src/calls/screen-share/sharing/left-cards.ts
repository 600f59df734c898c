import { catchUpAfterReconnect } from '~/foundation/async/catch-up'
import { readLocalRecord } from '~/foundation/storage/local-storage'
import { writeUserLocal } from '~/foundation/store/user-change'
import { errorMessage } from '~/platform/bridge/errors'
import type { Unsubscribe } from '~/platform/bridge/events'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import type { MessageRecord } from '~/platform/bridge/records'

/** Which share a message's card belongs to. */
export const shareOf = ({ payload }: MessageRecord): string | undefined => textOf(fieldsOf(payload?.screen_share).call_id)

/** Shares that are over while their card may still say "live": by the share's id, the message's where it is known. */
const storageKey = 'parlora.screen-share.left-cards.v1'
const mostCards = 20
const leftCards = () => readLocalRecord(storageKey)

function keep(cards: Record<string, unknown>): void {
  writeUserLocal(storageKey, JSON.stringify(Object.fromEntries(Object.entries(cards).slice(-mostCards))))
}

function forget(share: string): void {
  const { [share]: _, ...others } = leftCards()
  keep(others)
}

/** What fails here, or has no card yet, is left to the main window. */
export async function endShareCard(share: string, messageId: string | undefined): Promise<void> {
  keep({ ...leftCards(), [share]: messageId ?? null })
  if (!messageId) return
  await api.screenShare.endCard(messageId)
  forget(share)
}

async function endLeftCard(share: string, messageId: string): Promise<void> {
  forget(share)
  try {
    await api.screenShare.endCard(messageId)
  } catch (failure) {
    // For the next reconnection.
    keep({ ...leftCards(), [share]: messageId })
    console.warn('[screen-share] card not ended', errorMessage(failure))
  }
}

/** For the main window: ends the cards that come after their share, and those that could not be ended without a connection. */
export function endLeftCards(): Unsubscribe {
  const stopListening = api.onMessage((message) => {
    const share = shareOf(message)
    if (share && Object.hasOwn(leftCards(), share)) void endLeftCard(share, message.id)
  })
  const stopCatchingUp = catchUpAfterReconnect(async () => {
    for (const [share, messageId] of Object.entries(leftCards())) {
      if (typeof messageId === 'string') await endLeftCard(share, messageId)
    }
  })
  return () => {
    stopListening()
    stopCatchingUp()
  }
}
