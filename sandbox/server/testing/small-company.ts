/*
 * Builds a small company whose times are all counted in minutes from one fixed moment, so tests
 * can name exact times and ids. The helpers fill in plain defaults, and `more` overrides them
 * where a person or channel differs. Each call of `smallCompany` makes new objects, so changes
 * made in one do not show in the next.
 */
import type { Channel, Company, Message, Person } from '../../people/types'

const start = Date.parse('2026-03-02T00:00:00Z')
/** Minutes since the small company's history began. */
export const minute = (count: number) => start + count * 60_000

const person = (tag: string, more: Partial<Person> = {}): Person => ({
  tag,
  name: tag,
  email: `${tag}@example.com`,
  role: '',
  team: '',
  kind: 'internal',
  lastSeenAt: minute(0),
  ...more,
})

/**
 * Reading starts at the moment of joining, so later messages count as unread.
 */
const member = (joinedAt: number) => ({ joinedAt, lastReadAt: joinedAt, sortOrder: 0 })

/**
 * `members` maps a tag to the minute of joining: `bom: 3` joined at 00:03.
 */
const channel = (slug: string, members: Record<string, number>, more: Partial<Channel> = {}): Channel => ({
  slug,
  name: slug,
  description: '',
  visibility: 'public',
  historyVisibility: 'full',
  tags: [],
  createdBy: 'ara',
  createdAt: start,
  defaultSubscribe: false,
  defaultPriority: 'normal',
  members: new Map(Object.entries(members).map(([tag, joined]) => [tag, member(minute(joined))])),
  ...more,
})

/**
 * The id joins channel and minute, as in `open-3`, so it stays unique only with one message per
 * channel and minute.
 */
const message = (place: string, from: string, at: number): Message => ({
  id: `${place}-${at}`,
  channel: place,
  from: { type: 'user', id: from },
  to: [],
  title: null,
  body: `${place} ${at}`,
  priority: 'normal',
  msgType: 'standard',
  cards: {},
  attachments: [],
  createdAt: minute(at),
  replyTo: null,
  revisions: [],
  reactions: [],
  readBy: new Set(),
})

/** Three colleagues and a guest; a channel for all, one with a closed past, and one that is archived. Ara wrote everything. */
export function smallCompany(): Company {
  // Bom joins `closed` at minute 3, so messages 1 and 2 there lie before his time.
  return {
    people: [person('ara'), person('bom'), person('dan'), person('guest', { kind: 'external' }), person('gone', { departed: true })],
    channels: [
      channel('open', { ara: 0, bom: 0 }),
      channel('closed', { ara: 0, bom: 3, guest: 0 }, { visibility: 'private', historyVisibility: 'since_join' }),
      channel('old', { ara: 0, bom: 0 }, { archivedAt: minute(10), archivedBy: 'ara' }),
    ],
    sections: [],
    messages: [1, 2, 3, 4, 5].flatMap((at) => [message('open', 'ara', at), message('closed', 'ara', at)]),
    files: [],
  }
}
