/*
 * Serves approval documents and saved approval lines from a store kept per world. A new document
 * has its content and line checked, is built as a draft, is submitted if the caller asks for that,
 * and only then joins the store. Later calls find it through namedDocument, which demands a role
 * in it, or ownDocument, which demands the drafter, and pass it to functions that change it in
 * place. Deletions put a new array into the store, so handlers must take the arrays from the store
 * again rather than hold them across an await.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { listOf } from '~/platform/bridge/json-fields'
import { approvalBoxes, type LineStep, readDocumentField, readLineStep, readReference } from '~/platform/bridge/tool-records/approvals'
import { isEmployee } from '../../../company/accounts'
import { refuseGuests } from '../../../company/rights'
import { seoulDay } from '../../../company/seoul-time'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, limitOf, oneOf, requiredText, textOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { perWorld } from '../../../world/per-world'
import { type Document, decide, documentNumber, isInBox, roleIn, submit, waitingSteps, withdraw } from './documents'
import { templates } from './templates'

const base = '/api/v1/approvals'

/**
 * The seed is imported when a world's store is first built. `lastSerial` is the number last handed
 * out; seeded documents are numbered from 1, so it starts at their count.
 */
const approvalsOf = perWorld(async (world) => {
  const { documents, presets } = (await import('./seed')).seedApprovals(world)
  return { documents, presets, lastSerial: documents.length }
})

/**
 * Runs for drafts as well as for submissions, so a draft with an empty required field is refused
 * too. A title over 200 characters is cut, not refused.
 */
function contentOf(body: Fields): Pick<Document, 'template_key' | 'title' | 'fields'> {
  const template = templates.find(({ key }) => key === body.template_key)
  if (!template) throw new Refusal(400, '없는 결재 양식입니다.')
  const fields = listOf(readDocumentField)(body.fields)
  // Finds the first required field, in template order, that has no value or just white space; its
  // label goes into the refusal. Fields that the template doesn't know are kept.
  const missing = template.fields.find(({ key, required }) => required && !fields.some((field) => field.key === key && field.value.trim()))
  if (missing) throw new Refusal(400, `'${missing.label}' 항목이 비어 있습니다.`)
  return { template_key: template.key, title: requiredText(body, 'title', '제목이 필요합니다.').slice(0, 200), fields }
}

/**
 * Compares the time strings as text, b before a, so later times come first. A document without the
 * time counts as an empty string and sorts last.
 */
const newestFirst = (time: 'updatedAt' | 'submitted_at') => (a: Document, b: Document) => (b[time] ?? '').localeCompare(a[time] ?? '')

/** Documents that go along an approval line, and the lines that people keep for them. */
export function routes({ app, world, asker, onGrowth }: Context): void {
  onGrowth(async () => {
    const approvals = await approvalsOf(world)
    // Continues the numbering: after 8 seeded documents the first older one gets serial 9.
    approvals.documents.push(...(await import('./growth')).olderDocuments(world, approvals.lastSerial + 1))
    approvals.lastSerial = approvals.documents.length
  })
  const now = () => isoTime(world.now())

  // Looks a tag up and refuses people who are unknown or not employees. The refusal shows the name
  // if the person exists and otherwise the bare tag.
  function employeeName(tag: string): string {
    const person = world.people.get(tag)
    if (!person || !isEmployee(person)) throw new Refusal(400, `${person?.name ?? tag} 님은 재직 중인 직원이 아닙니다.`)
    return person.name
  }

  // Shared by new documents and saved lines. An empty line passes here; the route that saves a
  // line refuses it by itself.
  function lineOf(body: Fields, drafter: string): LineStep[] {
    const steps = listOf(readLineStep)(body.steps)
    const tags = new Set(steps.map((step) => step.approver_tag))
    if (tags.has(drafter)) throw new Refusal(400, '기안자는 자신의 결재선에 들어갈 수 없습니다.')
    // A set drops repeats: three steps with two different approvers give 2 < 3 and are refused.
    if (tags.size < steps.length) throw new Refusal(400, '같은 결재자를 두 번 지정할 수 없습니다.')
    // The approver's name is taken from the world and overwrites whatever name the request sent.
    return steps.map((step) => ({ ...step, approver_name: employeeName(step.approver_tag) }))
  }

  // An unknown id gives 404, while a known document in which the caller has no role gives 403.
  async function namedDocument(request: FastifyRequest): Promise<Document> {
    const document = (await approvalsOf(world)).documents.find(({ _id }) => _id === fieldsOf(request.params).id)
    if (!document) throw new Refusal(404, '문서를 찾을 수 없습니다.')
    if (!roleIn(document, asker(request).tag)) throw new Refusal(403, '이 문서를 볼 권한이 없습니다.')
    return document
  }

  async function ownDocument(request: FastifyRequest): Promise<Document> {
    const document = await namedDocument(request)
    if (document.drafter_tag !== asker(request).tag) throw new Refusal(403, '기안자만 할 수 있습니다.')
    return document
  }

  async function namedPreset(request: FastifyRequest) {
    const { presets } = await approvalsOf(world)
    // The owner is part of the search, so somebody else's saved line gives the same 404 as one
    // that doesn't exist.
    const preset = presets.find(({ _id, owner }) => _id === fieldsOf(request.params).id && owner === asker(request).tag)
    if (!preset) throw new Refusal(404, '저장된 결재선을 찾을 수 없습니다.')
    return preset
  }

  app.get(`${base}/templates`, async (request) => {
    refuseGuests(asker(request))
    return { templates }
  })

  app.get(`${base}/stats`, async (request) => {
    const { tag } = asker(request)
    const { documents } = await approvalsOf(world)
    // Uses the same isInBox test as the list route, so the two agree. The counts cover the whole
    // box, while the list is cut at its limit.
    return Object.fromEntries(approvalBoxes.map((box) => [box, documents.filter((document) => isInBox(document, box, tag)).length]))
  })

  app.get(base, async (request) => {
    const { tag } = asker(request)
    const query = fieldsOf(request.query)
    const box = oneOf(approvalBoxes, query.box ?? 'pending')
    if (!box) throw new Refusal(400, '없는 결재함입니다.')
    const found = (await approvalsOf(world)).documents.filter((document) => isInBox(document, box, tag))
    // Sorting works in place, which is harmless here because filter has made a new array and the
    // store keeps its own order.
    return { items: found.sort(newestFirst('updatedAt')).slice(0, limitOf(query.limit, 50)) }
  })

  // Fastify prefers fixed paths to parameters, so `templates`, `stats` and `line-presets` reach
  // their own handlers and are not read as ids.
  app.get(`${base}/:id`, async (request) => {
    const document = await namedDocument(request)
    return { ...document, my_role: roleIn(document, asker(request).tag) }
  })

  app.post(base, async (request) => {
    const drafter = asker(request)
    refuseGuests(drafter)
    const body = fieldsOf(request.body)
    // This is the last await in the handler. From here the serial is read, used and raised in one
    // go, so two requests at the same time can't get the same number.
    const approvals = await approvalsOf(world)
    const document: Document = {
      _id: randomUUID(),
      doc_no: documentNumber(seoulDay(world.now()).slice(0, 4), approvals.lastSerial + 1),
      ...contentOf(body),
      status: 'draft',
      steps: waitingSteps(lineOf(body, drafter.tag)),
      references: listOf(readReference)(body.references).map(({ tag }) => ({ tag, name: employeeName(tag) })),
      drafter_tag: drafter.tag,
      drafter_name: drafter.name,
      updatedAt: now(),
    }
    if (body.action === 'submit') submit(document, now())
    // Stored after every check and after submit, so a refused request leaves no document and uses
    // up no serial.
    approvals.documents.push(document)
    approvals.lastSerial += 1
    return document
  })

  // The path `cancel` runs withdraw. Both functions take the document and the time, and both are
  // for the drafter.
  for (const [path, change] of Object.entries({ submit, cancel: withdraw })) {
    app.post(`${base}/:id/${path}`, async (request) => {
      change(await ownDocument(request), now())
      return { ok: true }
    })
  }

  for (const path of ['approve', 'reject']) {
    app.post(`${base}/:id/${path}`, async (request) => {
      const comment = textOf(fieldsOf(request.body).comment)?.trim() ?? ''
      // Uses namedDocument and not ownDocument, because the one who decides is an approver and
      // lineOf keeps the drafter out of the line. A missing comment becomes an empty string.
      decide(await namedDocument(request), asker(request).tag, path === 'approve' ? 'approved' : 'rejected', comment, now())
      return { ok: true }
    })
  }

  app.delete(`${base}/:id`, async (request) => {
    const approvals = await approvalsOf(world)
    const document = await ownDocument(request)
    if (document.status !== 'draft') throw new Refusal(409, '임시저장한 문서만 삭제할 수 있습니다.')
    // Compares by identity, which works because ownDocument returns the stored object itself.
    // `lastSerial` stays as it is, so the number of a deleted document isn't given out again.
    approvals.documents = approvals.documents.filter((other) => other !== document)
    return { ok: true }
  })

  app.get(`${base}/line-presets`, async (request) => {
    const { tag } = asker(request)
    const own = (await approvalsOf(world)).presets.filter(({ owner }) => owner === tag)
    // Most recently used first. Seeded lines have `usedAt` 0 and stay at the end until they are
    // touched.
    return { items: own.sort((a, b) => b.usedAt - a.usedAt) }
  })

  app.get(`${base}/line-presets/recent`, async (request) => {
    const { tag } = asker(request)
    const submitted = (await approvalsOf(world)).documents.filter((document) => document.drafter_tag === tag && document.submitted_at)
    // Takes the steps of the caller's latest submitted document and reads them with the same
    // reader as the steps in a request.
    return { steps: listOf(readLineStep)(submitted.sort(newestFirst('submitted_at'))[0]?.steps) }
  })

  app.post(`${base}/line-presets`, async (request) => {
    const { tag } = asker(request)
    const body = fieldsOf(request.body)
    const name = requiredText(body, 'name', '결재선 이름이 필요합니다.')
    const steps = lineOf(body, tag)
    // Nothing is awaited between here and the push. A deletion in between would swap the array,
    // and the new line would land in the old one and be lost.
    const { presets } = await approvalsOf(world)
    if (steps.length === 0) throw new Refusal(400, '결재자가 없는 결재선은 저장할 수 없습니다.')
    // Names must be unique per owner; two people may use the same name.
    if (presets.some((preset) => preset.owner === tag && preset.name === name))
      throw new Refusal(409, '같은 이름의 결재선이 이미 있습니다.')
    presets.push({ _id: randomUUID(), name, steps, owner: tag, usedAt: world.now() })
    return { ok: true }
  })

  app.post(`${base}/line-presets/:id/touch`, async (request) => {
    const preset = await namedPreset(request)
    preset.usedAt = world.now()
    return { ok: true }
  })

  app.delete(`${base}/line-presets/:id`, async (request) => {
    const approvals = await approvalsOf(world)
    const preset = await namedPreset(request)
    approvals.presets = approvals.presets.filter((other) => other !== preset)
    return { ok: true }
  })
}
