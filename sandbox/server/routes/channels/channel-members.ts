/*
 * Serves the routes about who belongs to a channel: its members, the log of changes, how far each
 * has read, and invitations by email. Each handler first finds the channel through the asker's
 * eyes, and those that change something then add stricter checks before touching any state.
 * Members and changes live in the shared world, while invitations are held only in a map inside
 * routes.
 */
import { randomBytes } from 'node:crypto'
import { isAdministrator } from '../../company/rights'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, requiredText } from '../../request-fields'
import { membershipOf, refuseArchived, visibleChannel } from '../../world/access'
import { addMember, refuseOthersThanCreator, removeMember } from '../../world/channels'
import { isoTime } from '../../world/iso-time'
import { nameOf, profileRecord } from '../../world/records'

interface BySlug {
  Params: { slug: string }
}

/**
 * The token is given out in the reply that creates the invitation and is left out of the list.
 */
interface Invite {
  email: string
  token: string
  invited_by: string
  created_at: string
}

/** Who is in a channel, how far they have read, and the guests who are invited to it. */
export function routes({ app, world, devices, asker }: Context): void {
  // Keyed by channel slug. It lives as long as this call's handlers, so a new start begins without
  // invitations.
  const invites = new Map<string, Invite[]>()

  app.get<BySlug>('/api/v1/channels/:slug/members', async (request) => {
    const channel = visibleChannel(world, request.params.slug, asker(request))
    // flatMap lets a member whose tag has no person record drop out: the empty array adds nothing
    // to the list.
    const members = [...channel.members].flatMap(([tag, membership]) => {
      const person = world.people.get(tag)
      if (!person) return []
      // Takes the first device listed for the person, and null when there is none.
      const platform = devices.ofPerson(tag)[0]?.platform ?? null
      return { ...profileRecord(world, person), platform, user_kind: person.kind, muted: membership.muted ?? false }
    })
    return { members }
  })

  app.post<BySlug>('/api/v1/channels/:slug/members', async (request) => {
    const person = asker(request)
    const channel = visibleChannel(world, request.params.slug, person)
    refuseArchived(channel)
    // Called for its refusal alone. Seeing a public channel is not enough to add somebody to it.
    membershipOf(channel, person)
    if (person.kind === 'external') throw new Refusal(403, '외부 사용자는 멤버를 추가할 수 없습니다.')
    const tag = requiredText(fieldsOf(request.body), 'user_tag')
    const newcomer = world.people.get(tag)
    // Someone who has left is answered exactly like an unknown tag.
    if (!newcomer || newcomer.departed) throw new Refusal(404, '사용자를 찾을 수 없습니다.')
    addMember(world, channel, tag, person)
    return { ok: true }
  })

  app.delete<{ Params: { slug: string; tag: string } }>('/api/v1/channels/:slug/members/:tag', async (request) => {
    const person = asker(request)
    const channel = visibleChannel(world, request.params.slug, person)
    refuseArchived(channel)
    refuseOthersThanCreator(channel, person)
    // Holds even when the creator asks, so a channel keeps its creator among its members.
    if (request.params.tag === channel.createdBy) throw new Refusal(409, '채널 개설자는 내보낼 수 없습니다.')
    removeMember(world, channel, request.params.tag, person)
    return { ok: true }
  })

  app.get<BySlug>('/api/v1/channels/:slug/members/audit', async (request) => {
    const channel = visibleChannel(world, request.params.slug, asker(request))
    // toReversed makes a copy. Reversing in place would flip the stored log on every request.
    const entries = (world.channelChanges.get(channel.slug) ?? []).toReversed().map((change) => ({
      action: change.action,
      actor_tag: change.by,
      actor_display_name: nameOf(world, change.by),
      actor_is_admin: isAdministrator(world, change.by),
      target_tag: change.target ?? null,
      target_display_name: change.target ? nameOf(world, change.target) : null,
      detail_before: change.before ?? null,
      detail_after: change.after ?? null,
      created_at: isoTime(change.at),
    }))
    return { entries }
  })

  app.get<BySlug>('/api/v1/channels/:slug/read-state', async (request) => {
    const channel = visibleChannel(world, request.params.slug, asker(request))
    // Goes by the memberships alone, so unlike the member list it also includes tags without a
    // person record.
    const members = [...channel.members].map(([tag, { joinedAt, lastReadAt }]) => ({
      user_tag: tag,
      last_read_at: isoTime(lastReadAt),
      subscribed_at: isoTime(joinedAt),
    }))
    return { members }
  })

  app.get<BySlug>('/api/v1/channels/:slug/invites', async (request) => {
    const channel = visibleChannel(world, request.params.slug, asker(request))
    return { invites: (invites.get(channel.slug) ?? []).map(({ token, ...invite }) => invite) }
  })

  app.post<BySlug>('/api/v1/channels/:slug/invites', async (request) => {
    const person = asker(request)
    const channel = visibleChannel(world, request.params.slug, person)
    refuseArchived(channel)
    membershipOf(channel, person)
    if (person.kind === 'external') throw new Refusal(403, '외부 사용자는 초대할 수 없습니다.')
    const email = requiredText(fieldsOf(request.body), 'email')
    if (!/^[^\s@]+@[^\s@]+$/.test(email)) throw new Refusal(400, '이메일 주소를 확인하세요.')
    // 18 random bytes become 24 base64url characters, which need no padding and can stand in an
    // address as they are.
    const invite = { email, token: randomBytes(18).toString('base64url'), invited_by: person.tag, created_at: isoTime(world.stamp()) }
    // Inviting the same address again replaces the earlier invitation and its token, so a channel
    // holds at most one for each address. Upper and lower case count as different.
    const others = (invites.get(channel.slug) ?? []).filter((other) => other.email !== email)
    invites.set(channel.slug, [...others, invite])
    return { invite }
  })

  app.delete<BySlug>('/api/v1/channels/:slug/invites', async (request) => {
    const person = asker(request)
    const channel = visibleChannel(world, request.params.slug, person)
    membershipOf(channel, person)
    const email = requiredText(fieldsOf(request.body), 'email')
    const before = invites.get(channel.slug) ?? []
    const kept = before.filter((invite) => invite.email !== email)
    invites.set(channel.slug, kept)
    // 1 when the address was invited and 0 when it was not, which is no error. An archived channel
    // is not refused here, so its invitations can still be withdrawn.
    return { revoked: before.length - kept.length }
  })
}
