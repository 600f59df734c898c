import { workingDaysBetween } from '../../company/working-days'
import { type Prompt, questionOf, type RuleAnswer } from '../rule'

/** The fields of the prompt's templates, by template key. */
function templatesIn(system: string) {
  const fieldsIn = (line: string) => [...line.matchAll(/(\w+)\(.*?, (\w+)(?:, 필수)?\)/g)].map(([, key = '', type]) => ({ key, type }))
  return new Map([...system.matchAll(/^- (\S+) = .*\n {4}필드: (.*)$/gm)].map(([, key, line = '']) => [key, fieldsIn(line)]))
}

/** The prompt's table of dates, by phrasing. */
function datesIn(system: string): Map<string, string | undefined> {
  const lines = [...system.matchAll(/^- (.+): (\d{4}-\d\d-\d\d)$/gm)]
  return new Map(lines.flatMap(([, phrasings = '', date]) => phrasings.split(' / ').map((phrasing) => [phrasing, date] as const)))
}

const weekdays = /(이번|다다음|다음|지난) ?주? ?([월화수목금토일])(?:요일)?(?: ?(?:[,·~-]|부터) ?([월화수목금토일]))?/

/** "다음 주 월·화", "이번주 수요일부터 금요일", "내일" */
function periodIn(text: string, dates: Map<string, string | undefined>) {
  const [, week, first, last = first] = weekdays.exec(text) ?? []
  const nearDay = /오늘|내일|모레|글피/.exec(text)?.[0] ?? ''
  const [start, end] = [first, last].map((day) => dates.get(week ? `${week}주 ${day}요일` : nearDay))
  if (!start || !end || end < start) return {}
  return { start_date: start, end_date: end, days: text.includes('반차') ? '0.5' : String(workingDaysBetween(start, end).length) }
}

/** Fills the leave form for a text that speaks of leave, and else the general form. The text itself becomes the body. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (!prompt.system.includes('전자결재 도우미')) return undefined
  const text = questionOf(prompt)
  const templates = templatesIn(prompt.system)
  const isLeave = templates.has('leave') && /연차|월차|반차|휴가/.test(text)
  const template_key = isLeave ? 'leave' : 'general'
  const known: Record<string, string | undefined> = isLeave ? periodIn(text, datesIn(prompt.system)) : {}
  const fields = Object.fromEntries(
    (templates.get(template_key) ?? []).map(({ key, type }) => [key, type === 'textarea' ? text : known[key]]),
  )
  return {
    json: { template_key, title: isLeave ? '휴가 신청' : text.slice(0, 12), fields, custom_fields: [] },
    fenced: prompt.door === 'webllm',
  }
}
