/*
 * Words a call's end for its channel as a title and a body, chosen by the end reason and for some
 * reasons by the direction too. The time in the body is when the call began.
 */
import { formatHalfDayTime } from '~/foundation/format/time'
import { formatCallDuration } from '../call-formats'
import type { CallHistoryInput } from './save-call-history'

type EndedCall = Pick<CallHistoryInput, 'direction' | 'end_reason' | 'duration_sec' | 'initiated_at' | 'is_group'>

/** What a call's channel reads about it afterwards. */
export function callNoticeText(call: EndedCall): { title: string; body: string } {
  const isIncoming = call.direction === 'incoming'
  const kind = call.is_group ? '그룹 음성통화' : '음성통화'
  const time = formatHalfDayTime(new Date(call.initiated_at))
  switch (call.end_reason) {
    // The only case that tells the duration: an outgoing group call of 185 s gives "발신 그룹 음성통화 ·
    // 3분 5초".
    case 'normal':
      return { title: `${isIncoming ? '수신' : '발신'} ${kind} · ${formatCallDuration(call.duration_sec)}`, body: `${time} 통화 종료` }
    case 'timeout':
    case 'offline':
      return { title: isIncoming ? `부재중 ${kind}` : '응답 없음', body: `${time} · 상대가 받지 않음` }
    // An incoming call was refused on this side, an outgoing one by the other.
    case 'rejected':
      return { title: isIncoming ? `거절한 ${kind}` : '상대가 거절', body: time }
    case 'cancelled':
      return { title: `취소된 ${kind}`, body: `${time} · 발신 취소` }
    case 'busy':
      return { title: '통화 중', body: `${time} · 상대가 다른 통화 중` }
    default:
      return { title: '통화 실패', body: `${time} · 연결 실패` }
  }
}
