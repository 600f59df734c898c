/*
 * Creates the first approval documents and saved lines of a world. Each sketch says who drafted
 * what, along which line and how far it got, and `play` acts that story out: it builds a draft,
 * submits it, lets approvers approve in turn and then applies the ending. Since it uses the
 * functions behind the routes, seeded documents take the same steps as real ones. The sketches are
 * ordered from oldest to newest, and their positions give the dates, ids and serials.
 */
import type { LineStep } from '~/platform/bridge/tool-records/approvals'
import { dayMs, hourMs, seoulDay } from '../../../company/seoul-time'
import { isoTime } from '../../../world/iso-time'
import type { World } from '../../../world/world'
import { type Document, decide, documentNumber, type Preset, submit, waitingSteps, withdraw } from './documents'
import { templates } from './templates'

const [jiwoo, harin, seoyeon, minjun, doyun] = ['jiwoo.han', 'harin.park', 'seoyeon.kim', 'minjun.choi', 'doyun.lee'] as const
const [hyunwoo, yerin, naeun, seongho] = ['hyunwoo.kang', 'yerin.shin', 'naeun.kwon', 'seongho.bae'] as const

/** The groups in their order. All but the first of a group give their agreement. */
type Line = string[][]

interface Sketch {
  /**
   * The key of a template. With an unknown key the document would get no fields, because `play`
   * falls back to an empty list.
   */
  template: string
  title: string
  by: string
  /** In the order of the template's fields. */
  values: string[]
  line: Line
  references?: string[]
  /** So many have approved. */
  approvals?: number
  /**
   * When left out, the document is submitted and rests wherever `approvals` has brought it.
   */
  ending?: 'kept as a draft' | 'withdrawn' | { rejected: string }
}

/**
 * Flattened, this is harin, yerin, naeun, seongho with orders 1, 2, 2, 3. Naeun gives agreement
 * and the others approval, so `approvals: 4` means that everybody has approved.
 */
const spending: Line = [[harin], [yerin, naeun], [seongho]]

/**
 * Adding a sketch in the middle shifts the ids and serials after it and moves the earlier ones
 * back a day. An empty string in `values` holds the place of an optional field that was not filled
 * in.
 */
const sketches: Sketch[] = [
  {
    template: 'expense',
    title: '성수 오픈 인쇄물 대금',
    by: jiwoo,
    values: ['1840000', '한빛인쇄', '포스터 2종 각 200부\n안내 리플릿 1,000부'],
    line: spending,
    approvals: 4,
  },
  {
    template: 'purchase',
    title: '회의실 무선 마이크 교체',
    by: jiwoo,
    values: ['무선 마이크 2대', '412000', '화상 회의 중 소리가 자주 끊깁니다.'],
    line: [[harin], [yerin]],
    approvals: 1,
    ending: { rejected: '보증 기간이 남아 있습니다. 수리부터 접수해 주세요.' },
  },
  {
    template: 'general',
    title: '고객 인터뷰 사례비 기준',
    by: jiwoo,
    values: ['인터뷰 한 건에 3만 원의 사례비를 드리고자 합니다.'],
    line: [[yerin]],
    ending: 'withdrawn',
  },
  {
    template: 'purchase',
    title: '개발용 모니터 3대',
    by: doyun,
    values: ['27형 모니터 3대', '1290000'],
    line: [[hyunwoo], [naeun]],
    references: [jiwoo],
    approvals: 2,
  },
  {
    template: 'trip',
    title: '부산 전시관 현장 실측',
    by: jiwoo,
    values: ['부산', '', '안내 화면 설치 위치를 실측합니다.'],
    line: spending,
    references: [minjun],
    approvals: 1,
  },
  {
    template: 'purchase',
    title: '55형 실외 디스플레이 2대',
    by: minjun,
    values: ['55형 고휘도 디스플레이 2대', '3480000', '직사광 아래에서도 읽히는 제품이 필요합니다.'],
    line: [[harin], [jiwoo, naeun], [seongho]],
    approvals: 1,
  },
  {
    template: 'expense',
    title: '디자인 도구 연간 구독',
    by: seoyeon,
    values: ['2136000', '', '디자인팀 6석 갱신'],
    line: [[jiwoo], [yerin]],
    references: [naeun],
  },
  {
    template: 'general',
    title: '하반기 워크숍 계획',
    by: jiwoo,
    values: ['1박 2일 일정으로 준비하고 있습니다.'],
    line: [[yerin], [seongho]],
    ending: 'kept as a draft',
  },
]

export function seedApprovals(world: World): { documents: Document[]; presets: Preset[] } {
  // Without this person the world gets no approvals at all, since most sketches and both saved
  // lines belong to them.
  if (!world.people.has(jiwoo)) return { documents: [], presets: [] }
  const nameOf = (tag: string) => world.people.get(tag)?.name ?? tag
  // People in a group share one order number, starting from 1. The line [[yerin], [seongho]] gives
  // orders 1 and 2, both of type approval.
  const stepsOf = (line: Line): LineStep[] =>
    line.flatMap((group, turn) =>
      group.map((tag, place) => ({
        order: turn + 1,
        type: place === 0 ? 'approval' : 'agreement',
        approver_tag: tag,
        approver_name: nameOf(tag),
        approver_sub: null,
      })),
    )

  function play({ template, title, by, values, line, references = [], approvals = 0, ending }: Sketch, place: number): Document {
    // With 8 sketches, place 0 starts 8 days back and place 7 starts one day back, so none lies in
    // the future.
    const start = world.now() - (sketches.length - place) * dayMs
    const after = (hours: number) => isoTime(start + hours * hourMs)
    // Values are matched to the template's fields by position, and missing ones become empty
    // strings: a purchase with two values has an empty reason.
    const fields = templates.find(({ key }) => key === template)?.fields ?? []
    const document: Document = {
      _id: `approval-${place + 1}`,
      doc_no: documentNumber(seoulDay(start).slice(0, 4), place + 1),
      title,
      status: 'draft',
      template_key: template,
      fields: fields.map(({ key, label, type }, index) => ({ key, label, type, value: values[index] ?? '' })),
      steps: waitingSteps(stepsOf(line)),
      references: references.map((tag) => ({ tag, name: nameOf(tag) })),
      drafter_tag: by,
      drafter_name: nameOf(by),
      updatedAt: after(0),
    }
    // Must return before submit, or the document would no longer be a draft.
    if (ending === 'kept as a draft') return document

    submit(document, after(0))
    // The flat order follows the step order, so taking approvers from the front never skips a
    // group.
    const approvers = line.flat()
    // Approvals come at hours 1, 2, 3 and so on after submission, and just the first carries a
    // comment.
    for (const [turn, tag] of approvers.slice(0, approvals).entries())
      decide(document, tag, 'approved', turn === 0 ? '확인했습니다.' : '', after(turn + 1))
    // Hour 5 is later than the approvals before it, as long as a sketch with an ending has at most
    // four of them.
    if (ending === 'withdrawn') withdraw(document, after(5))
    else if (ending) decide(document, approvers[approvals] ?? '', 'rejected', ending.rejected, after(5))
    return document
  }

  const presets = [
    { _id: 'preset-spending', name: '지출 결재', steps: stepsOf(spending) },
    { _id: 'preset-personnel', name: '인사→대표', steps: stepsOf([[yerin], [seongho]]) },
  ]
  // `map` passes the index as `place`. `usedAt` 0 means not used yet and sorts below lines that
  // have been used.
  return { documents: sketches.map(play), presets: presets.map((preset) => ({ ...preset, owner: jiwoo, usedAt: 0 })) }
}
