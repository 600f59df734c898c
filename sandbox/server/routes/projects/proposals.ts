/*
 * Turns channels into sales proposals and hands them out again, as a list or by channel. The
 * proposals live in a map in memory, filled only by the from-channel route, which runs its checks
 * before it stores anything.
 */
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, oneOf, requiredText, textOf } from '../../request-fields'
import { refuseArchived, visibleChannel } from '../../world/access'
import { isoTime } from '../../world/iso-time'

interface Proposal {
  proposal_code: string
  channel_slug: string
  lifecycle: 'proposal'
  created_at: string
  name: string
  client: string | null
  expected_amount: number | null
  approval_state: 'approved' | 'unconfirmed'
  approver_role: string | null
  approver_name: string | null
}

/** Sales proposals, so far only those that a channel was turned into. */
export function routes({ app, world, asker }: Context): void {
  // By channel slug, so a channel has at most one proposal.
  const proposals = new Map<string, Proposal>()

  app.get('/api/v1/proposals', async () => ({ proposals: [...proposals.values()] }))

  app.get<{ Params: { slug: string } }>('/api/v1/proposals/for-channel/:slug', async (request) => {
    const channel = visibleChannel(world, request.params.slug, asker(request))
    // A visible channel without a proposal is no error: the answer is null.
    return { proposal: proposals.get(channel.slug) ?? null }
  })

  app.post('/api/v1/proposals/from-channel', async (request) => {
    const person = asker(request)
    const body = fieldsOf(request.body)
    const channel = visibleChannel(world, requiredText(body, 'channel_slug'), person)
    refuseArchived(channel)
    if (person.kind === 'external') throw new Refusal(403, '외부 사용자는 제안 프로젝트를 만들 수 없습니다.')
    // The channel's kind isn't set here, so the map has to be asked too, or a second request would
    // replace the first proposal.
    if (channel.kind || proposals.has(channel.slug)) throw new Refusal(409, '이미 프로젝트와 연결된 채널입니다.')
    const createdAt = world.stamp()
    // Nothing is removed from the map, so its size gives the next number: the third proposal of
    // 2026 is P26-003. An expected amount sent as text becomes null, and an unknown approval state
    // counts as unconfirmed.
    const proposal: Proposal = {
      proposal_code: `P${new Date(createdAt).getFullYear() % 100}-${String(proposals.size + 1).padStart(3, '0')}`,
      channel_slug: channel.slug,
      lifecycle: 'proposal',
      created_at: isoTime(createdAt),
      name: requiredText(body, 'name', '제안명을 입력하세요'),
      client: textOf(body.client) ?? null,
      expected_amount: typeof body.expected_amount === 'number' ? body.expected_amount : null,
      approval_state: oneOf(['approved', 'unconfirmed'], body.approval_state) ?? 'unconfirmed',
      approver_role: textOf(body.approver_role) ?? null,
      approver_name: textOf(body.approver_name) ?? null,
    }
    proposals.set(channel.slug, proposal)
    return { proposal }
  })
}
