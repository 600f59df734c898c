/*
 * Fills a new world with a document request and a notice to match cards that its messages already
 * carry. Both seeds find their card through behindCard, add the answers people gave, and return a
 * map keyed by the request's id, which is empty when the company has no such card. addSigners is
 * for later use: it enlarges the roster of an existing notice.
 */
import { fieldsOf, timeOf } from '../../../request-fields'
import { nameOf } from '../../../world/records'
import { storeUpload } from '../../../world/uploads'
import type { World } from '../../../world/world'
import type { CardRequest } from './card-request'
import type { DocRequest, Submission } from './documents'
import { contentHashOf, type Notice } from './notices'

/** The request behind one of the company's cards; a company without that card has none. */
function behindCard(world: World, type: string, id: string, targets: string[]): CardRequest | undefined {
  // Searches the cards for the request's id, so title, deadline and creation time come from the
  // message and cannot drift from what the conversation shows.
  const card = [...world.messages.values()].find(({ cards }) => fieldsOf(cards[type]).request_id === id)
  if (!card) return
  const { title, due_at } = fieldsOf(card.cards[type])
  return { id, card, title: String(title), status: 'open', dueAt: timeOf(due_at), targets }
}

/** Spreads answers over the time since the card was posted. */
const answeredAt = (world: World, { card, targets }: CardRequest, tag: string) =>
  Math.round(card.createdAt + ((world.now() - card.createdAt) * (targets.indexOf(tag) + 1)) / (targets.length + 1))

export function seedDocRequests(world: World): Map<string, DocRequest> {
  const assignees = ['minjun.choi', 'subin.oh', 'donghyun.seo', 'minseo.namgung', 'jiwoo.han']
  const request = behindCard(world, 'doc_request', 'doc-safety-papers', assignees)
  if (!request) return new Map()

  // Builds a map entry, and stores a real upload on the way so that the attachment can refer to
  // it. With five assignees, answers fall at one sixth, two sixths and three sixths of the time
  // since the card was posted.
  const handedIn = (tag: string, review: Submission['review'], note = '', reviewNote = ''): [string, Submission] => {
    const name = nameOf(world, tag)
    const certificate = Buffer.from(`기초 안전보건교육 이수증\n성명: ${name}\n교육 시간: 4시간\n`)
    const attachments = [storeUpload(world, `안전교육 이수증_${name}.txt`, 'text/plain', certificate)]
    return [tag, { attachments, note, at: answeredAt(world, request, tag), review, reviewNote }]
  }
  // Three of the five assignees have handed something in, one for each review state; the other two
  // have no entry and so remain open.
  const papers: DocRequest = {
    ...request,
    mode: 'assigned',
    description: '1년 안에 받은 기초 안전보건교육 이수증을 올려 주세요.\n사진으로 찍어 올려도 됩니다.',
    allow_multiple: true,
    max_files: 3,
    allowed_exts: null,
    submissions: new Map([
      handedIn('minjun.choi', 'accepted'),
      handedIn('subin.oh', 'pending', '원본은 사무실 서랍에 있습니다.'),
      handedIn('donghyun.seo', 'rejected', '지난달에 받은 것입니다.', '발급일이 보이지 않아요. 다시 올려 주세요.'),
    ]),
  }
  return new Map([[papers.id, papers]])
}

const siteRules = [
  '2미터가 넘는 곳에서는 혼자 작업하지 않습니다. 한 사람은 반드시 아래에서 사다리를 잡습니다.',
  '현장에 들어가기 전에 안전모와 안전화를 착용하고, 고소 작업에는 안전대를 겁니다.',
  '화면을 달거나 뗄 때에는 먼저 전원을 내리고 차단기에 작업 중 표지를 붙입니다.',
  '25킬로그램이 넘는 화면은 두 사람이 함께 듭니다.',
  '영업 중인 매장에서는 작업 구역을 띠로 막고, 통로에 공구와 케이블을 두지 않습니다.',
  '비가 오거나 바람이 초속 10미터를 넘으면 실외 작업을 멈춥니다.',
  '다치거나 다칠 뻔한 일은 작은 것이라도 그날 안에 현장운영 팀장에게 알립니다.',
]

/**
 * The list runs over a line break, so it is split at any run of whitespace and not at single
 * spaces.
 */
const siteRuleSigners = `harin.park jiwoo.han minjun.choi subin.oh donghyun.seo garam.moon doyun.lee seoyeon.kim bora.hwang
  taekyung.yoon yujin.jung`.split(/\s+/)

export function seedNotices(world: World): Map<string, Notice> {
  // Each of the last three stands for a state: signed an older text, not signed, left the company.
  const request = behindCard(world, 'ack_request', 'ack-site-rules', [...siteRuleSigners, 'eunjae.jo', 'minseo.namgung', 'jaehee.ahn'])
  if (!request) return new Map()

  // Hashes the given body under the request's title, which allows a seal for a text other than the
  // current one. The const assertion keeps the pair a tuple, as the Map constructor needs.
  const sealOf = (tag: string, body: string) =>
    [tag, { at: answeredAt(world, request, tag), hash: contentHashOf({ ...request, body }) }] as const
  const body = siteRules.map((rule, place) => `${place + 1}. ${rule}`).join('\n\n')
  // One seal is made over a body whose first rule says three metres instead of two. Its hash does
  // not match, so that person appears as having signed an outdated text.
  const notice: Notice = {
    ...request,
    body,
    mode: 'simple',
    excluded: [{ user_tag: 'naeun.kwon', user_name: nameOf(world, 'naeun.kwon'), reason: 'manual', note: '현장 출입 없음' }],
    seals: new Map([...siteRuleSigners.map((tag) => sealOf(tag, body)), sealOf('eunjae.jo', body.replace('2미터', '3미터'))]),
  }
  return new Map([[notice.id, notice]])
}

/**
 * The number given is the size to reach, not how many to add. From 14 targets, 16 adds signer.15,
 * unsigned because 15 divides by three, and signer.16, signed. A size already reached adds nobody.
 */
export function addSigners(world: World, notice: Notice, signers: number): void {
  // Numbering goes on from the present length, so a second call continues after the first one's
  // tags.
  for (let number = notice.targets.length + 1; number <= signers; number++) {
    const tag = `signer.${number}`
    const [name, email] = [`현장 직원 ${number}`, `${tag}@brevant.example`]
    world.people.set(tag, { tag, name, email, role: '설치 기사', team: '현장운영', kind: 'internal', lastSeenAt: world.now() })
    notice.targets.push(tag)
    if (number % 3 !== 0) notice.seals.set(tag, { at: world.now(), hash: contentHashOf(notice) })
  }
}
