/**
 * What people say stands in text files under `talk/`; blank lines part one conversation from the next.
 *
 *     -- 1 16:40              one working day ago, 16:40 (0 is today); without this line the conversation finds its own time
 *     하린: 점검표 올려 두었어요. [[file:checklist 👍3 pinned]]
 *     | a further line of the same message
 *     ~ 점검표 올렸어요.        an earlier wording: the message has been edited
 *     > 민준: 확인했습니다.     a reply in the thread of the message above
 *     ...                     a longer silence
 *     09:20 deploy-bot «[PASS] web 1.4.2»: a message with a title, at a time of its own
 *
 * A speaker is somebody's given name, a service, a team ("디자인", "디자인2") or just anyone ("A", "B"). In double square
 * brackets stand reactions with their number, "file:…", "card:…", "high", "low", "pinned", "deleted" and "unread". What the texts may hold
 * in braces is told in `phrases.ts`.
 */
export interface Talk {
  daysBack?: number
  minute?: number
  /** The two people of a direct conversation, as its first line names them. */
  between: string[]
  lines: TalkLine[]
}

export interface TalkLine {
  speaker: string
  title: string | null
  body: string
  reply: boolean
  minute?: number
  afterSilence: boolean
  earlierWordings: string[]
  reactions: { emoji: string; count: number }[]
  files: string[]
  card?: string
  priority: 'low' | 'normal' | 'high'
  pinned: boolean
  deleted: boolean
  /** Only of direct messages; in channels people have read up to some point. */
  unread: boolean
}

const saidPattern = /^(> )?(?:(\d\d:\d\d) )?([^\s:«|~>]+)(?: «(.+?)»)?:(?: (.*))?$/
const marksPattern = /\s*\[\[([^\]]*)\]\]$/

function minuteOf(clock: string): number {
  const [hours, minutes] = clock.split(':').map(Number)
  return (hours ?? 0) * 60 + (minutes ?? 0)
}

function applyMarks(line: TalkLine, marks: string): void {
  for (const mark of marks.split(' ')) {
    const reaction = /^([^\w:]+)(\d+)$/u.exec(mark)
    if (reaction?.[1]) line.reactions.push({ emoji: reaction[1], count: Number(reaction[2]) })
    else if (mark.startsWith('file:')) line.files.push(mark.slice(5))
    else if (mark.startsWith('card:')) line.card = mark.slice(5)
    else if (mark === 'high' || mark === 'low') line.priority = mark
    else if (mark === 'pinned') line.pinned = true
    else if (mark === 'deleted') line.deleted = true
    else if (mark === 'unread') line.unread = true
    else throw new Error(`Unknown mark "${mark}" after "${line.body}"`)
  }
}

function takeMarks(line: TalkLine): void {
  const marks = marksPattern.exec(line.body)
  if (!marks) return
  line.body = line.body.slice(0, marks.index)
  applyMarks(line, marks[1] ?? '')
}

function readTalk(block: string): Talk {
  const talk: Talk = { between: [], lines: [] }
  let silence = false
  for (const text of block.split('\n')) {
    const last = talk.lines.at(-1)
    if (text.startsWith('-- ')) {
      const [days, clock, ...between] = text.slice(3).split(' ')
      talk.daysBack = Number(days)
      if (clock) talk.minute = minuteOf(clock)
      talk.between = between
    } else if (text === '...') silence = true
    else if (text.startsWith('|') && last) last.body += `\n${text.slice(2)}`
    else if (text.startsWith('~ ') && last) last.earlierWordings.push(text.slice(2))
    else {
      const said = saidPattern.exec(text)
      if (!said?.[3]) throw new Error(`Nobody says "${text}"`)
      talk.lines.push({
        speaker: said[3],
        title: said[4] ?? null,
        body: said[5] ?? '',
        reply: said[1] !== undefined,
        ...(said[2] ? { minute: minuteOf(said[2]) } : {}),
        afterSilence: silence,
        earlierWordings: [],
        reactions: [],
        files: [],
        priority: 'normal',
        pinned: false,
        deleted: false,
        unread: false,
      })
      silence = false
    }
  }
  talk.lines.forEach(takeMarks)
  return talk
}

export function readTalks(file: string): Talk[] {
  return file
    .split(/\n\s*\n/)
    .map((block) => block.trim())
    .filter((block) => block !== '')
    .map(readTalk)
}
