/*
 * Collects the channels that a person can open and that aren't archived, in three groups by kind,
 * with the client as subtitle where a project or proposal is known.
 */
import type { Channel, Person } from '../../../../people/types'
import { projectsOf } from '../../../company/projects'
import { canSeeChannel } from '../../../world/access'
import type { World } from '../../../world/world'
import { proposalsOf } from '../proposals/home'

/** The channels in which somebody may register a mail or a note. */
export async function pickTargets(world: World, person: Person) {
  const open = [...world.channels.values()].filter((channel) => canSeeChannel(channel, person) && !channel.archivedAt)
  // Channels without a kind are the ordinary ones, asked for with undefined.
  const ofKind = (kind: Channel['kind']) =>
    open.filter((channel) => channel.kind === kind).map(({ slug, name, description }) => ({ slug, name, sub: description }))
  const projects = await projectsOf(world)
  const proposals = [...(await proposalsOf(world)).values()]
  return {
    projects: ofKind('project').map((target) => {
      // The slug "project-B2417" leads to the project B2417. Without such a project the subtitle
      // stays the channel's description and the year is undefined.
      const project = projects.get(target.slug.replace(/^project-/, ''))
      return { ...target, sub: project?.client ?? target.sub, year: project?.year }
    }),
    proposals: ofKind('proposal').map((target) => ({
      ...target,
      sub: proposals.find(({ channel_slug }) => channel_slug === target.slug)?.client ?? target.sub,
    })),
    channels: ofKind(undefined),
  }
}
