/*
 * Serves the HTTP routes for expense receipts: listing, export, writing, deciding, reading
 * pictures and drawing on them. A route for one receipt goes through namedReceipt, which finds it
 * and works out the asker's role; ownDraft and changeableReceipt narrow that further. A receipt
 * starts as a draft, is submitted by its owner and ends as approved or rejected. The handlers
 * change the receipt objects in the world's book directly, and recordOf turns them into what the
 * client sees. Failed checks are thrown as a Refusal.
 */
import type { FastifyRequest } from 'fastify'
import { listOf } from '~/platform/bridge/json-fields'
import { readAnnotation } from '~/platform/bridge/readers/messages'
import { projectsOf } from '../../../company/projects'
import { refuseGuests } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, limitOf, requiredText, textOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import { storeUpload } from '../../../world/uploads'
import { duplicateOf, isDeductible, isQualified, warningsAbout } from './checks'
import { refuseIncomplete, withEntries } from './entries'
import { extractFrom } from './extraction'
import { receiptBookOf } from './home'
import { blankEntries, decidesReceipts, type Receipt, roleOn, storedFileOf, sumOf } from './records'
import { categories, evidenceTypes, paymentMethods, statuses } from './reference-lists'

const base = '/api/v1/receipts'

/** Expense receipts. The owner writes and submits one; the accountant and the administrators decide and export everybody else's. */
export function routes({ app, world, asker }: Context): void {
  // Guests are refused before their tag is used for anything.
  function employeeTag(request: FastifyRequest): string {
    refuseGuests(asker(request))
    return asker(request).tag
  }

  // An unknown id gives 404, a receipt that the asker has no role on gives 403. Somebody else's
  // draft falls under the second, even for the accountant.
  async function namedReceipt(request: FastifyRequest) {
    const receipt = (await receiptBookOf(world)).receipts.get(String(fieldsOf(request.params).id))
    if (!receipt) throw new Refusal(404, '영수증을 찾을 수 없습니다.')
    const role = roleOn(world, receipt, employeeTag(request))
    if (!role) throw new Refusal(403, '작성자와 결재자만 볼 수 있습니다.')
    return { receipt, role }
  }

  async function ownDraft(request: FastifyRequest): Promise<Receipt> {
    const { receipt, role } = await namedReceipt(request)
    if (role !== 'owner') throw new Refusal(403, '작성자만 할 수 있습니다.')
    if (receipt.status !== 'draft') throw new Refusal(409, '이미 제출된 영수증입니다.')
    return receipt
  }

  // The admin role exists only once a receipt has left draft, so whoever decides may still correct
  // a submitted or decided one. The owner goes through ownDraft and is stopped with 409 after
  // submitting.
  async function changeableReceipt(request: FastifyRequest): Promise<Receipt> {
    const { receipt, role } = await namedReceipt(request)
    return role === 'admin' ? receipt : ownDraft(request)
  }

  /** The latest day first. */
  async function matchingReceipts(request: FastifyRequest): Promise<Receipt[]> {
    const tag = employeeTag(request)
    const asked = (name: string) => textOf(fieldsOf(request.query)[name])?.trim() ?? ''
    const fits = (name: string, value: string) => !asked(name) || asked(name) === value
    // Days compare as text, which works for YYYY-MM-DD. A receipt without a day passes while no
    // period is asked for; from drops it because '' sorts before any day, and to needs the extra
    // check for the same reason.
    const isInPeriod = (day: string) => day >= asked('from') && (!asked('to') || (day !== '' && day <= asked('to')))
    // The map keeps the order of adding and sort is stable, so after reverse the receipt added
    // last comes first within a day. A missing day counts as 9999, which puts undated receipts at
    // the top.
    return [...(await receiptBookOf(world)).receipts.values()]
      .filter((receipt) => roleOn(world, receipt, tag) && fits('status', receipt.status) && fits('project_code', receipt.project_code))
      .filter(({ txn_date }) => isInPeriod(txn_date))
      .filter(({ vendor, receipt_no }) => `${vendor}\n${receipt_no}`.toLowerCase().includes(asked('q').toLowerCase()))
      .reverse()
      .sort((a, b) => (b.txn_date || '9999').localeCompare(a.txn_date || '9999'))
  }

  async function recordOf(receipt: Receipt, request: FastifyRequest) {
    // Owner and decision leave as names and a comment instead. The drawings are a Map, which JSON
    // would turn into {}, and have their own route.
    const { owner, decision, drawings: _drawings, ...fields } = receipt
    const duplicate = duplicateOf(receipt, (await receiptBookOf(world)).receipts.values())
    return {
      ...fields,
      my_role: roleOn(world, receipt, asker(request).tag),
      project_name: (await projectsOf(world)).get(receipt.project_code)?.name,
      warnings: [...warningsAbout(receipt), ...(duplicate ? [`${duplicate.receipt_no} 와 중복일 수 있습니다.`] : [])],
      is_qualified: isQualified(receipt),
      deductible: isDeductible(receipt) ? 'deductible' : 'non_deductible',
      submitted_by_name: nameOf(world, owner),
      approver_name: decision && nameOf(world, decision.by),
      decision_comment: decision?.comment,
    }
  }

  // The owner's role is never admin, so nobody decides their own receipt, whatever their rights.
  // Only a submitted receipt passes, so a second decision gets 409 and the first one stands.
  async function decide(request: FastifyRequest, status: 'approved' | 'rejected', comment: string) {
    const { receipt, role } = await namedReceipt(request)
    if (role !== 'admin') throw new Refusal(403, '본인의 영수증은 결재할 수 없습니다.')
    if (receipt.status !== 'submitted') throw new Refusal(409, '이미 처리된 영수증입니다.')
    receipt.status = status
    receipt.decision = { by: asker(request).tag, comment }
    return recordOf(receipt, request)
  }

  app.get(`${base}/categories`, async () => ({
    categories: Object.entries(categories).map(([key, label]) => ({ key, label })),
    statuses,
    evidence_types: evidenceTypes,
    payment_methods: paymentMethods,
    vision_enabled: true,
  }))

  // The limit cuts the list before the records are built, so duplicates and names are looked up
  // only for what is sent.
  app.get(`${base}/`, async (request) => {
    const listed = (await matchingReceipts(request)).slice(0, limitOf(fieldsOf(request.query).limit, 100))
    return { items: await Promise.all(listed.map((receipt) => recordOf(receipt, request))) }
  })
  // Sums all matches, not just those within the list's limit. Fastify prefers a fixed path to a
  // parameter, so stats and export are not taken for an :id.
  app.get(`${base}/stats`, async (request) => ({ sum: sumOf(await matchingReceipts(request)) }))
  app.get(`${base}/:id`, async (request) => recordOf((await namedReceipt(request)).receipt, request))

  app.get(`${base}/export`, async (request, reply) => {
    if (!decidesReceipts(world, asker(request).tag)) throw new Refusal(403, '회계 담당자만 내보낼 수 있습니다.')
    // Loaded on demand, so the ZIP and workbook code isn't needed until somebody exports.
    const { bundleOf } = await import('./bundle')
    // The period only names the file, as in receipts-2026-03.zip; the filters in the query choose
    // the receipts. Text of another shape becomes 'export', so nothing else from the query gets
    // into the header.
    const period = textOf(fieldsOf(request.query).period)?.match(/^\d{4}-\d\d$/)?.[0] ?? 'export'
    const bundle = await bundleOf(world, await matchingReceipts(request))
    return reply.type('application/zip').header('content-disposition', `attachment; filename="receipts-${period}.zip"`).send(bundle)
  })

  app.post(`${base}/`, async (request) => {
    const body = fieldsOf(request.body)
    const entries = await withEntries(world, blankEntries, body)
    // Both checks come before add, so a refused request leaves no receipt behind and uses up no
    // number.
    if (body.action === 'submit') refuseIncomplete(entries)
    const receipt = (await receiptBookOf(world)).add(employeeTag(request), entries, world.now())
    if (body.action === 'submit') receipt.status = 'submitted'
    return recordOf(receipt, request)
  })

  app.patch(`${base}/:id`, async (request) => {
    const receipt = await changeableReceipt(request)
    // withEntries finishes before anything is assigned, so a refused change leaves the receipt as
    // it was. Assigning into the same object keeps its id, status and drawings, and the book needs
    // no update.
    return recordOf(Object.assign(receipt, await withEntries(world, receipt, fieldsOf(request.body))), request)
  })

  // Only a draft can go, and only by its owner's hand.
  app.delete(`${base}/:id`, async (request) => {
    const { _id } = await ownDraft(request)
    return { ok: (await receiptBookOf(world)).receipts.delete(_id) }
  })

  app.post(`${base}/:id/submit`, async (request) => {
    const receipt = await ownDraft(request)
    // A draft may have been saved without a day or total, so this is checked again here.
    refuseIncomplete(receipt)
    receipt.status = 'submitted'
    return recordOf(receipt, request)
  })
  // An approval may go without a comment, while a rejection must give its reason.
  app.post(`${base}/:id/approve`, async (request) => decide(request, 'approved', textOf(fieldsOf(request.body).comment) ?? ''))
  app.post(`${base}/:id/reject`, async (request) =>
    decide(request, 'rejected', requiredText(fieldsOf(request.body), 'comment', '반려 사유가 필요합니다.')),
  )

  app.post(`${base}/extract`, async (request) => {
    refuseGuests(asker(request))
    const part = await request.file()
    if (!part?.mimetype.startsWith('image/')) throw new Refusal(415, '이미지 파일이 필요합니다.')
    const picture = await part.toBuffer()
    // The upload is stored before recognition runs, so the client gets an attachment to use even
    // when no text is found and the fields must be typed in.
    const { url, mime, size } = storeUpload(world, part.filename || 'receipt', part.mimetype, picture)
    return { ...(await extractFrom(world, picture)), image_url: url, attachment: { url, mime, size } }
  })

  // Reads only the first attachment again and returns the result as a suggestion. The receipt
  // itself stays as it is until the client sends a PATCH.
  app.post(`${base}/:id/reextract`, async (request) => {
    const [attachment] = (await changeableReceipt(request)).attachments
    const file = attachment && storedFileOf(world, attachment)
    return file ? extractFrom(world, Buffer.from(file.bytes)) : { ok: false, error: '저장된 이미지가 없습니다.' }
  })

  const drawingsPath = '/api/v1/annotations/receipt/:id/:target'
  app.get<{ Params: { target: string } }>(drawingsPath, async (request) => {
    // A target that nobody has drawn on yet gives 404, not an empty list.
    const shapes = (await namedReceipt(request)).receipt.drawings.get(request.params.target)
    if (!shapes) throw new Refusal(404, '그림이 없습니다.')
    return { shapes }
  })

  // Anybody with a role on the receipt may draw, whatever its status. The shapes sent replace the
  // earlier ones for that target as a whole.
  app.put<{ Params: { target: string } }>(drawingsPath, async (request) => {
    const { receipt } = await namedReceipt(request)
    const { target } = request.params
    if (!receipt.attachments[Number(target)]) throw new Refusal(404, '첨부 이미지를 찾을 수 없습니다.')
    const shapes = listOf(readAnnotation)(fieldsOf(request.body).shapes)
    receipt.drawings.set(target, shapes)
    // The same rule as for reading picks who is told: for a draft that is the owner alone, later
    // the deciders too. The sender is among them.
    const readers = [...world.people.keys()].filter((tag) => roleOn(world, receipt, tag))
    world.push(readers, { type: 'annotation.updated', scope: 'receipt', ref_id: receipt._id, annotations: shapes })
    return { shapes }
  })
}
