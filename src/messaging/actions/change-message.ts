import { createChangeGuard } from '~/foundation/async/stale-guard'
import { lateEchoMs } from '~/foundation/conversations/deliver-message'
import { withoutToken } from '~/foundation/server/without-token'
import { useAppStore } from '~/foundation/store/app-store'
import { createUserTurns } from '~/foundation/store/user-change'
import { createFailureNotices } from '~/foundation/toast/failure-notices'
import { dismissToast, toast } from '~/foundation/toast/toast'
import type { MessageRecord } from '~/platform/bridge/records'
import { failureReason } from './failure-reason'

/** While a text is being saved the editor can be left, and the message edited again. */
const inTurn = createUserTurns()
const beginEdit = createChangeGuard<string>()

/** By the message's id. */
export const deletionFailures = createFailureNotices()

/**
 * Shows the new text at once, and the old one again when it could not be saved. Resolves to whether it was. An edit whose echo
 * has come is saved, whatever the answer says; `onLateEcho` is called when that comes only after the failure.
 */
export async function saveMessageEdit(message: MessageRecord, written: string, onLateEcho?: () => void): Promise<boolean> {
  const text = withoutToken(written)
  if (text === message.body) return true
  const { applyMessageEdit } = useAppStore.getState()
  const now = new Date().toISOString()
  let onServer = { body: message.body, edited_at: message.edited_at ?? null }
  let isEchoed = false
  let failureNotice: number | undefined
  const stopListening = api.onMessageEdited?.(({ notification_id, body, edited_at }) => {
    if (notification_id !== message.id || isEchoed) return
    onServer = { body, edited_at }
    isEchoed = body.trim() === text.trim()
    if (!isEchoed || failureNotice === undefined) return
    dismissToast(failureNotice)
    onLateEcho?.()
  })
  const isLast = beginEdit(message.id)
  applyMessageEdit(message.id, text, now)
  try {
    const saved = await inTurn(() => api.editMessage(message.id, text))
    if (!saved.unchanged && isLast()) applyMessageEdit(message.id, saved.body ?? text, saved.edited_at ?? now)
    return true
  } catch (failure) {
    if (isLast()) applyMessageEdit(message.id, onServer.body, onServer.edited_at)
    if (!isEchoed) failureNotice = toast(`메시지 수정 실패: ${failureReason(failure)}`, 'error')
    return isEchoed
  } finally {
    if (failureNotice === undefined) stopListening?.()
    else setTimeout(() => stopListening?.(), lateEchoMs)
  }
}

/**
 * Shows the message as deleted at once, and as it was when the server refuses: everybody else still reads it, and it can be
 * deleted again. One whose deletion was pushed is deleted, whatever the answer says.
 */
export async function deleteMessage(message: MessageRecord): Promise<void> {
  const { markMessageDeleted, restoreMessage } = useAppStore.getState()
  let isEchoed = false
  const stopListening = api.onMessageDeleted?.(({ notification_id }) => {
    if (notification_id === message.id) isEchoed = true
  })
  markMessageDeleted(message.id, new Date().toISOString())
  try {
    await api.deleteMessage(message.id)
  } catch (failure) {
    if (!isEchoed) {
      restoreMessage(message)
      throw failure
    }
  } finally {
    stopListening?.()
  }
  deletionFailures.takeBack(message.id)
}

export async function deleteChatMessage(message: MessageRecord): Promise<void> {
  try {
    await deleteMessage(message)
    await useAppStore.getState().refreshCounts()
  } catch (failure) {
    deletionFailures.add(message.id, toast(`메시지 삭제 실패: ${failureReason(failure)}`, 'error'))
  }
}
