/*
 * Turns a chat message into a candidate with the language model on the device. The text passes a
 * length check, the model is loaded if need be and asked, the JSON is cut out of its reply, and
 * normalizeCandidateDraft makes a draft of it. Only a draft with enough confidence is stored, and
 * the server's answer is the result. Null means nothing to suggest; a missing model or an
 * unreadable reply throws, which detectCalendarCandidate takes as no candidate.
 */
import { deviceModel } from '~/foundation/server/device-model'
import type { CalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'
import { calendarParserModelId } from '../parser-model'
import { candidateService } from '../service'
import { normalizeCandidateDraft } from './normalize'

/**
 * Counted after trimming, both ends included: "회의요" has three characters and is not put to the
 * model.
 */
const textLength = { least: 4, most: 2000 }
const maxTokens = 384
/**
 * Drafts between this and the higher sureConfidence in normalize.ts are stored, but marked as
 * needing confirmation.
 */
const leastConfidence = 0.55

/**
 * The model only reads this as text and nothing holds it to it, so normalizeCandidateDraft checks
 * the fields again. A field changed here has to change there too.
 */
const replySchema =
  '{"is_event":boolean,"confidence":number,"title":string|null,"start_at":ISO8601|null,"end_at":ISO8601|null,"all_day":boolean,' +
  '"location":string|null,"attendees":string[],"recurrence":null|{"freq":"DAILY"|"WEEKLY"|"MONTHLY"|"YEARLY","interval":number,' +
  '"byweekday"?:number[],"count"?:number|null,"until"?:ISO8601|null},"needs_confirmation":boolean,"warnings":string[]}'

/**
 * The moment is written in UTC, hence the zone beside it. The weekday numbers must match
 * koreanWeekdayNames and the 0 to 6 that clampRecurrence lets through.
 */
function buildCalendarParserPrompt(now: Date): string {
  const zone = Intl.DateTimeFormat().resolvedOptions().timeZone || 'Asia/Seoul'
  return [
    'You extract calendar event drafts from Korean workplace chat messages.',
    'Answer with exactly one strict JSON object, without markdown and without prose.',
    `The current moment is ${now.toISOString()} and the time zone is ${zone}.`,
    'Resolve relative dates such as 오늘, 내일 and 다음 주 from that moment.',
    'If the message is not a calendar event, answer {"is_event":false}.',
    'A message with a clear date and no time becomes an all-day event from 00:00 to 23:59 local time, with a warning.',
    'A timed event without a duration lasts 1 hour.',
    'A recurring phrase such as 매주 월요일 sets the recurrence; weekdays are numbered 0 = Sunday to 6 = Saturday.',
    `Schema: ${replySchema}`,
  ].join('\n')
}

/** The object in a reply, whatever code fence or prose stands around it. */
function extractCandidateJson(reply: string): unknown {
  // Runs from the first brace to the last, so prose around one object is harmless, while two
  // separate objects make JSON.parse throw.
  const [start, end] = [reply.indexOf('{'), reply.lastIndexOf('}')]
  if (start < 0 || end < start) throw new Error('AI 응답에서 JSON 객체를 찾지 못했습니다.')
  return JSON.parse(reply.slice(start, end + 1))
}

/**
 * Availability is asked of the server each time, even when the model is already loaded.
 */
async function loadModel(): Promise<void> {
  const { available } = await api.webllmModels.status(calendarParserModelId)
  if (!available) throw new Error('서버에 Qwen 0.5B 일정 파서 모델이 준비되지 않았습니다.')
  if (!(await deviceModel.isLoaded(calendarParserModelId))) await deviceModel.load(calendarParserModelId)
}

async function askModel(user: string): Promise<string> {
  // Comes before the prompt is built: loading can take long, and the prompt should carry the
  // moment of asking.
  await loadModel()
  return deviceModel.generate({ modelId: calendarParserModelId, system: buildCalendarParserPrompt(new Date()), user, maxTokens })
}

interface ParseRequest {
  messageId: string
  text: string
  mode?: 'auto'
}

/** Has the desktop host's model read the text, and stores what it finds on the server. */
export async function parseCandidateOnDevice({ messageId, text, mode = 'auto' }: ParseRequest): Promise<CalendarCandidate | null> {
  const trimmed = text.trim()
  if (trimmed.length < textLength.least || trimmed.length > textLength.most) return null
  // The model sees the line breaks of the message; the patterns get it with single spaces.
  const found = normalizeCandidateDraft(extractCandidateJson(await askModel(trimmed)), trimmed.replaceAll(/\s+/g, ' '))
  if (!found || found.confidence < leastConfidence) return null
  const { confidence, warnings, draft } = found
  return candidateService.upsertAiDraft(messageId, { mode, model_id: calendarParserModelId, confidence, parse_warnings: warnings, draft })
}
