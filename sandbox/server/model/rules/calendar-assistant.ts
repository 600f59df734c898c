import { dayMs, hourMs, minuteMs } from '../../company/seoul-time'
import { placeIn, readTimes, subjectOf } from '../../routes/calendar/candidates/quick-parser'
import { type Prompt, questionOf, type RuleAnswer } from '../rule'

const weekdayLetters = '일월화수목금토'
const lengthPattern = /(?:(\d+)시간)?\s*(?:(\d+)분)?(?:\s*동안)?\s*$/
const companionPattern = /([가-힣]{2,4}?)(?: ?님)?(?:과|와|하고)\s/g

/** The prompt's table: "오늘", "내일", "모레", "이번주 월", "다음주 화" … */
function datesIn(system: string): Map<string, string> {
  const near = [...system.matchAll(/(오늘|내일|모레): (\d{4}-\d\d-\d\d)/g)].map(([, name = '', date = '']) => [name, date] as const)
  const weeks = [...system.matchAll(/^(이번주|다음주): (.*)$/gm)].flatMap(([, week, days = '']) =>
    [...days.matchAll(/(.)=(\d{4}-\d\d-\d\d)/g)].map(([, letter, date = '']) => [`${week} ${letter}`, date] as const),
  )
  return new Map([...near, ...weeks])
}

function dayNamedIn(text: string, dates: Map<string, string>): string | undefined {
  const today = dates.get('오늘') ?? ''
  const [, week, letter] = /(이번|다음)?\s*주?\s*([일월화수목금토])요일/.exec(text) ?? []
  if (letter && week) return dates.get(`${week}주 ${letter}`)
  if (letter) return [dates.get(`이번주 ${letter}`), dates.get(`다음주 ${letter}`)].find((date) => date && date > today)
  return dates.get(/오늘|내일|모레/.exec(text)?.[0] ?? '')
}

function ruleIn(text: string) {
  const [word] = /매주|격주|매일|매월/.exec(text) ?? []
  if (!word) return null
  const rule = { interval: word === '격주' ? 2 : 1, byweekday: null, count: null, until: null }
  if (!word.endsWith('주')) return { freq: word === '매일' ? 'DAILY' : 'MONTHLY', ...rule }
  return { freq: 'WEEKLY', ...rule, byweekday: Array.from(text.matchAll(/(.)요일/g), ([, letter = '']) => weekdayLetters.indexOf(letter)) }
}

/** Makes an event of a sentence, with the days of the prompt's table. */
export function answer(prompt: Prompt): RuleAnswer | undefined {
  if (!prompt.system.includes('회사 캘린더에 일정을 등록')) return undefined
  const text = questionOf(prompt)
  const [length, hours = 0, minutes = 0] = lengthPattern.exec(text) ?? []
  const sentence = text.slice(0, text.length - (length?.length ?? 0))
  const dates = datesIn(prompt.system)
  const times = readTimes(sentence)
  const day = dayNamedIn(sentence, dates) ?? (times && dates.get('오늘'))
  if (!day) return undefined

  // The table's days have no zone, so they are counted as if they were Greenwich's.
  const start = Date.parse(day) + (times?.start ?? 9 * hourMs)
  const saidLength = Number(hours) * hourMs + Number(minutes) * minuteMs
  const local = (time: number) => new Date(time).toISOString().slice(0, 16)
  const event = {
    title: subjectOf(sentence.replaceAll(companionPattern, ' ').replaceAll(/격주|이번(?= [일월화수목금토]요일)/g, ' ')) || '새 일정',
    start_at: local(start),
    end_at: local(start + (saidLength || (times ? times.end - times.start : hourMs))),
    all_day: text.includes('종일'),
    location: placeIn(sentence) ?? '',
    attendees: Array.from(sentence.matchAll(companionPattern), ([, name]) => name),
    recurrence: ruleIn(sentence),
  }
  const [, month, date] = day.split('-').map(Number)
  const weekday = weekdayLetters.charAt((Date.parse(day) / dayMs + 4) % 7)
  const hoursText = `${event.start_at.slice(11)}~${event.end_at.slice(11)}`
  const summary = `${month}/${date} (${weekday}) ${hoursText}${event.location && `, ${event.location}`} · ${event.title} — 등록할까요?`
  return { prose: `${summary}\n\`\`\`json\n${JSON.stringify(event, null, 2)}\n\`\`\`` }
}
