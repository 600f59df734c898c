/*
 * Holds what requests shown as a message card have in common: finding them, checking who may act
 * on them, choosing whom to ask and posting the card. To create one, a route turns the `channel`
 * field into a place, lists that place's people as candidates, checks the chosen targets against
 * them and posts the card there. Afterwards the card is the source for the requester and the
 * conversation, and it helps to decide who can see the request. The checks throw a Refusal instead
 * of returning a result, so callers just go on after them.
 */
import type { FastifyRequest } from 'fastify'
import type { RosterCandidate } from '~/platform/bridge/tool-records/request-cards'
import type { Message, Person } from '../../../../people/types'
import { accountTypeOf, isEmployee } from '../../../company/accounts'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, requiredText } from '../../../request-fields'
import { canSeeMessage, placeFor } from '../../../world/access'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { postMessage } from '../../../world/writing'

/** What both kinds of request have. */
export interface CardRequest {
  id: string
  /** The message that shows it; its sender is the requester. When that is deleted, the request is gone. */
  card: Message
  title: string
  status: 'open' | 'closed'
  /**
   * In milliseconds; undefined means that there is no deadline.
   */
  dueAt: number | undefined
  /** Who is asked by name. */
  targets: string[]
}

/**
 * Either a channel's slug, or null with the people of a direct conversation in `to`. A Message
 * fits this shape too, so a card can be passed as a place.
 */
type Place = { channel: string | null; to?: string[] }

export const requesterOf = ({ card }: CardRequest): string => card.from.id

export function refuseOthers(request: CardRequest, person: Person): void {
  if (requesterOf(request) !== person.tag) throw new Refusal(403, '요청자만 할 수 있습니다.')
}

export function refuseClosed({ status }: CardRequest): void {
  if (status === 'closed') throw new Refusal(409, '이미 마감된 요청입니다.')
}

/** The request that the path names, for those who see its card or are part of it. */
export function namedRequest<Request extends CardRequest>(
  world: World,
  requests: Map<string, Request>,
  call: FastifyRequest,
  person: Person,
): Request {
  const request = requests.get(String(fieldsOf(call.params).id))
  // The requester and the targets get in even if they can't see the card's conversation, for
  // example after leaving the channel.
  const isOpenTo = (known: Request) =>
    [requesterOf(known), ...known.targets].includes(person.tag) || canSeeMessage(world, known.card, person)
  // One 404 covers an unknown id, a deleted card and a caller without access, so the answer
  // doesn't reveal that a request exists.
  if (!request || request.card.deletedAt || !isOpenTo(request)) throw new Refusal(404, '요청을 찾을 수 없습니다.')
  return request
}

/** The field `channel` holds a slug, or "dm:" and the peer's tag. */
export function placeOf(world: World, fields: Fields, person: Person): Place {
  const key = requiredText(fields, 'channel', '채널이 필요합니다.')
  // "dm:harin.park" becomes a place for the single peer harin.park; other values are used whole as
  // a slug.
  return key.startsWith('dm:') ? placeFor(world, undefined, [key.slice('dm:'.length)], person) : placeFor(world, key, [], person)
}

export function titleOf(fields: Fields): string {
  const title = requiredText(fields, 'title', '제목이 필요합니다.')
  // A long title is refused, not cut; exactly 300 characters still pass.
  if (title.length > 300) throw new Refusal(400, '제목은 300자까지 쓸 수 있습니다.')
  return title
}

/**
 * Tells why somebody can't be asked. The `employee` entry is for accounts of that type which
 * isEmployee still turns down although they haven't departed.
 */
const reasonsByAccountType = { guest: 'external', service: 'bot', system: 'system', test: 'test', employee: 'unregistered' }

/** The people of a conversation. Only employees can be asked. */
export function candidatesOf(world: World, { channel, to = [] }: Place, requester: string): RosterCandidate[] {
  // A channel gives its members, and an unknown one gives nobody. In a direct conversation the set
  // keeps the requester from appearing twice if they are also in `to`.
  const tags = channel ? (world.channels.get(channel)?.members.keys() ?? []) : new Set([requester, ...to])
  // Tags without a person are dropped. People who can't be asked stay in the list with a reason,
  // and having departed goes before the account type.
  return [...tags]
    .flatMap((tag) => world.people.get(tag) ?? [])
    .map((person) => ({
      user_tag: person.tag,
      display_name: nameOf(world, person.tag),
      eligible: isEmployee(person),
      ...(!isEmployee(person) && { reason: person.departed ? 'departed' : reasonsByAccountType[accountTypeOf(person)] }),
    }))
}

export const eligibleTags = (candidates: RosterCandidate[]): string[] =>
  candidates.filter(({ eligible }) => eligible).map(({ user_tag }) => user_tag)

export function checkedTargets(tags: string[], candidates: RosterCandidate[]): string[] {
  if (tags.length === 0) throw new Refusal(400, '대상자를 한 명 이상 선택하세요.')
  const eligible = new Set(eligibleTags(candidates))
  // One unsuitable tag refuses the whole selection; nobody is left out silently.
  if (!tags.every((tag) => eligible.has(tag))) throw new Refusal(400, '이 대화의 재직 직원만 대상이 될 수 있습니다.')
  // Repeated tags are merged, so later counts of targets count people.
  return [...new Set(tags)]
}

export function postCard(
  world: World,
  place: Place,
  requester: Person,
  type: 'doc_request' | 'ack_request',
  payload: Fields & { title: string },
): Message {
  // The message type is also the key of the payload in `cards`, so the two always match. The title
  // serves as the message's text.
  return postMessage(world, {
    ...place,
    from: { type: 'user', id: requester.tag },
    body: payload.title,
    msgType: type,
    cards: { [type]: payload },
  })
}
