/*
 * Full proposal records are built from the short plans, with all times counted back from the
 * world's clock. `seedProposals` picks the plans whose owner exists in this world, `proposalOf`
 * fills in each record, and `activitiesOf` invents a history that fits its stage. Amount, age,
 * stage and place decide everything, so the same plans give the same proposals on each start.
 */
import type { ProposalActivity, ProposalActivityKind, ProposalStage } from '~/platform/bridge/tool-records/proposals'
import { dayMs, seoulDay } from '../../../company/seoul-time'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import type { World } from '../../../world/world'
import { type ProposalPlan, proposalPlans } from './plans'
import { blankProposal, type Proposal } from './records'

const chiefExecutive = 'seongho.bae'
const salesLead = 'chaewon.lim'
/**
 * In won. A proposal of exactly this amount already counts as large.
 */
const largeAmount = 150_000_000

const usualSteps: [ProposalActivityKind, string][] = [
  ['call', '담당자와 통화했습니다. 예산은 다음 달에 정해진다고 합니다.'],
  ['visit', '현장을 실측했습니다.\n전원과 통신선 위치는 도면에 표시해 두었습니다.'],
  ['doc', '제안서 1차본을 전달했습니다.'],
  ['quote', '유지보수 1년을 포함한 견적을 보냈습니다.'],
  ['meeting', '최종 발표를 마쳤습니다.'],
]

/**
 * `steps` says how many of `usualSteps` have happened by that stage. Won and lost proposals both
 * went through all five.
 */
const stages: Record<ProposalStage, { probability: number; steps: number }> = {
  lead: { probability: 10, steps: 1 },
  proposing: { probability: 40, steps: 3 },
  negotiating: { probability: 70, steps: 4 },
  won: { probability: 100, steps: 5 },
  lost: { probability: 0, steps: 5 },
}

function activitiesOf(world: World, { code, stage, amount, owner, pm, daysOld }: ProposalPlan): ProposalActivity[] {
  // A proposal without an amount has no history at all, whatever its stage.
  const done = usualSteps.slice(0, amount > 0 ? stages[stage].steps : 0)
  const activities = done.map(([kind, body], step): ProposalActivity => {
    // Steps are spread over sevenths of the proposal's age and rounded up to whole days. At 190
    // days old, the first lies 163 days back and the fifth 55, so even the last step is in the
    // past.
    const at = world.now() - Math.ceil(daysOld * (1 - (step + 1) / 7)) * dayMs
    // The project manager makes the site visit when there is one; everything else is the owner's.
    const author = kind === 'visit' && pm ? pm : owner
    return {
      id: `${code}-${step}`,
      kind,
      body,
      occurred_at: seoulDay(at),
      author_tag: author,
      author_name: nameOf(world, author),
      created_at: isoTime(at),
      edited: kind === 'quote',
      deleted: false,
    }
  })
  // The steps were built oldest first, while `activities` is kept newest first. The ids still
  // number them in the order they happened.
  return activities.reverse()
}

function proposalOf(world: World, plan: ProposalPlan, place: number): Proposal {
  const { code, slug, name, client, lifecycle, stage, amount, owner, pm, daysOld } = plan
  // The advance is dated 55 days after this, so a plan whose lifecycle is past 'proposal' must be
  // older than that, or it would be advanced in the future.
  const createdAt = world.now() - daysOld * dayMs
  const isLarge = amount >= largeAmount
  // Large proposals are always approved, by the chief executive. Of the smaller ones with an
  // amount, each third place stays unconfirmed: place 2, with 78 million, does, while place 5,
  // with 385 million, is approved for its size.
  const isApproved = isLarge || (amount > 0 && place % 3 !== 2)
  // Blank values come first so that the later ones replace them. A condition that fails spreads
  // `false`, which adds nothing and leaves the blanks standing.
  return {
    ...blankProposal(),
    proposal_code: code,
    channel_slug: slug,
    name,
    client,
    lifecycle,
    stage,
    ownerTag: owner,
    owner_name: nameOf(world, owner),
    pm: pm && nameOf(world, pm),
    created_at: isoTime(createdAt),
    activities: activitiesOf(world, plan),
    ...(amount > 0 && {
      expected_amount: amount,
      win_probability: stages[stage].probability,
      expected_close: seoulDay(createdAt + 90 * dayMs),
      description: `${client}의 요청으로 시작한 제안입니다.\n화면 설치와 콘텐츠 제작, 1년 운영을 포함합니다.`,
    }),
    ...(isApproved && {
      approval_state: 'approved',
      approver_role: isLarge ? 'executive' : 'team_lead',
      approver_name: nameOf(world, isLarge ? chiefExecutive : salesLead),
    }),
    ...(lifecycle !== 'proposal' && {
      advanced_by_name: nameOf(world, chiefExecutive),
      advanced_at: isoTime(createdAt + 55 * dayMs),
      advance_note: stage === 'won' ? '발주 의향서를 받았습니다. ERP 등록을 부탁합니다.' : '',
    }),
    promoted: lifecycle === 'active',
  }
}

/** A company without these people starts without proposals. */
export function seedProposals(world: World): Map<string, Proposal> {
  // Codes were fixed before this filter and stay the same, but `place` counts only the plans that
  // remain, so leaving some out can change which small proposals are approved.
  const plans = proposalPlans.filter(({ owner }) => world.people.has(owner))
  return new Map(plans.map((plan, place) => [plan.code, proposalOf(world, plan, place)]))
}
