import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, isFields, oneOf, textOf, textsOf, timeOf } from '../../request-fields'
import { membershipOf, refuseArchived, visibleChannel } from '../../world/access'
import { joinChannel } from '../../world/channels'
import { readChannel } from '../../world/reading'

interface BySlug {
  Params: { slug: string }
}

/** Joining and leaving channels, and each person's own arrangement of them. */
export function routes({ app, world, asker, askingDevice }: Context): void {
  app.get('/api/v1/subscriptions', async (request) => {
    const { tag } = asker(request)
    const joined = [...world.channels.values()].filter((channel) => channel.members.has(tag))
    return { subscriptions: joined.map((channel) => ({ channel_slug: channel.slug })) }
  })

  app.post<BySlug>('/api/v1/channels/:slug/subscribe', async (request) => {
    const { tag } = asker(request)
    const channel = visibleChannel(world, request.params.slug, asker(request))
    refuseArchived(channel)
    joinChannel(world, channel, tag)
    return { ok: true }
  })

  app.delete<BySlug>('/api/v1/channels/:slug/subscribe', async (request) => {
    const person = asker(request)
    const channel = visibleChannel(world, request.params.slug, person)
    membershipOf(channel, person)
    const before = [...channel.members.keys()]
    channel.members.delete(person.tag)
    world.push(before, { type: 'subscription.deleted', channel_slug: channel.slug, user_tag: person.tag })
    return { ok: true }
  })

  app.patch<BySlug>('/api/v1/channels/:slug/subscribe', async (request) => {
    const person = asker(request)
    const channel = visibleChannel(world, request.params.slug, person)
    const change = fieldsOf(request.body)
    const readUpTo = timeOf(change.last_read_at)
    // Whoever only looks into a channel has no place in it to move.
    if (readUpTo !== undefined) {
      readChannel(world, channel, askingDevice(request), readUpTo)
      return { ok: true }
    }
    const membership = membershipOf(channel, person)
    if (typeof change.muted === 'boolean') membership.muted = change.muted
    if (typeof change.pinned === 'boolean') membership.pinnedAt = change.pinned ? world.stamp() : undefined
    if (change.min_priority !== undefined) {
      const priority = oneOf(['low', 'normal', 'high'], change.min_priority)
      if (!priority) throw new Refusal(400, '우선순위를 읽을 수 없습니다.')
      membership.minPriority = priority
    }
    world.countsChanged([person.tag])
    return { ok: true }
  })

  /** Channels that are not named keep their places. */
  app.post('/api/v1/channels/reorder', async (request) => {
    const { tag } = asker(request)
    const { pinned_slugs, sections } = fieldsOf(request.body)
    const placeOf = (slug: string) => world.channels.get(slug)?.members.get(tag)
    for (const [sortOrder, slug] of textsOf(pinned_slugs).entries()) {
      const place = placeOf(slug)
      if (place) Object.assign(place, { sortOrder, pinnedAt: place.pinnedAt ?? world.stamp() })
    }
    for (const section of Array.isArray(sections) ? sections.filter(isFields) : []) {
      const sectionId = textOf(section.section_id)
      if (sectionId && world.sections.get(sectionId)?.owner !== tag) throw new Refusal(404, '섹션을 찾을 수 없습니다.')
      for (const [sortOrder, slug] of textsOf(section.slugs).entries()) {
        const place = placeOf(slug)
        if (place) Object.assign(place, { sortOrder, sectionId, pinnedAt: undefined })
      }
    }
    world.push([tag], { type: 'subscription.reordered', user_tag: tag })
    return { ok: true }
  })
}
