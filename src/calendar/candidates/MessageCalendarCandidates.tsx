import { useEffect, useState } from 'react'
import { onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import type { MessageRecord } from '~/platform/bridge/records'
import type { CalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'
import { candidateParsersOf, scheduleCandidateDetection } from './candidate-detection'
import { requestCandidates, useCandidateStore } from './candidate-store'

const CandidateCards = onDemand(async () => (await import('./cards/CandidateCards')).CandidateCards, 'piece')

/** So long after it was sent, an own message is still examined when it is shown. */
const candidateWindowMs = 10 * 60_000

const hiddenStatuses = ['dismissed', 'failed', 'stale']

/** What was found before an edit may name a time that has been corrected since. */
const warnedOfEdit = (candidate: CalendarCandidate): CalendarCandidate => ({
  ...candidate,
  parse_warnings: ['메시지가 수정되었습니다. 시간을 확인하세요.', ...candidate.parse_warnings],
})

interface MessageCalendarCandidatesProps {
  message: MessageRecord
  /** The signed-in user wrote the message. */
  isSelf: boolean
  /** The server has the message and it was not deleted. */
  liveMessage: boolean
}

function isPlainChannelText({ channel_slug, reply_to_id, msg_type, title, body }: MessageRecord): boolean {
  return Boolean(channel_slug) && !reply_to_id && msg_type === 'standard' && (title || body).trim() !== ''
}

/** The appointments that were found in a message, as cards under it. */
export function MessageCalendarCandidates({ message, isSelf, liveMessage }: MessageCalendarCandidatesProps) {
  return liveMessage && isPlainChannelText(message) ? <Candidates key={message.id} message={message} isSelf={isSelf} /> : null
}

function Candidates({ message, isSelf }: Omit<MessageCalendarCandidatesProps, 'liveMessage'>) {
  const { id } = message
  const candidates = useCandidateStore((state) => state.byMessage.get(id)?.candidates)
  const [isFresh] = useState(() => Date.now() - message.received_at <= candidateWindowMs)
  const isLoaded = candidates !== undefined
  useEffect(() => (isLoaded ? undefined : requestCandidates(id)), [id, isLoaded])

  if (!candidates) return null
  if (candidates.length === 0) return isSelf && isFresh ? <Examination message={message} /> : null
  const visible = candidates.filter(({ status }) => !hiddenStatuses.includes(status))
  const shown = message.edited_at ? visible.map(warnedOfEdit) : visible
  return shown.length > 0 ? <CandidateCards messageId={id} candidates={shown} /> : null
}

/** Catches up on what sending has not examined: a message with attachments, from the offline queue or from another device. */
function Examination({ message }: { message: MessageRecord }) {
  const quick = useAppStore((state) => candidateParsersOf(state.settings).quick)
  const ai = useAppStore((state) => candidateParsersOf(state.settings).ai)
  const messageId = message.id
  const text = `${message.title ?? ''}\n${message.body}`.trim()
  useEffect(() => {
    if (!quick && !ai) return
    const timer = scheduleCandidateDetection({ messageId, text, quick, ai })
    return () => clearTimeout(timer)
  }, [messageId, text, quick, ai])
  return null
}
