/*
 * Serves the log of activities that each proposal carries with it. namedProposal finds the
 * proposal and decides who may reach it; ownActivity builds on that for changes and deletions. The
 * routes work directly on the proposal's own array and entries, so nothing has to be stored back.
 */
import { randomUUID } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import { type ProposalActivity, proposalActivityKinds } from '~/platform/bridge/tool-records/proposals'
import type { Context } from '../../../context'
import { Refusal } from '../../../refusal'
import { fieldsOf, oneOf, requiredText, textOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import type { Proposal } from './records'

const path = '/api/v1/proposals/:code/activities'

const textIn = (request: FastifyRequest) => requiredText(fieldsOf(request.body), 'body', '활동 내용을 입력하세요.')

/** Every colleague writes into a proposal's log; only its author changes an entry. A deleted one stays, without its text. */
export function activityRoutes({ app, world, asker }: Context, namedProposal: (request: FastifyRequest) => Promise<Proposal>): void {
  async function ownActivity(request: FastifyRequest): Promise<ProposalActivity> {
    // The search stays within the named proposal, so an id from another proposal's log is not
    // found.
    const activity = (await namedProposal(request)).activities.find(({ id }) => id === fieldsOf(request.params).id)
    // A deleted entry counts as missing, so it can't be edited back to life or deleted twice.
    if (!activity || activity.deleted) throw new Refusal(404, '활동을 찾을 수 없습니다.')
    if (activity.author_tag !== asker(request).tag) throw new Refusal(403, '작성자만 수정하거나 삭제할 수 있습니다.')
    return activity
  }

  app.get(path, async (request) => ({ activities: (await namedProposal(request)).activities }))

  app.post(path, async (request) => {
    const { activities } = await namedProposal(request)
    const { tag } = asker(request)
    const body = fieldsOf(request.body)
    // An unknown or missing kind is filed as "etc" instead of being refused.
    const activity: ProposalActivity = {
      id: randomUUID(),
      kind: oneOf(proposalActivityKinds, body.kind) ?? 'etc',
      body: textIn(request),
      occurred_at: textOf(body.occurred_at) ?? '',
      author_tag: tag,
      author_name: nameOf(world, tag),
      created_at: isoTime(world.now()),
      edited: false,
      deleted: false,
    }
    // New entries go in front, and the list route hands out the array in that order.
    activities.unshift(activity)
    return { activity }
  })

  // The author is checked before the text is read, so a stranger's request fails on the author
  // even if its text is missing.
  app.patch(`${path}/:id`, async (request) => ({
    activity: Object.assign(await ownActivity(request), { body: textIn(request), edited: true }),
  }))

  app.delete(`${path}/:id`, async (request) => {
    // Only the fields change. The entry keeps its place, author and time in the log.
    Object.assign(await ownActivity(request), { body: '', deleted: true })
    return { ok: true }
  })
}
