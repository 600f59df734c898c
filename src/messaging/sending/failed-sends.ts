import { onUserChange } from '~/foundation/store/user-change'
import type { SendMessageRequest } from '~/platform/bridge/core'

/** A message that was not sent stands in its row and, given back, in its field. Each of the two can send it. */
interface FailedSend {
  request: string
  takeFromField(): void
  removeRow(): void
}

const failedSends = new Map<string, FailedSend>()
onUserChange(() => failedSends.clear())

export function noteFailedSend(rowId: string, request: SendMessageRequest, places: Omit<FailedSend, 'request'>): void {
  failedSends.set(rowId, { ...places, request: JSON.stringify(request) })
}

/** To be told that the row's message has gone out after all. */
export function clearField(rowId: string): void {
  const failed = failedSends.get(rowId)
  failedSends.delete(rowId)
  failed?.takeFromField()
}

/** To be told that a field sends this: if it is what it was given back, its failed row goes. */
export function clearRows(request: SendMessageRequest): void {
  const sent = JSON.stringify(request)
  for (const [rowId, failed] of failedSends) {
    if (failed.request !== sent) continue
    failedSends.delete(rowId)
    failed.removeRow()
  }
}
