/*
 * Builds the system prompt that has a language model turn freely written Korean text into an
 * approval draft as JSON. The prompt carries two generated parts: a table that maps relative date
 * phrases to real dates, and a list of the templates with their field keys. Both are worked out
 * from the arguments alone, so a prompt holds for the day and the templates it was built with.
 */
import { weekdayLabels } from '~/foundation/dates/labels'
import { addDays, toYmd } from '~/foundation/dates/local-days'
import { dayOf } from '~/foundation/kit/date-fields/typed-dates'
import type { ApprovalTemplate, TemplateField } from '~/platform/bridge/tool-records/approvals'

/**
 * Each shift is counted in days from today, unlike the week tables below, which count from a
 * Monday.
 */
const nearDays = [
  ['그저께 / 그제', -2],
  ['어제', -1],
  ['오늘', 0],
  ['내일', 1],
  ['모레', 2],
  ['글피', 3],
] as const

/**
 * phrasings('다음')('월') gives "다음주 월요일 / 다음 월요일 / 다음주 월 / 다음 월". The forms without 요일 match the
 * first day in "다음주 월,화요일".
 */
const phrasings = (prefix: string) => (day: string) =>
  `${prefix}주 ${day}요일 / ${prefix} ${day}요일 / ${prefix}주 ${day} / ${prefix} ${day}`

/**
 * Shifts are in days from this week's Monday, so they must stay multiples of 7 or the weekday
 * names would no longer match their dates.
 */
const weeks = [
  { heading: '[이번 주]', shift: 0, phrase: phrasings('이번') },
  { heading: '[다음 주]', shift: 7, phrase: phrasings('다음') },
  { heading: '[다다음 주]', shift: 14, phrase: phrasings('다다음') },
  { heading: '[지난 주]', shift: -7, phrase: (day: string) => `지난주 ${day}요일` },
]

/** Small models can't count days, so they get every relative date to look up. Weeks begin on Monday. */
export function buildDateTable(today: string): string {
  const date = dayOf(today)
  // getDay() counts from Sunday as 0, so (day + 6) % 7 is the number of days since Monday.
  // Wednesday 2026-06-03 gives 2 and leads to 2026-06-01; Sunday 2026-06-07 gives 6 and leads to
  // the same Monday, not the next one.
  const monday = addDays(date, -((date.getDay() + 6) % 7))
  return [
    `오늘 기준 날짜 및 요일: ${today} (${weekdayLabels[date.getDay()]}요일)`,
    '',
    '상대 날짜 표현 참고 가이드 (질문에 나타난 표현을 아래 매핑 정보에 맞춰 정확한 날짜로 치환해라):',
    ...nearDays.map(([words, shift]) => `- ${words}: ${toYmd(addDays(date, shift))}`),
    ...weeks.flatMap(({ heading, shift, phrase }) => [
      '',
      heading,
      ...[...'월화수목금토일'].map((day, place) => `- ${phrase(day)}: ${toYmd(addDays(monday, shift + place))}`),
    ]),
  ].join('\n')
}

const describeField = ({ key, label, type, required }: TemplateField) => `${key}(${label}, ${type}${required ? ', 필수' : ''})`

function describeTemplates(templates: ApprovalTemplate[]): string {
  // An empty description drops its parentheses, and a template without fields says 없음, because
  // joining an empty list gives an empty string.
  return templates
    .flatMap(({ key, name, description, fields }) => [
      `- ${key} = ${name}${description ? ` (${description})` : ''}`,
      `    필드: ${fields.map(describeField).join(', ') || '없음'}`,
    ])
    .join('\n')
}

export function buildApprovalPrompt(templates: ApprovalTemplate[], today: string): string {
  // The four keys of the schema are the ones withAiDraft reads from a draft, so they can't be
  // renamed here alone. "general" and "leave" are literal template keys, not taken from the list
  // above them.
  return `너는 한국 회사의 사내 전자결재 도우미다. 사용자가 자유롭게 쓴 글을 읽고 결재 기안 데이터로 바꾼다.
설명 문장 없이 JSON 객체 하나만 출력한다.

오늘 날짜: ${today}

[날짜 계산 툴 실행 결과 (Date Calculator Tool Output)]
아래 표는 상대 날짜 표현을 실제 날짜(YYYY-MM-DD)로 바꾼 것이다. 상대 날짜 표현에는 반드시 이 표를 쓴다.
${buildDateTable(today)}

사용 가능한 양식(template_key 와 각 양식의 필드):
${describeTemplates(templates)}

출력 JSON 스키마:
{
  "template_key": string, // 위 목록에서 가장 알맞은 key. 분명하지 않으면 "general"
  "title": string, // 문서 제목. 주어지지 않았으면 12자 안팎의 요약
  "fields": object, // 필드 key → 값(문자열). 고른 양식에 있는 key 만
  "custom_fields": [{ "label": string, "value": string }] // 양식의 어느 필드에도 맞지 않는 정보
}

규칙:
- template_key 는 반드시 위 목록의 key 중 하나다.
- fields 에는 고른 양식의 key 만 넣는다. 다른 양식의 key 나 짐작한 key 는 넣지 않는다.
- textarea 타입의 본문 필드(내용, 지출 내역, 사유 등)는 사용자 글의 요지를 정중한 문어체로 반드시 채운다.
- 그 밖의 필드는 값이 분명하지 않으면 뺀다(빈 문자열 금지). 금액, 날짜, 이름 같은 사실을 지어내지 않는다.
- number 필드에는 쉼표, "원", 단위 없이 숫자만 넣는다. 예: "1,500,000원" -> "1500000"
- date 필드는 "YYYY-MM-DD" 형식이다. 상대 표현은 날짜 표에서 찾고, 직접 계산하지 않는다.
- "A,B요일" 로 쓴 기간("다음주 월,화요일 휴가신청")은 A 의 날짜가 start_date, B 의 날짜가 end_date 다. 기간을 늘리지 않는다. 예: "다음주 월,화요일" 은 2026-06-08 ~ 2026-06-09, 2일.
- 휴가 양식(key "leave")에서 start_date 와 end_date 는 둘 다 기간에 포함되고, days 는 양 끝을 포함해 센 근무일 수다(월~화 2, 월~금 5).
- 그 밖의 정보는 custom_fields 에 {label, value} 로 넣고, 없으면 빈 목록 [] 으로 둔다.
- 한국어 값은 한국어 그대로 둔다.
- JSON 외에는 아무것도 출력하지 않는다(설명, 코드 펜스 금지).`
}
