import type { SendMessageResult } from '~/platform/bridge/core'

export const unconfirmedSendText = '전송 결과를 확인하지 못했습니다 — 대화를 다시 열면 반영 여부가 확인됩니다'

export type SendOutcome = { kind: 'sent'; id: string } | { kind: 'queued'; waiting: number } | { kind: 'unconfirmed' }

/** An answer without an id and without `queued` leaves it open whether the message arrived. */
export function sendOutcome(answer: SendMessageResult | null | undefined): SendOutcome {
  if (answer?.notification_id) return { kind: 'sent', id: answer.notification_id }
  if (answer?.queued) return { kind: 'queued', waiting: answer.queued_count ?? 0 }
  return { kind: 'unconfirmed' }
}
