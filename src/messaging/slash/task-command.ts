import type { Priority } from '~/platform/bridge/records'
import { parseDueToken } from './due-token'

export interface SlashTask {
  /** A request needs somebody else to do it. */
  command: 'task' | 'request'
  title: string
  /** Absent when the task is my own. */
  assignee_tag?: string
  /** ISO time in UTC. */
  due_at?: string
  priority?: Priority
  channel_slug?: string
}

type SlashTaskResult = { ok: true; parsed: SlashTask } | { ok: false; error: string }

const commandWord = /^\/(할일|task|요청|request)(?=\s|$)/i
const requestWords = ['요청', 'request']
const maxTitleLength = 200

const priorityWords: Record<string, Priority> = {
  높음: 'high',
  high: 'high',
  h: 'high',
  낮음: 'low',
  low: 'low',
  l: 'low',
  보통: 'normal',
  normal: 'normal',
  n: 'normal',
  med: 'normal',
  medium: 'normal',
}

function parsePriorityWord(word: string): Priority | undefined {
  const key = word.toLowerCase()
  return Object.hasOwn(priorityWords, key) ? priorityWords[key] : undefined
}

export function isTaskSlashCommand(text: string): boolean {
  return commandWord.test(text.trim())
}

/**
 * Reads "/할일 보고서 검토 ^금요일 !높음 @kim #sales". Marked words may stand anywhere; of several with one mark the last
 * valid one counts. What is left is the title.
 */
export function parseSlashTask(text: string): SlashTaskResult {
  const trimmed = text.trim()
  const [match, word = ''] = commandWord.exec(trimmed) ?? []
  if (match === undefined) return refused('슬래시 명령이 아님')
  const rest = trimmed.slice(match.length).trim()
  if (!rest) return refused('제목이 필요합니다. 예: /할일 보고서 검토 ^금요일 !높음')

  const parsed: SlashTask = { command: requestWords.includes(word.toLowerCase()) ? 'request' : 'task', title: '' }
  const titleWords = rest.split(/\s+/).filter((part) => !readMarkedWord(part, parsed))
  parsed.title = titleWords.join(' ')

  if (!parsed.title) return refused('제목이 필요합니다')
  if (parsed.title.length > maxTitleLength) return refused(`제목은 ${maxTitleLength}자 이하`)
  if (parsed.command === 'request' && !parsed.assignee_tag) {
    return refused('`/요청` 은 받는 사람이 필요합니다. 예: /요청 @kim 보고서 검토')
  }
  return { ok: true, parsed }
}

const refused = (error: string): SlashTaskResult => ({ ok: false, error })

/** Puts what a marked word says into the task. False for a word of the title. */
function readMarkedWord(part: string, task: SlashTask): boolean {
  const value = part.slice(1)
  if (!value) return false
  switch (part[0]) {
    case '@':
      task.assignee_tag = value
      return true
    case '#':
      task.channel_slug = value
      return true
    case '^':
      task.due_at = parseDueToken(value) ?? task.due_at
      return true
    case '!':
      task.priority = parsePriorityWord(value) ?? task.priority
      return true
    default:
      return false
  }
}
