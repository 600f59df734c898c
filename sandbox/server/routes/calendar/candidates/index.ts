/*
 * Serves the candidates that link a message to a calendar event. Findings are kept by message id
 * and shared by all who see the message, so one person's registering or dismissing changes what
 * the others get. A candidate comes from the quick parser or from a draft the client sends; both
 * go through the same step, which keeps the first. Access follows the message and is checked again
 * on each request.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { type CalendarCandidate, readCalendarCandidate } from '~/platform/bridge/tool-records/calendar-candidates'
import type { Message } from '../../../../people/types'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf } from '../../../request-fields'
import { canSeeMessage, sentBy, visibleMessage } from '../../../world/access'
import { examine, type Finding, findingsOf, register } from './records'

const base = '/api/v1/message-calendar-candidates'

const idOf = (request: FastifyRequest) => String(fieldsOf(request.params).id)

/**
 * Used for drafts from clients and for merged ones alike, so nothing unreadable as a candidate
 * gets stored or registered.
 */
function candidateOf(fields: Fields): CalendarCandidate {
  const candidate = readCalendarCandidate(fields)
  if (!candidate) throw new Refusal(400, 'draft 값이 필요합니다.')
  return candidate
}

/** Appointments found in messages. Its writer has a message examined; whoever sees it sees, registers or dismisses its candidate. */
export function routes({ app, world, asker }: Context): void {
  const seenMessage = (request: FastifyRequest) => visibleMessage(world, idOf(request), asker(request))

  function ownMessage(request: FastifyRequest): Message {
    const message = seenMessage(request)
    // Seeing the message is checked first, so a person who cannot see it is refused by
    // visibleMessage and does not get this 403.
    if (!sentBy(message, asker(request).tag)) throw new Refusal(403, '본인 메시지에서만 일정을 찾을 수 있습니다.')
    return message
  }

  async function namedFinding(request: FastifyRequest): Promise<Finding> {
    // Findings are keyed by message, while these routes name the candidate, hence the search
    // through the values.
    const finding = [...(await findingsOf(world)).values()].find(({ candidate }) => candidate.id === idOf(request))
    const message = finding && world.messages.get(finding.messageId)
    // An unknown candidate, a deleted message and one the asker may not see all end in the same
    // 404, which does not reveal that the candidate exists.
    const isSeen = message && !message.deletedAt && canSeeMessage(world, message, asker(request))
    if (!isSeen) throw new Refusal(404, '일정 후보를 찾을 수 없습니다.')
    return finding
  }

  /** What was found first stands: somebody may be acting on it. */
  async function keepFirst(message: Message, found: Finding | undefined) {
    const findings = await findingsOf(world)
    // Detecting again returns the stored candidate with its present status, even a dismissed one.
    // The check and the set have no await between them, so two requests cannot both store theirs.
    if (found && !findings.has(message.id)) findings.set(message.id, found)
    return { candidate: findings.get(message.id)?.candidate ?? null }
  }

  app.get(`${base}/by-message/:id`, async (request) => {
    const message = seenMessage(request)
    const finding = (await findingsOf(world)).get(message.id)
    return { candidates: finding && !message.deletedAt ? [finding.candidate] : [] }
  })

  app.post(`${base}/detect/:id`, async (request) => {
    const message = ownMessage(request)
    return keepFirst(message, examine(message))
  })

  app.post(`${base}/ai-draft/:id`, async (request) => {
    const message = ownMessage(request)
    // The id, status and origin come after the body's fields, so a client cannot set them.
    const candidate = candidateOf({ ...fieldsOf(request.body), id: randomUUID(), status: 'pending', created_by: 'qwen-webllm' })
    return keepFirst(message, { messageId: message.id, candidate })
  })

  app.post(`${base}/:id/save`, async (request) => {
    const { tag } = asker(request)
    const finding = await namedFinding(request)
    const body = fieldsOf(request.body)
    // The body's fields replace those of the draft one by one: sending just a title keeps the time
    // and place. The merged draft is read anew before it is used.
    const { draft } = candidateOf({ ...finding.candidate, draft: { ...finding.candidate.draft, ...body } })
    await register(world, finding, tag, 'title' in body ? 'edited' : 'saved', draft)
    // If somebody was quicker, register returns without doing anything, so the stored tag shows
    // who won. The same person saving twice gets the candidate again and no second event.
    if (finding.registeredBy !== tag) throw new Refusal(409, '다른 사람이 이미 등록한 일정입니다.')
    return { candidate: finding.candidate }
  })

  app.post(`${base}/:id/dismiss`, async (request) => {
    const finding = await namedFinding(request)
    // A registered candidate keeps its status, though the answer is the same. Dismissing is not
    // final, since register looks at `registeredBy` alone.
    if (!finding.registeredBy) finding.candidate = { ...finding.candidate, status: 'dismissed' }
    return { ok: true }
  })
}
