import type { Channel, Company, Message } from '../../../people/types'
import { isEmployee } from '../../company/accounts'
import { dayMs } from '../../company/seoul-time'

const madeBy = 'yerin.shin'
/** So long after the message that it repeats. */
const repeatedAfterMs = 90_000

/** The kinds of card that the academy's slides lead to. */
const cardTypes = ['mail_card', 'secret', 'camera', 'screen_share', 'doc_request', 'ack_request', 'report', 'vault_file']

/** Where the academy's links lead, with a working card of each kind, and where the scenario runner reports to. */
export function seedCompany(company: Company, now: number): void {
  const createdAt = now - 90 * dayMs
  const channel = (slug: string, description: string): Channel => ({
    slug,
    name: slug,
    description,
    visibility: 'public',
    historyVisibility: 'full',
    tags: [],
    createdBy: madeBy,
    createdAt,
    defaultSubscribe: false,
    defaultPriority: 'normal',
    members: new Map(
      company.people
        .filter(isEmployee)
        .map(({ tag }) => [tag, { joinedAt: createdAt, lastReadAt: now, sortOrder: company.channels.length }]),
    ),
  })
  company.channels.push(
    channel('academy', '아카데미에서 소개하는 카드를 직접 눌러 보는 채널'),
    channel('test-results', '시나리오 러너의 실행 결과가 올라옵니다.'),
  )
  const examples = [
    company.messages.findLast(({ msgType, attachments, channel }) => channel && msgType === 'standard' && attachments.length > 0),
    ...cardTypes.map((type) => company.messages.find(({ msgType, channel }) => channel && msgType === type)),
  ].filter((message) => message !== undefined)
  const taken = new Set(company.messages.map((message) => message.createdAt))
  company.messages.push(...examples.map((message, place) => repeated(message, `academy-${place + 1}`, now, taken)))
}

/** The same card once more. What is behind it stays with the first message, so the copy is always the later one. */
function repeated(message: Message, id: string, now: number, taken: Set<number>): Message {
  let createdAt = Math.min(message.createdAt + repeatedAfterMs, now)
  while (taken.has(createdAt)) createdAt++
  taken.add(createdAt)
  return { ...message, id, channel: 'academy', createdAt, replyTo: null, revisions: [], reactions: [], readBy: new Set() }
}

export function routes(): void {
  // Both are ordinary channels.
}
