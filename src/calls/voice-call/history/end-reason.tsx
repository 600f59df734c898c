/*
 * Turns a saved call's end into the words, tone and icon of its row. Each is chosen on its own
 * from the end reason, so a new reason needs a look at all three; one that none of them knows
 * reads like a call that ended normally.
 */
import { Phone, PhoneIncoming, PhoneMissed, PhoneOff } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatCallDuration } from '../call-formats'
import type { CallHistoryEntry } from './database'

type EndedCall = Pick<CallHistoryEntry, 'end_reason' | 'direction' | 'duration_sec'>

/**
 * A reason without an entry, such as 'normal', falls through to direction and duration.
 */
const reasonTexts = new Map([
  ['timeout', '부재중 통화'],
  ['rejected', '거절됨'],
  ['cancelled', '취소됨'],
  ['failed', '연결 실패'],
  ['offline', '상대 오프라인'],
])

/** "부재중 통화", "발신 · 2분 5초" */
export const callEndReasonText = ({ end_reason, direction, duration_sec }: EndedCall): string =>
  reasonTexts.get(end_reason) ?? `${direction === 'incoming' ? '수신' : '발신'} · ${formatCallDuration(duration_sec)}`

const isMissed = ({ end_reason }: EndedCall) => ['timeout', 'rejected', 'offline'].includes(end_reason)

export function callEndReasonTone(call: EndedCall): 'rose' | 'amber' | 'emerald' {
  if (call.end_reason === 'failed') return 'rose'
  return isMissed(call) ? 'amber' : 'emerald'
}

export function callEndReasonIcon(call: EndedCall): ReactNode {
  // Asked before the direction, so an outgoing call that nobody took gets this icon too.
  if (isMissed(call)) return <PhoneMissed size={16} />
  // A cancelled call shares the icon of a failed one, but its tone stays emerald.
  if (call.end_reason === 'failed' || call.end_reason === 'cancelled') return <PhoneOff size={16} />
  return call.direction === 'incoming' ? <PhoneIncoming size={16} /> : <Phone size={16} />
}
