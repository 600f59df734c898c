/*
 * Serves requests for documents from creation through submission and review to closing. Creating
 * one posts a card into a conversation and stores the request, with that card, under a new id.
 * Every later call goes through `named`, which finds the request and checks access, and then
 * applies the stricter checks for submitters or for the requester. Requests and their submissions
 * are changed in place in a map kept per world, and the answers are built from them for the person
 * who asks.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import type { AttachmentRecord } from '~/platform/bridge/records'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf, oneOf, textOf, textsOf, timeOf } from '../../../request-fields'
import { readAttachments } from '../../../world/attachments'
import { isoTime } from '../../../world/iso-time'
import { perWorld } from '../../../world/per-world'
import type { World } from '../../../world/world'
import { candidatesOf, checkedTargets, namedRequest, placeOf, postCard, refuseClosed, refuseOthers, titleOf } from './card-request'
import { type DocRequest, docRequestRecord, docStatusRecord, maySubmit } from './documents'

const docRequestsOf = perWorld(async (world) => (await import('./seed')).seedDocRequests(world))

const path = '/api/v1/document-requests'

/**
 * Throws at the first problem, so a submission is taken whole or not at all.
 */
function checkFiles(world: World, files: AttachmentRecord[], { allow_multiple, max_files, allowed_exts }: DocRequest): void {
  // Without `allow_multiple` the limit is 1, whatever `max_files` says.
  const most = allow_multiple ? max_files : 1
  if (files.length === 0) throw new Refusal(400, '제출할 파일이 없습니다.')
  if (files.length > most) throw new Refusal(400, `파일은 ${most}개까지 제출할 수 있습니다.`)
  for (const { url, name } of files) {
    // The part after `/uploads/` has to be a known file of this world: "/uploads/plan.pdf" is
    // looked up as "plan.pdf".
    if (!world.files.has(url.match(/^\/uploads\/(.+)/)?.[1] ?? '')) throw new Refusal(400, `업로드되지 않은 파일입니다: ${name}`)
    // Looks at the end of the lower-cased file name, not at the content. A null list allows every
    // type.
    if (allowed_exts && !allowed_exts.some((kind) => name.toLowerCase().endsWith(kind)))
      throw new Refusal(400, `허용되지 않은 형식입니다: ${name}`)
  }
}

export function documentRoutes({ app, world, asker }: Context): void {
  async function named(call: FastifyRequest) {
    const person = asker(call)
    const request = namedRequest(world, await docRequestsOf(world), call, person)
    // `record` is a function so that handlers can call it after their change; a record built here
    // would show the old state.
    return { person, request, record: () => docRequestRecord(world, request, person.tag) }
  }

  app.post(path, async (call) => {
    const person = asker(call)
    const body = fieldsOf(call.body)
    const requests = await docRequestsOf(world)
    const place = placeOf(world, body, person)
    // Made before the card is posted, because the card's payload has to carry the id of a request
    // that doesn't exist yet.
    const id = randomUUID()
    const title = titleOf(body)
    const mode = oneOf(['assigned', 'open'], body.mode)
    if (!mode) throw new Refusal(400, '제출 대상이 올바르지 않습니다.')
    // Open requests store no targets; who may submit is worked out from the conversation at each
    // submission. Chosen assignees must be eligible in the place where the card goes.
    const targets = mode === 'open' ? [] : checkedTargets(textsOf(body.assignees), candidatesOf(world, place, person.tag))
    const dueAt = timeOf(body.due_at)
    const kinds = textsOf(body.allowed_exts)
    const payload = {
      request_id: id,
      title,
      mode,
      status: 'open',
      due_at: isoTime(dueAt),
      requester_tag: person.tag,
      assignee_count: targets.length,
    }
    // Place, title, mode and targets have been checked by now, so a refusal for those leaves no
    // card behind. Several files are allowed unless the body says exactly false, and an empty list
    // of extensions becomes null, meaning no restriction.
    const request: DocRequest = {
      id,
      card: postCard(world, place, person, 'doc_request', payload),
      title,
      status: 'open',
      dueAt,
      targets,
      mode,
      description: textOf(body.description)?.slice(0, 4000) ?? '',
      allow_multiple: body.allow_multiple !== false,
      max_files: limitOf(body.max_files, 10, 50),
      allowed_exts: kinds.length > 0 ? kinds : null,
      submissions: new Map(),
    }
    requests.set(id, request)
    // Built for the requester, so the roster isn't narrowed to a single person.
    return { request: { id, ...docRequestRecord(world, request, person.tag) } }
  })

  app.get(`${path}/:id`, async (call) => (await named(call)).record())

  app.get(`${path}/:id/status`, async (call) => {
    const { person, request } = await named(call)
    return docStatusRecord(world, request, person.tag)
  })

  app.post(`${path}/:id/submit`, async (call) => {
    const { person, request } = await named(call)
    // Seeing a request isn't enough: a channel member may open an assigned request without being
    // among those asked. Such a person gets 403 even when the request is closed.
    if (!maySubmit(world, request, person.tag)) throw new Refusal(403, '제출 대상이 아닙니다.')
    refuseClosed(request)
    const body = fieldsOf(call.body)
    const attachments = readAttachments(body.attachments)
    checkFiles(world, attachments, request)
    const note = textOf(body.note)?.slice(0, 2000) ?? ''
    // Replaces an earlier submission completely. A rejected one that is handed in again goes back
    // to pending with an empty review note, and its new time decides whether it is late.
    request.submissions.set(person.tag, { attachments, note, at: world.now(), review: 'pending', reviewNote: '' })
    return { ok: true }
  })

  app.delete(`${path}/:id/submissions/me`, async (call) => {
    const { person, request } = await named(call)
    refuseClosed(request)
    // Map.delete returns false if there was nothing to remove, which becomes the 404.
    if (!request.submissions.delete(person.tag)) throw new Refusal(404, '제출물이 없습니다.')
    return { ok: true }
  })

  app.patch(`${path}/:id/submissions/:tag/review`, async (call) => {
    const { person, request, record } = await named(call)
    // There is no check for closed here, so the requester can close a request first and review
    // afterwards.
    refuseOthers(request, person)
    const body = fieldsOf(call.body)
    const decision = oneOf(['accepted', 'rejected'], body.status)
    if (!decision) throw new Refusal(400, '승인 또는 반려만 할 수 있습니다.')
    const submission = request.submissions.get(String(fieldsOf(call.params).tag))
    if (!submission) throw new Refusal(404, '제출물이 없습니다.')
    submission.review = decision
    // A review overwrites the one before, and leaving out the note clears the old note.
    submission.reviewNote = textOf(body.note) ?? ''
    return record()
  })

  // Closing stops submitting and taking back, since both call refuseClosed. Submissions already
  // made are kept.
  app.post(`${path}/:id/close`, async (call) => {
    const { person, request, record } = await named(call)
    refuseOthers(request, person)
    refuseClosed(request)
    request.status = 'closed'
    return record()
  })

  app.post(`${path}/:id/reopen`, async (call) => {
    const { person, request, record } = await named(call)
    refuseOthers(request, person)
    // Mirrors the check in close, so a repeated call gets 409. Reopening leaves the due date
    // alone, so new submissions may count as late.
    if (request.status === 'open') throw new Refusal(409, '이미 진행 중인 요청입니다.')
    request.status = 'open'
    return record()
  })
}
