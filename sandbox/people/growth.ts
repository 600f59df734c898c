/*
 * Fills an existing company, in place, with hundreds of people, direct messages, one very long
 * channel and many small ones. The people are made first, because their tags serve as authors and
 * members in all later steps. Those steps append through two helpers that share one dice and one
 * message counter, so their order decides which text and which author each message gets. Messages
 * are written out of time order and sorted once at the end. Call it once per company: a second run
 * would push the same tags and message ids again.
 */
import { createDice, type Dice } from './dice'
import type { Channel, Company, Message, Person } from './types'

const minute = 60_000
const day = 24 * 60 * minute
const newChannels = 200

/** Who has the fullest desk, and whom they write with most. */
const desk = 'jiwoo.han'
const closeColleague = 'harin.park'

/** The channel that everybody has written in for years. */
const longChannel = 'field-desk'

const surnames =
  'kim 김, lee 이, park 박, choi 최, jung 정, kang 강, jo 조, yoon 윤, jang 장, lim 임, oh 오, shin 신, kwon 권, hong 홍, noh 노'
const givenNames =
  'minji 민지, junseo 준서, haeun 하은, siwoo 시우, jimin 지민, yuna 유나, taeo 태오, sumin 수민, hyejin 혜진, woojin 우진, nari 나리, dohyun 도현, sohee 소희, gunwoo 건우, yebin 예빈, seungho 승호, eunbi 은비, jaemin 재민, dain 다인, hyunsu 현수, mirae 미래, kyuri 규리, inho 인호, boram 보람, sejin 세진, chanho 찬호, yoonah 윤아, minho 민호, jiho 지호, areum 아름, kibum 기범, suji 수지'
const teams = ['기획', '디자인', '개발', '영업', '현장운영', '총무']
const places =
  '강남, 홍대, 잠실, 판교, 수원, 인천, 대전, 대구, 광주, 울산, 창원, 전주, 청주, 천안, 춘천, 강릉, 속초, 여수, 목포, 포항, 경주, 제주, 서귀포, 안양, 일산, 김포, 평택, 세종'
const jobs = '로비 화면, 매장 개편, 메뉴판, 주차 안내, 전시 안내, 사이니지 점검, 콘텐츠 교체, 신규 설치, 유지보수, 철거'
const sayings = [
  '현장 확인했습니다. 이상 없습니다.',
  '화면 한 대가 깜빡여서 케이블을 바꿨습니다.',
  '내일 오전에 다시 들르겠습니다.',
  '콘텐츠 교체 끝났습니다.',
  '담당자분과 통화했고 다음 주로 미뤘습니다.',
  '사진은 저녁에 올리겠습니다.',
  '부품이 도착했습니다.',
  '네, 확인했습니다.',
]

const listed = (text: string) => text.split(', ')
const pairs = (text: string) => listed(text).map((entry) => entry.split(' ') as [string, string])

/** 480 more people, with every surname once beside every given name. */
function newPeople(now: number, dice: Dice): Person[] {
  // 15 surnames times 32 given names make 480 pairs, so no tag occurs twice among them. The
  // surname is the outer loop: the first 32 people are all 김, and a slice of the first 40 adds
  // eight named 이.
  return pairs(surnames).flatMap(([surnameTag, surname]) =>
    pairs(givenNames).map(([givenTag, given]) => {
      const tag = `${givenTag}.${surnameTag}`
      return {
        tag,
        name: surname + given,
        email: `${tag}@brevant.example`,
        role: '사원',
        team: dice.pick(teams),
        kind: 'internal',
        lastSeenAt: now - dice.between(1, 3000) * minute,
      }
    }),
  )
}

/**
 * Makes a company of some 20 people one of 500 with years behind it: lists that a request reads up to a limit go on beyond
 * it. 한지우 is in nearly all that is new.
 */
export function addYears(company: Company, now: number): void {
  // The fixed seed repeats the same choices at each start. One more or one fewer roll anywhere
  // shifts every choice after it.
  const dice = createDice('years')
  const people = newPeople(now, dice)
  const tags = people.map(({ tag }) => tag)
  let told = 0

  // `more` is spread last and so replaces defaults such as `channel` or `readBy`. Ids run from
  // `years-1` in the order of calls, not of time.
  function say(from: string, createdAt: number, more: Partial<Message> = {}): Message {
    told += 1
    const message: Message = {
      id: `years-${told}`,
      channel: null,
      from: { type: 'user', id: from },
      to: [],
      title: null,
      body: dice.pick(sayings),
      priority: 'normal',
      msgType: 'standard',
      cards: {},
      attachments: [],
      createdAt,
      replyTo: null,
      revisions: [],
      reactions: [],
      readBy: new Set(),
      ...more,
    }
    company.messages.push(message)
    return message
  }

  // The sort order is taken before the channel is pushed, so each new channel lands one place
  // after the one before: with 20 channels present it gets 120, the next 121. All members share
  // the same `lastReadAt`.
  function found(slug: string, name: string, members: string[], createdAt: number, lastReadAt: number): Channel {
    const channel: Channel = {
      slug,
      name,
      description: '',
      visibility: 'public',
      historyVisibility: 'full',
      tags: [],
      createdBy: members[0] ?? desk,
      createdAt,
      defaultSubscribe: false,
      defaultPriority: 'normal',
      members: new Map(members.map((tag) => [tag, { joinedAt: createdAt, lastReadAt, sortOrder: 100 + company.channels.length }])),
    }
    company.channels.push(channel)
    return channel
  }

  /** Forty colleagues wrote months ago, and some were never read; since then one has written without end. */
  function tellDirectMessages(): void {
    tags.slice(0, 40).forEach((tag, index) => {
      // Index 0 wrote 200 days ago and index 39 wrote 161 days ago. Indexes 0, 8, 16, 24 and 32
      // stay unread.
      say(tag, now - (200 - index) * day, { to: [desk], readBy: new Set(index % 8 === 0 ? [] : [desk]) })
    })
    // The forty messages above are already among these, so the list isn't empty and the long
    // exchange starts after the last of all direct messages.
    const latest = Math.max(...company.messages.filter(({ channel }) => !channel).map(({ createdAt }) => createdAt))
    for (let index = 1; index <= 600; index += 1) {
      const [from, to] = index % 2 === 0 ? [desk, closeColleague] : [closeColleague, desk]
      // Dividing by 601 rather than 600 spreads the messages evenly and keeps the last one short
      // of `now`. Odd indexes come from the colleague, even ones from the desk.
      say(from, latest + Math.floor(((now - latest) * index) / 601), { to: [to], readBy: new Set([to]) })
    }
  }

  /** Three thousand messages, of which 한지우 hasn't read 150; what is important, pinned or long discussed lies far back. */
  function tellLongChannel(): void {
    const members = [desk, closeColleague, ...tags.slice(0, 60)]
    const total = 3000
    // One message every six hours: index 0 lies 750 days back, index 2999 six hours.
    const timeOf = (index: number) => now - (total - index) * 6 * 60 * minute
    // Founded one step before the first message. Read up to index 2849, which leaves 2850 to 2999,
    // the 150 unread ones.
    found(longChannel, '현장 상황실', members, timeOf(-1), timeOf(total - 151))
    for (let index = 0; index < total; index += 1) {
      // `slice(1)` drops the desk from the draw, so it writes only every 25th message here.
      const parent = say(index % 25 === 0 ? desk : dice.pick(members.slice(1)), timeOf(index), { channel: longChannel })
      if (index === 400) Object.assign(parent, { pinnedAt: timeOf(401), pinnedBy: closeColleague })
      if (index % 600 === 0) parent.priority = 'high'
      if (index === total - 400) parent.body = `@${desk} 이 건은 직접 확인 부탁드립니다.`
      // 800 is also a multiple of 25, so its case has to come first to get 130 replies instead of
      // one.
      const replies = index === 800 ? 130 : index % 25 === 0 ? 1 : 0
      for (let reply = 1; reply <= replies; reply += 1)
        say(dice.pick(members.slice(1)), now - (reply * 40 + index / 100) * minute, { channel: longChannel, replyTo: parent.id })
    }
  }

  function tellOtherChannels(): void {
    const names = listed(places).flatMap((place) => listed(jobs).map((job) => `${place} ${job}`))
    // 28 places times 10 jobs give 280 names; the first 200 cover the first 20 places completely.
    names.slice(0, newChannels).forEach((name, index) => {
      // Every eighth channel, from index 7 on, goes without the desk: 25 of the 200.
      const members = [...(index % 8 === 7 ? [] : [desk]), ...dice.shuffle(tags).slice(0, 12)]
      const createdAt = now - (900 - index * 3) * day
      const slug = `site-${index + 1}`
      found(slug, name, members, createdAt, now)
      for (let hour = 1; hour <= 3; hour += 1) say(dice.pick(members), createdAt + hour * 60 * minute, { channel: slug })
    })
  }

  company.people.push(...people)
  for (const channel of company.channels.filter(({ defaultSubscribe }) => defaultSubscribe))
    for (const tag of tags) channel.members.set(tag, { joinedAt: now - 100 * day, lastReadAt: now, sortOrder: 0 })
  tellDirectMessages()
  tellLongChannel()
  tellOtherChannels()
  // Needed because each step above appends its own stretch of time, and recent replies stand right
  // behind old parents.
  company.messages.sort((one, other) => one.createdAt - other.createdAt)
  company.grown = true
}
