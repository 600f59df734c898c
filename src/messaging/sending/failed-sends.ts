import { useAppStore } from '~/foundation/store/app-store'
import { onUserChange } from '~/foundation/store/user-change'
import type { SendMessageRequest } from '~/platform/bridge/core'
import { announceUnsent } from './unsent-notice'

/** A message that was not sent stands in its row and, given back, in its field. Each of the two can send it. */
interface FailedSend {
  request: SendMessageRequest
  takeFromField(): void
  removeRow(): void
  dismissNotice?(): void
}

const failedSends = new Map<string, FailedSend>()
onUserChange(() => failedSends.clear())
// The row takes the server's id when it has gone out, and goes when a page shows that the server had it after all.
useAppStore.subscribe(({ messages }, previous) => {
  if (failedSends.size === 0 || messages === previous.messages) return
  const held = new Set(messages.map(({ id }) => id))
  for (const { id } of previous.messages) if (!held.has(id)) clearField(id)
})

export function noteFailedSend(rowId: string, request: SendMessageRequest, places: Omit<FailedSend, 'request'>): void {
  failedSends.set(rowId, { ...places, request })
}

/** For one whose row has left the screen: a notice tells of it until it is sent. */
export function announceFailedSend(rowId: string): void {
  const failed = failedSends.get(rowId)
  failed?.dismissNotice?.()
  if (failed) failed.dismissNotice = announceUnsent('메시지를 보내지 못했습니다', failed.request)
}

/** To be told that the row's message has gone out after all. */
export function clearField(rowId: string): void {
  const failed = failedSends.get(rowId)
  failedSends.delete(rowId)
  failed?.dismissNotice?.()
  failed?.takeFromField()
}

const placeOf = ({ channel, to }: SendMessageRequest) => String([channel, to])

/** To be told that a field sends this: if it is what it was given back, its failed row goes. */
export function clearRows(request: SendMessageRequest): void {
  const sent = JSON.stringify(request)
  for (const [rowId, failed] of failedSends) {
    if (placeOf(failed.request) !== placeOf(request)) continue
    // Whoever sends from the field has had the text back there, and may have corrected it.
    failed.dismissNotice?.()
    failed.dismissNotice = undefined
    if (JSON.stringify(failed.request) !== sent) continue
    // What stands in the field by now has been written since.
    failedSends.delete(rowId)
    failed.removeRow()
  }
}
