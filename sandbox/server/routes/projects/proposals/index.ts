/*
 * Runs the proposal pipeline: listing, registering, editing and moving proposals through their
 * lifecycle. A proposal goes from "proposal" to "pending" by advance, and from there to "active"
 * by promote or back by revert. Most requests for a single proposal pass namedProposal, which also
 * keeps guests out. Changes go through change, which updates the stored object and tells the
 * employees. What leaves here is shaped by recordFor, since readers differ in the channels they
 * can open.
 */
import type { FastifyRequest } from 'fastify'
import { type ProposalLifecycle, type ProposalRecord, pipelineStages } from '~/platform/bridge/tool-records/proposals'
import type { Person } from '../../../../people/types'
import { employeesOf, isChiefExecutive } from '../../../company/organisation'
import { hasExecutiveView, holdsPermission, isAdministrator, refuseGuests } from '../../../company/rights'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, limitOf, oneOf, requiredText, textOf } from '../../../request-fields'
import { canSeeChannel, refuseArchived, visibleChannel } from '../../../world/access'
import { announceChannel } from '../../../world/channels'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import { activityRoutes } from './activities'
import { proposalsOf } from './home'
import { blankProposal, type Proposal, proposalCode } from './records'
import { statsOf, sumsByStage } from './stats'

export { addProposalChannels as seedCompany } from './plans'

const base = '/api/v1/proposals'

/**
 * The search ignores case and matches part of one field; words spread over two fields don't match.
 */
function holdsText({ proposal_code, name, client, pm, owner_name }: ProposalRecord, search: string): boolean {
  return [proposal_code, name, client, pm, owner_name].some((text) => text.toLowerCase().includes(search.toLowerCase()))
}

/**
 * Keeps a step from being taken twice or out of turn: a second advance finds the proposal
 * "pending" and is answered with 409.
 */
function refuseOutside(lifecycle: ProposalLifecycle, proposal: Proposal): void {
  if (proposal.lifecycle !== lifecycle) throw new Refusal(409, '이미 다른 상태로 옮겨진 제안입니다.')
}

/** The sales pipeline, open to every colleague. The chief executive advances a proposal; administrators too confirm it or send it back. */
export function routes(context: Context): void {
  const { app, world, asker, onGrowth } = context
  // The module is loaded only once growth is asked for.
  onGrowth(async () => (await import('./growth')).growProposals(world))
  // The highest place handed out or reserved so far, -1 before the first. register and the delete
  // route keep it so that the place of a deleted proposal isn't given out again.
  let lastPlace = -1

  function colleague(request: FastifyRequest): Person {
    refuseGuests(asker(request))
    return asker(request)
  }

  /** It names its channel only to those who can open it. */
  function recordFor(reader: Person, { ownerTag: _owner, activities: _activities, ...record }: Proposal): ProposalRecord {
    // The owner's tag and the activities are taken off above, so they never go out with a record.
    const channel = world.channels.get(record.channel_slug ?? '')
    return { ...record, channel_slug: channel && canSeeChannel(channel, reader) ? channel.slug : null }
  }

  /** The newest first, of the lifecycle that the query names or else of all. */
  async function listedProposals(request: FastifyRequest): Promise<Proposal[]> {
    const { lifecycle } = fieldsOf(request.query)
    // The map holds the proposals in order of insertion, so reversing gives the newest first. The
    // filter has made a new array, so the map itself isn't touched.
    return [...(await proposalsOf(world)).values()].filter((proposal) => !lifecycle || proposal.lifecycle === lifecycle).reverse()
  }

  const ofChannel = async (slug: string) => [...(await proposalsOf(world)).values()].find(({ channel_slug }) => channel_slug === slug)

  /** By its code or by its channel, which keeps its slug when it is promoted. */
  async function namedProposal(request: FastifyRequest): Promise<Proposal> {
    colleague(request)
    // For "abc" this tries the proposal with that code, then the channel "proposal-abc", then the
    // channel "abc"; the first hit wins.
    const code = String(fieldsOf(request.params).code)
    const proposal = (await proposalsOf(world)).get(code) ?? (await ofChannel(`proposal-${code}`)) ?? (await ofChannel(code))
    if (!proposal) throw new Refusal(404, '제안을 찾을 수 없습니다.')
    return proposal
  }

  function announce(type: 'proposal.created' | 'proposal.updated', proposal: Proposal): void {
    // Each employee gets a record of their own, because the channel's slug is left out for those
    // who can't open it.
    for (const person of employeesOf(world)) world.push([person.tag], { type, proposal: recordFor(person, proposal) })
  }

  function change(request: FastifyRequest, proposal: Proposal, changes: Partial<Proposal>) {
    // The stored proposal is changed in place before it is announced, so the employees and the
    // asker get the new state.
    announce('proposal.updated', Object.assign(proposal, changes))
    return { proposal: recordFor(asker(request), proposal) }
  }

  // Serves both ways of registering; the slug is null for a proposal without a channel.
  async function register(owner: Person, body: Fields, slug: string | null) {
    const proposals = await proposalsOf(world)
    // Read before a place is taken, so that a refused name uses up none.
    const name = requiredText(body, 'name', '제안명을 입력하세요')
    // With 12 proposals at the start this gives 12, then 13. If one of those 14 is deleted, the
    // next is max(14, 13) = 14, where the size alone would repeat 13. There is no await from here
    // to the set below, so two requests can't draw the same place.
    lastPlace = Math.max(lastPlace + 1, proposals.size)
    const proposal: Proposal = {
      ...blankProposal(),
      proposal_code: proposalCode(lastPlace),
      channel_slug: slug,
      name,
      client: textOf(body.client) ?? '',
      expected_amount: typeof body.expected_amount === 'number' ? body.expected_amount : 0,
      ownerTag: owner.tag,
      owner_name: nameOf(world, owner.tag),
      created_at: isoTime(world.stamp()),
      ...(body.approval_state === 'approved' && {
        approval_state: 'approved',
        approver_role: oneOf(['executive', 'team_lead'], body.approver_role) ?? null,
        approver_name: textOf(body.approver_name) ?? '',
      }),
    }
    proposals.set(proposal.proposal_code, proposal)
    announce('proposal.created', proposal)
    return { proposal: recordFor(owner, proposal) }
  }

  // The common gate of revert and promote. The right is checked before the state, so somebody
  // without it gets 403 whatever the lifecycle is.
  async function pendingProposal(request: FastifyRequest): Promise<Proposal> {
    const proposal = await namedProposal(request)
    const { tag } = asker(request)
    if (!isChiefExecutive(world, tag) && !holdsPermission(world, tag, 'org.settings.manage'))
      throw new Refusal(403, '회사 대표 또는 관리자만 할 수 있습니다.')
    refuseOutside('pending', proposal)
    return proposal
  }

  app.get(base, async (request) => {
    const person = colleague(request)
    const query = fieldsOf(request.query)
    // A proposal is somebody's own as its owner or its pm. The owner is known by tag, but the pm
    // is held as a name, so two people of the same name would share these.
    const found = (await listedProposals(request))
      .filter(({ ownerTag, pm }) => query.mine !== 'true' || ownerTag === person.tag || pm === nameOf(world, person.tag))
      .filter((proposal) => holdsText(proposal, textOf(query.search) ?? ''))
    // The stage is applied last and apart, because the facets are counted from found: choosing one
    // stage leaves the counts of the others in view. The limit doesn't touch them either.
    const inStage = found.filter(({ stage }) => !query.stage || stage === query.stage)
    return {
      proposals: inStage.slice(0, limitOf(query.limit, 200, 1000)).map((proposal) => recordFor(person, proposal)),
      facets: { stages: sumsByStage(found).map(({ value, count }) => ({ value, count })) },
    }
  })

  app.get(`${base}/stats`, async (request) => {
    const person = colleague(request)
    // Only the lifecycle narrows these figures; the list's search, stage and "mine" play no part.
    const records = (await listedProposals(request)).map((proposal) => recordFor(person, proposal))
    return { ...statsOf(records), exec_view: hasExecutiveView(world, person.tag) }
  })

  app.get<{ Params: { slug: string } }>(`${base}/for-channel/:slug`, async (request) => {
    const person = colleague(request)
    const proposal = await ofChannel(visibleChannel(world, request.params.slug, person).slug)
    if (!proposal) throw new Refusal(404, '이 채널에는 제안이 없습니다.')
    return { proposal: recordFor(person, proposal) }
  })

  app.post(base, async (request) => register(colleague(request), fieldsOf(request.body), null))

  app.post(`${base}/from-channel`, async (request) => {
    const person = colleague(request)
    const body = fieldsOf(request.body)
    const channel = visibleChannel(world, requiredText(body, 'channel_slug'), person)
    refuseArchived(channel)
    // The kind marks a channel as already tied to a project or proposal.
    if (channel.kind) throw new Refusal(409, '이미 프로젝트와 연결된 채널입니다.')
    // Registering comes before the kind is set, so a body without a name leaves the channel as it
    // was.
    const answer = await register(person, body, channel.slug)
    channel.kind = 'proposal'
    announceChannel(world, channel, 'channel.updated')
    return answer
  })

  // No check of its own is needed for guests, since namedProposal refuses them.
  app.get(`${base}/:code`, async (request) => ({ proposal: recordFor(asker(request), await namedProposal(request)) }))

  app.patch(`${base}/:code`, async (request) => {
    const proposal = await namedProposal(request)
    // A missing or unknown stage is refused instead of falling back to a default, so nothing
    // changes by mistake.
    const stage = oneOf(pipelineStages, fieldsOf(request.body).stage)
    if (!stage) throw new Refusal(400, '알 수 없는 단계입니다.')
    return change(request, proposal, { stage })
  })

  app.delete(`${base}/:code`, async (request) => {
    const proposal = await namedProposal(request)
    const { tag } = asker(request)
    if (proposal.ownerTag !== tag && !isAdministrator(world, tag)) throw new Refusal(403, '등록자만 삭제할 수 있습니다.')
    const proposals = await proposalsOf(world)
    // Has to run before the deletion, while the size still counts this proposal. With 12 proposals
    // and none registered since the start, lastPlace becomes 11 and the next place is 12. Without
    // this line the next would be 11, which one of the twelve may hold.
    lastPlace = Math.max(lastPlace, proposals.size - 1)
    proposals.delete(proposal.proposal_code)
    announce('proposal.updated', proposal)
    const channel = world.channels.get(proposal.channel_slug ?? '')
    // Without a kind the channel is an ordinary one again and can be turned into a new proposal.
    if (channel) announceChannel(world, Object.assign(channel, { kind: undefined }), 'channel.updated')
    return { ok: true }
  })

  app.post(`${base}/:code/advance`, async (request) => {
    const proposal = await namedProposal(request)
    const { tag } = asker(request)
    if (!isChiefExecutive(world, tag) && !isAdministrator(world, tag)) throw new Refusal(403, '진행 전환은 회사 대표만 요청할 수 있습니다.')
    // Only a proposal that isn't under way can be advanced. The note, the name and the time set
    // here are what revert clears again.
    refuseOutside('proposal', proposal)
    return change(request, proposal, {
      lifecycle: 'pending',
      advanced_by_name: nameOf(world, tag),
      advanced_at: isoTime(world.now()),
      advance_note: textOf(fieldsOf(request.body).note) ?? '',
    })
  })

  // The arguments are evaluated in order, so pendingProposal has refused what it must before
  // anything changes.
  app.post(`${base}/:code/revert`, async (request) =>
    change(request, await pendingProposal(request), { lifecycle: 'proposal', advanced_by_name: '', advanced_at: '', advance_note: '' }),
  )

  // Promoting also moves the stage to "won", whatever it was. The project's code is taken from the
  // body as text and isn't looked up among the projects.
  app.post(`${base}/:code/promote`, async (request) =>
    change(request, await pendingProposal(request), {
      lifecycle: 'active',
      stage: 'won',
      promoted: true,
      promoted_project_code: textOf(fieldsOf(request.body).project_code) ?? '',
    }),
  )

  // Sharing namedProposal gives the activity routes the same lookup by code or channel and the
  // same refusal of guests.
  activityRoutes(context, namedProposal)
}
