// The same seed always gives the same data, on every machine.
const family = '김이박최정강조윤장임한오서신권황안송류홍'
const given = [
  '민준',
  '서연',
  '도윤',
  '지우',
  '하준',
  '수아',
  '지호',
  '예은',
  '준서',
  '채원',
  '현우',
  '다은',
  '유진',
  '시우',
  '나연',
  '태윤',
  '소율',
  '건우',
  '가은',
  '성민',
]
const topics = ['디자인', '서버', '모바일', '영업', '인사', '마케팅', '재무', '고객지원', '품질', '기획']
const rooms = ['공지', '회의', '배포', '질문', '주간보고', '일정', '자료', '리뷰', '장애대응', '잡담']
const when = ['오늘', '내일 오전에', '이번 주 안에', '점심 먹고', '회의 끝나고', '방금', '월요일까지', '퇴근 전에']
const what = [
  '견적서를',
  '배포 일정을',
  '회의록을',
  '고객 문의를',
  '디자인 시안을',
  '테스트 결과를',
  '계약서 초안을',
  '접속 기록을',
  '발표 자료를',
  '예산안을',
]
const does = [
  '확인했습니다.',
  '다시 보내 드릴게요.',
  '검토해 주시면 감사하겠습니다.',
  '공유드립니다!',
  '수정해서 올렸어요.',
  '같이 볼까요?',
  '정리하는 중입니다.',
  '승인 부탁드려요.',
]
const codes = ['git pull --rebase', 'SELECT count(*) FROM orders', 'npm run build', 'HTTP 503']
const blocks = [
  '```\nconst total = items.reduce((sum, item) => sum + item.price, 0)\nconsole.log(total)\n```',
  '```\nerror: connection refused\n  at connect (db.js:42)\n```',
]
const emojis = ['👍', '❤️', '😂', '🎉', '👀', '🙏']
const start = Date.UTC(2026, 0, 5)

// mulberry32
function randomFrom(seed: number) {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0
    let t = Math.imul(seed ^ (seed >>> 15), seed | 1)
    t ^= t + Math.imul(t ^ (t >>> 7), t | 61)
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
}

// Ends the text of message `index` of a channel and of no other, so that it can be found on the screen.
export const mark = (channel: number, index: number) => `(${channel}-${index})`

function makeMessages(seed: number, people: { id: string }[], channel: number, first: number, count: number) {
  const random = randomFrom(seed * 1e6 + channel * 1e4 + first)
  const below = (n: number) => Math.floor(random() * n)
  const pick = <T>(list: T[]): T => {
    const one = list[below(list.length)]
    if (one === undefined) throw new Error('Nothing to pick from')
    return one
  }
  const sentence = () => `${pick(when)} ${pick(what)} ${pick(does)}`
  const line = () => {
    const kind = random()
    if (kind < 0.06) return `${sentence()} https://example.com/docs/${below(10000)}`
    if (kind < 0.1) return `${sentence()} \`${pick(codes)}\``
    return kind < 0.4 ? `${sentence()} ${sentence()}` : sentence()
  }
  const some = () => [...new Set(Array.from({ length: 1 + below(4) }, () => pick(people).id))]
  return Array.from({ length: count }, (_, i) => {
    const index = first + i
    const lines = Array.from({ length: pick([1, 1, 1, 2, 2, 3, 4, 5]) }, line)
    if (lines.length === 1 && random() < 0.05) lines.unshift(pick(blocks))
    const at = start + (index * 100 + channel) * 60_000
    return {
      id: `${channel}-${index}`,
      channel,
      index,
      author: pick(people).id,
      at,
      text: `${lines.join('\n')} ${mark(channel, index)}`,
      reactions: random() < 0.15 ? [...new Set([pick(emojis), pick(emojis)])].map((emoji) => ({ emoji, people: some() })) : [],
      replies: random() < 0.05 ? some().map((author, n) => ({ author, at: at + (n + 1) * 60_000, text: sentence() })) : [],
    }
  })
}

export const messagesPerChannel = 300

export type ChatData = ReturnType<typeof makeData>

export function makeData({ seed = 1, channels = 100, people = 20, messages = messagesPerChannel } = {}) {
  const team = Array.from({ length: people }, (_, i) => ({
    id: `p${i}`,
    name: `${family[i % family.length]}${given[(i * 7) % given.length]}`,
  }))
  return {
    seed,
    people: team,
    channels: Array.from({ length: channels }, (_, i) => ({
      index: i,
      name: `${topics[i % topics.length]} ${rooms[Math.floor(i / topics.length) % rooms.length]}`,
      messages: makeMessages(seed, team, i, 0, messages),
    })),
  }
}

// The next `count` messages of a channel: what arrives while somebody looks at it.
export const nextMessages = ({ seed, people, channels }: ChatData, channel: number, count: number) =>
  makeMessages(seed, people, channel, channels[channel]?.messages.length ?? 0, count)
