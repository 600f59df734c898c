/*
 * Serves the channel list and the changes to a channel itself: creating, archiving, renaming,
 * visibility, history and tags. A change runs in a fixed order: find the channel as the asker sees
 * it, check the rights, read the input, change the object in place, then note and announce it.
 * Channels are objects shared through the world, so a change shows at once wherever the same
 * object is read. Archived channels stay in the world's map and are only marked.
 */
import type { Channel, Person } from '../../../people/types'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, oneOf, requiredText, textOf, textsOf } from '../../request-fields'
import { canSeeChannel, membershipOf, refuseArchived, visibleChannel } from '../../world/access'
import { announceChannel, freshMembership, noteChange, refuseOthersThanCreator } from '../../world/channels'
import { channelRecord } from '../../world/records'

interface BySlug {
  Params: { slug: string }
}

const maxTags = 30

/** The channel list, and what can be changed about a channel itself. */
export function routes({ app, world, asker }: Context): void {
  /** The channel of a request that wants to change it: visible, and not archived. */
  function openChannel(slug: string, person: Person): Channel {
    // Visibility comes first, so someone who cannot see a channel does not learn that it is
    // archived.
    const channel = visibleChannel(world, slug, person)
    refuseArchived(channel)
    return channel
  }

  app.get('/api/v1/channels', async (request) => {
    const person = asker(request)
    // Only the exact text "true" brings archived channels into the list.
    const withArchived = fieldsOf(request.query).include_archived === 'true'
    const channels = [...world.channels.values()].filter(
      (channel) => canSeeChannel(channel, person) && (withArchived || !channel.archivedAt),
    )
    return { channels: channels.map((channel) => channelRecord(world, channel, person)) }
  })

  app.post('/api/v1/channels', async (request) => {
    const person = asker(request)
    if (person.kind === 'external') throw new Refusal(403, '외부 사용자는 채널을 만들 수 없습니다.')
    const body = fieldsOf(request.body)
    const slug = requiredText(body, 'slug')
    // One letter or digit, then 1 to 63 more characters that may be hyphens, makes 2 to 64 in all:
    // "a" and "-ab" fail, "a1" passes.
    if (!/^[a-z0-9][a-z0-9-]{1,63}$/.test(slug)) throw new Refusal(400, '채널 식별자는 소문자, 숫자, 하이픈 2~64자여야 합니다.')
    // An archived channel still occupies its slug.
    if (world.channels.has(slug)) throw new Refusal(409, '이미 사용 중인 채널 식별자입니다.')
    // One moment serves for the channel and for the joining of all founders, so none of them seems
    // to have joined later.
    const createdAt = world.stamp()
    // Tags that name nobody are dropped without an error. Repeated ones, including the creator's
    // own, merge when the map of members is built.
    const founders = [person.tag, ...textsOf(body.member_user_tags).filter((tag) => world.people.has(tag))]
    // Built completely before it is stored, so a missing name refuses the request and leaves no
    // half-made channel behind.
    const channel: Channel = {
      slug,
      name: requiredText(body, 'name'),
      description: textOf(body.description) ?? '',
      visibility: oneOf(['public', 'private'], body.visibility) ?? 'public',
      historyVisibility: 'full',
      tags: [],
      createdBy: person.tag,
      createdAt,
      defaultSubscribe: false,
      defaultPriority: oneOf(['low', 'normal', 'high'], body.default_priority) ?? 'normal',
      members: new Map(founders.map((tag) => [tag, freshMembership(world, tag, createdAt)])),
    }
    world.channels.set(slug, channel)
    noteChange(world, channel, { action: 'channel_created', by: person.tag })
    for (const target of channel.members.keys()) {
      // The creator is covered by the entry for the creation and gets none as an initial member.
      if (target !== person.tag) noteChange(world, channel, { action: 'initial_member', by: person.tag, target })
    }
    announceChannel(world, channel, 'channel.created')
    return { channel: channelRecord(world, channel, person) }
  })

  app.delete<BySlug>('/api/v1/channels/:slug', async (request) => {
    const person = asker(request)
    const channel = openChannel(request.params.slug, person)
    refuseOthersThanCreator(channel, person)
    // Deleting only marks the channel. Its members and settings stay, so it can be brought back by
    // unarchiving.
    channel.archivedAt = world.stamp()
    channel.archivedBy = person.tag
    noteChange(world, channel, { action: 'channel_archived', by: person.tag })
    announceChannel(world, channel, 'channel.updated')
    return { ok: true }
  })

  app.post<BySlug>('/api/v1/channels/:slug/unarchive', async (request) => {
    const person = asker(request)
    // Does not go through openChannel, which would refuse exactly the channels this route is for.
    const channel = visibleChannel(world, request.params.slug, person)
    refuseOthersThanCreator(channel, person)
    channel.archivedAt = undefined
    channel.archivedBy = undefined
    noteChange(world, channel, { action: 'channel_unarchived', by: person.tag })
    announceChannel(world, channel, 'channel.updated')
    return { ok: true }
  })

  app.post<BySlug>('/api/v1/channels/:slug/name', async (request) => {
    const person = asker(request)
    const channel = openChannel(request.params.slug, person)
    membershipOf(channel, person)
    // Must be read before the next line overwrites it, as the change log records both names.
    const before = channel.name
    channel.name = requiredText(fieldsOf(request.body), 'name', '채널명을 입력하세요.')
    noteChange(world, channel, { action: 'channel_renamed', by: person.tag, before, after: channel.name })
    announceChannel(world, channel, 'channel.updated')
    return { ok: true }
  })

  app.post<BySlug>('/api/v1/channels/:slug/visibility', async (request) => {
    const person = asker(request)
    const channel = openChannel(request.params.slug, person)
    refuseOthersThanCreator(channel, person)
    const visibility = oneOf(['public', 'private'], fieldsOf(request.body).visibility)
    if (!visibility) throw new Refusal(400, '공개 범위를 읽을 수 없습니다.')
    // Those who lose sight of the channel learn of it too.
    announceChannel(world, { ...channel, visibility: 'public' }, 'channel.updated')
    // The announcement above used a copy, so the channel itself keeps its old visibility up to
    // this point.
    channel.visibility = visibility
    noteChange(world, channel, { action: `visibility_${visibility}`, by: person.tag })
    return { ok: true }
  })

  app.post<BySlug>('/api/v1/channels/:slug/history-visibility', async (request) => {
    const person = asker(request)
    const channel = openChannel(request.params.slug, person)
    refuseOthersThanCreator(channel, person)
    const history = oneOf(['full', 'since_join'], fieldsOf(request.body).history_visibility)
    // An unreadable value and a channel that is not private get the same refusal.
    if (!history || channel.visibility !== 'private') throw new Refusal(400, '과거 이력은 비공개 채널에서만 제한할 수 있습니다.')
    channel.historyVisibility = history
    noteChange(world, channel, { action: `history_${history}`, by: person.tag })
    announceChannel(world, channel, 'channel.updated')
    return { ok: true }
  })

  app.put<BySlug>('/api/v1/channels/:slug/tags', async (request) => {
    // Whoever sees the channel may tag it. Neither membership nor being its creator is asked for.
    const channel = openChannel(request.params.slug, asker(request))
    const tags = textsOf(fieldsOf(request.body).tags)
    // The list replaces the old one as a whole: 30 tags pass, 31 are refused before anything
    // changes, and an empty list removes them all.
    if (tags.length > maxTags) throw new Refusal(400, `태그는 최대 ${maxTags}개까지 붙일 수 있습니다.`)
    channel.tags = tags
    announceChannel(world, channel, 'channel.updated')
    return { channel: { tags: channel.tags } }
  })
}
