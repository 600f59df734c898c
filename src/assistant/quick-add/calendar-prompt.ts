/*
 * Builds the instructions by which a model turns one Korean sentence into a calendar event. A
 * table of dates worked out from the current time comes first, then the form of the answer, the
 * rules and the JSON schema. The field names in the schema are those that parseCalendarDraft
 * reads, so both have to change together.
 */
import { weekdayLabels } from '~/foundation/dates/labels'
import { addDays, formatHm, startOfWeek, toYmd } from '~/foundation/dates/local-days'

function weekLine(name: string, start: Date): string {
  return `${name}: ${weekdayLabels.map((letter, day) => `${letter}=${toYmd(addDays(start, day))}`).join(', ')}`
}

/** Models count days badly, so they are given them. */
function buildCalendarDateTable(now: Date): string {
  // For Thursday 2026-03-05 this is 2026-03-01, and the line for next week starts at 2026-03-08.
  const sunday = startOfWeek(now)
  return [
    `오늘: ${toYmd(now)} (${weekdayLabels[now.getDay()]}요일), 현재 시각 ${formatHm(now)}`,
    `내일: ${toYmd(addDays(now, 1))}, 모레: ${toYmd(addDays(now, 2))}`,
    weekLine('이번주', sunday),
    weekLine('다음주', addDays(sunday, 7)),
  ].join('\n')
}

const answerFormat = `답변 형식:
먼저 사람이 읽을 한 줄 요약을 쓰세요. 예: "3/6 (금) 15:00~16:00, 회의실A · 주간회의 — 등록할까요?"
그다음 줄에 아래 스키마의 JSON 객체 하나만 JSON 코드 블록(\`\`\`json 으로 열고 \`\`\` 로 닫음)으로 쓰세요.`

/**
 * The 09:00 start has to come from the model: the parser reads a bare date as 00:00. The length of
 * one hour is also the parser's own fallback.
 */
const rules = `규칙:
- 오후·오전·저녁 시각은 24시간제로 바꿉니다(오후 3시 = 15:00, 오전 9시 = 09:00, 저녁 7시 = 19:00).
- 길이를 말하지 않으면 1시간입니다.
- 날짜만 있고 시각이 없으면 09:00에 시작합니다.
- "종일", "하루 종일"이면 all_day를 true로 합니다.
- 시각만 있고 날짜가 없으면 가장 가까운 미래의 그 시각입니다.
- "매주 월요일", "격주", "매월 1일"처럼 반복을 뜻하는 말은 recurrence에 담고, 없으면 null입니다.
- 사람 이름은 attendees에 이름 글자 그대로 넣습니다.
- 문장에 없는 값은 "" 또는 null입니다.`

const schema = `\`\`\`json
{
  "title": "string",
  "start_at": "YYYY-MM-DDTHH:mm",
  "end_at": "YYYY-MM-DDTHH:mm",
  "all_day": false,
  "location": "string",
  "attendees": ["홍길동"],
  "recurrence": null
  // 반복이면 {"freq":"DAILY|WEEKLY|MONTHLY|YEARLY","interval":1,"byweekday":[0..6]|null,"count":number|null,"until":"YYYY-MM-DD"|null}, 0=일요일 … 6=토요일
}
\`\`\``

/** What a model is told to make an event of a sentence. It names the time, so it is built for each question. */
export function buildCalendarAiPrompt(now: Date): string {
  return [
    '당신은 회사 캘린더에 일정을 등록하는 비서이며, 사용자의 한국어 문장에서 일정 하나를 뽑아냅니다.',
    buildCalendarDateTable(now),
    answerFormat,
    rules,
    schema,
  ].join('\n\n')
}
