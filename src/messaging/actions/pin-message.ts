import { createChangeGuard } from '~/foundation/async/stale-guard'
import { useAppStore } from '~/foundation/store/app-store'
import { createUserTurns } from '~/foundation/store/user-change'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { toast } from '~/foundation/toast/toast'
import type { MessageRecord } from '~/platform/bridge/records'
import { failureReason } from './failure-reason'

/** Whether the server refused because the channel holds as many pinned messages as it may. */
export const isPinLimit = (reason: string): boolean => /409|최대.*개|max/is.test(reason)

const inTurn = createUserTurns()
const beginChange = createChangeGuard<string>()

/** Pins the message or releases it. Shows at once; when the server refuses, the old state returns and the refusal is the caller's to report. */
export async function changePin(message: MessageRecord, isPinned: boolean, selfUserTag: string | null): Promise<void> {
  const { setMessagePinState } = useAppStore.getState()
  const isLast = beginChange(message.id)
  try {
    if (isPinned) {
      setMessagePinState(message.id, null, null)
      await inTurn(() => api.unpinMessage(message.id))
    } else {
      setMessagePinState(message.id, new Date().toISOString(), selfUserTag ?? '')
      await inTurn(() => api.pinMessage(message.id))
    }
  } catch (failure) {
    if (isLast()) {
      if (isPinned) setMessagePinState(message.id, message.pinned_at ?? null, message.pinned_by ?? null)
      else setMessagePinState(message.id, null, null)
    }
    throw failure
  }
}

/** By the message's id. */
export const pinFailures = createFailureNotices()

export async function toggleMessagePin(message: MessageRecord, isPinned: boolean, selfUserTag: string | null): Promise<void> {
  try {
    await changePin(message, isPinned, selfUserTag)
    pinFailures.takeBack(message.id)
  } catch (failure) {
    const reason = failureReason(failure)
    if (isPinLimit(reason)) toast('채널당 최대 5개까지 고정 가능합니다. 다른 메시지의 고정을 먼저 해제하세요.', 'warn')
    else pinFailures.add(message.id, toast(`${isPinned ? '고정 해제' : '고정'} 실패: ${reason}`, 'error'))
  }
}
