/*
 * Serves the endpoints under /api/v1/ack-requests, through which one person asks others to sign a
 * notice and they sign it. Notices sit in a map per world, keyed by id, and the handlers change
 * those objects in place: signing adds a seal, closing changes the status. Calls about one notice
 * pass through named, and those kept for its requester pass on through managed, so a handler's own
 * checks come after both. The switches registered at the end act on the same world with no asker,
 * so no rights are checked there.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { type AckExclusion, type AckRosterEntry, type RosterCandidate, signatureModes } from '~/platform/bridge/tool-records/request-cards'
import type { Context } from '../../../context'
import { sendCsv } from '../../../csv'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, oneOf, requiredText, textOf, textsOf } from '../../../request-fields'
import { perWorld } from '../../../world/per-world'
import { nameOf } from '../../../world/records'
import { postMessage } from '../../../world/writing'
import {
  candidatesOf,
  checkedTargets,
  eligibleTags,
  namedRequest,
  placeOf,
  postCard,
  refuseClosed,
  refuseOthers,
  titleOf,
} from './card-request'
import { contentHashOf, hasSigned, type Notice, noticeHeadOf, noticeRecord, rosterOf } from './notices'
import { createPins } from './pins'
import { changeNotice, growRoster, letSignerLeave } from './switches'

/**
 * The map is built asynchronously, so callers await it. Importing the seed inside the callback
 * keeps it from loading along with the routes.
 */
const noticesOf = perWorld(async (world) => (await import('./seed')).seedNotices(world))

const path = '/api/v1/ack-requests'
const reminder = { type: 'service', id: 'sign-reminder', display_name: '서명 알림' } as const

/**
 * Records who could have signed but was not asked. A candidate's own reason wins over 'manual',
 * and the note is looked up by tag in what the requester sent, or left empty.
 */
function exclusionsOf(candidates: RosterCandidate[], signers: string[], notes: Fields): AckExclusion[] {
  return candidates
    .filter(({ user_tag }) => !signers.includes(user_tag))
    .map(({ user_tag, display_name, reason = 'manual' }) => ({
      user_tag,
      user_name: display_name,
      reason,
      note: textOf(notes[user_tag]) ?? '',
    }))
}

/**
 * The order of the tests matters: a seal is looked at before departure, so somebody who signed and
 * then left is still shown by their signature and not as waived.
 */
function stateOf({ acked, content_valid, waived }: AckRosterEntry): string {
  if (acked) return content_valid ? '서명' : '재서명 필요'
  return waived ? '대상해제(퇴사)' : '미서명'
}

export function noticeRoutes({ app, world, asker, onSwitch }: Context): void {
  // One store for all notices: a PIN belongs to a person, so the one kept at a first signature is
  // asked for again under the next notice.
  const pins = createPins()

  // Resolves the asker before the notice, because the lookup takes the person into account as well
  // as the id.
  async function named(call: FastifyRequest) {
    const person = asker(call)
    return { person, notice: namedRequest(world, await noticesOf(world), call, person) }
  }

  // Refuses everybody but the requester, so a target who may read the notice still gets a 403
  // here.
  async function managed(call: FastifyRequest) {
    const { person, notice } = await named(call)
    refuseOthers(notice, person)
    return { person, notice }
  }

  // Fastify prefers a fixed segment to a parameter, so this path and the mine path below are not
  // taken for an :id. The candidates come from the same function that creation uses.
  app.get(`${path}/roster-preview`, async (call) => {
    const person = asker(call)
    return { candidates: candidatesOf(world, placeOf(world, fieldsOf(call.query), person), person.tag) }
  })

  app.post(path, async (call) => {
    const person = asker(call)
    const fields = fieldsOf(call.body)
    const notices = await noticesOf(world)
    const place = placeOf(world, fields, person)
    // Made before the card is posted, since the card carries it as request_id and the notice is
    // stored under it.
    const id = randomUUID()
    const title = titleOf(fields)
    const mode = oneOf(signatureModes, fields.signature_mode)
    if (!mode) throw new Refusal(400, '서명 방식이 올바르지 않습니다.')
    const candidates = candidatesOf(world, place, person.tag)
    // Leaving required_tags out asks everybody eligible. A list that is present, even an empty
    // one, is checked as given against the candidates of this place.
    const targets = checkedTargets('required_tags' in fields ? textsOf(fields.required_tags) : eligibleTags(candidates), candidates)
    // Building this object posts the card, so the checks above have to come first; a refusal after
    // this point would leave a card with no notice behind it.
    const notice: Notice = {
      id,
      card: postCard(world, place, person, 'ack_request', {
        request_id: id,
        title,
        status: 'open',
        due_at: null,
        required_count: targets.length,
      }),
      title,
      status: 'open',
      dueAt: undefined,
      targets,
      body: textOf(fields.body) ?? '',
      mode,
      excluded: exclusionsOf(candidates, targets, fieldsOf(fields.excluded_reasons)),
      seals: new Map(),
    }
    notices.set(id, notice)
    return { request: noticeRecord(world, notice, person.tag) }
  })

  app.get(`${path}/mine`, async (call) => {
    const { tag } = asker(call)
    // A signature under an older text does not count as signed, so a notice returns to this list
    // once its text changes.
    const waiting = [...(await noticesOf(world)).values()].filter(
      (notice) => notice.status === 'open' && !notice.card.deletedAt && notice.targets.includes(tag) && !hasSigned(notice, tag),
    )
    return { items: waiting.map((notice) => ({ ...noticeHeadOf(world, notice), channel_slug: notice.card.channel })) }
  })

  app.get(`${path}/pin/status`, async (call) => ({ has_pin: pins.has(asker(call).tag) }))

  app.post(`${path}/pin`, async (call) => {
    // Setting a PIN goes through the same check as using one: whoever has one already must repeat
    // it, and can choose another after a reset.
    pins.checkOrKeep(asker(call).tag, textOf(fieldsOf(call.body).pin))
    return { ok: true }
  })

  app.post(`${path}/pin/reset`, async (call) => {
    pins.reset(asker(call).tag)
    return { ok: true }
  })

  app.get(`${path}/:id`, async (call) => {
    const { person, notice } = await named(call)
    return { request: noticeRecord(world, notice, person.tag) }
  })

  app.post(`${path}/:id/sign`, async (call) => {
    const { person, notice } = await named(call)
    const fields = fieldsOf(call.body)
    if (!notice.targets.includes(person.tag)) throw new Refusal(403, '서명 대상이 아닙니다.')
    refuseClosed(notice)
    // Refuses a second signature under the same text only. With an outdated seal this passes, and
    // the new seal replaces the old one below, because the map holds one per tag.
    if (hasSigned(notice, person.tag)) throw new Refusal(409, '이미 서명한 공지입니다.')
    if (notice.mode === 'pin') pins.checkOrKeep(person.tag, textOf(fields.pin))
    const typedName = notice.mode === 'name' ? requiredText(fields, 'name', '서명할 이름을 입력하세요.') : undefined
    // Reached after every check has passed, so a refused attempt leaves no seal. The hash ties the
    // signature to the text as it stands now.
    notice.seals.set(person.tag, { at: world.now(), hash: contentHashOf(notice), typedName })
    return { ok: true }
  })

  app.post(`${path}/:id/remind`, async (call) => {
    const { person, notice } = await managed(call)
    refuseClosed(notice)
    // Outdated signatures are reminded too, and people who left are not. Of four targets, one
    // validly signed, one outdated, one unsigned and one departed without signing, two get a
    // message.
    const unsigned = rosterOf(world, notice).filter(({ content_valid, waived }) => !content_valid && !waived)
    const body = `${nameOf(world, person.tag)} 님이 "${notice.title}" 공지의 확인·서명을 기다리고 있습니다.`
    for (const { tag } of unsigned) postMessage(world, { from: reminder, channel: null, to: [tag], title: '확인·서명 요청', body })
    return { reminded: unsigned.length }
  })

  app.post(`${path}/:id/close`, async (call) => {
    const { person, notice } = await managed(call)
    // A notice closes once; a second attempt is refused like any other change to a closed one.
    refuseClosed(notice)
    notice.status = 'closed'
    return { request: noticeRecord(world, notice, person.tag) }
  })

  app.get(`${path}/:id/export.csv`, async (call, reply) => {
    const { notice } = await managed(call)
    const rows = rosterOf(world, notice).map((entry) => {
      // The roster rows lack the typed name and the hash, so they are read from the seal. That
      // hash is of the text signed, which differs from the current one where a new signature is
      // due.
      const seal = notice.seals.get(entry.tag)
      return [entry.name ?? '', entry.tag, stateOf(entry), entry.acked_at ?? '', entry.signature_mode ?? '', seal?.typedName, seal?.hash]
    })
    return sendCsv(reply, [['이름', '아이디', '상태', '서명 일시', '방식', '서명한 이름', '내용 해시'], ...rows])
  })

  async function noticeById(id: string): Promise<Notice> {
    const notice = (await noticesOf(world)).get(id)
    if (!notice) throw new Refusal(404, 'No notice has this id.')
    return notice
  }

  // Leaves the seals in place. They stop being valid because their hashes no longer match the new
  // body.
  onSwitch(changeNotice, async ({ id, body }) => {
    const notice = await noticeById(id)
    notice.body = body
  })
  onSwitch(growRoster, async ({ id, signers }) => (await import('./seed')).addSigners(world, await noticeById(id), signers))
  // Marks the person in the world and not in one notice, so each roster that names them shows it.
  onSwitch(letSignerLeave, ({ tag }) => {
    const person = world.people.get(tag)
    if (!person) throw new Refusal(404, 'Nobody has this tag.')
    person.departed = true
  })
}
