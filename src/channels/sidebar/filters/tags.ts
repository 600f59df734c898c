import { byManualOrder, isSectionable } from '~/channels/sidebar/zones'
import type { ChannelRecord } from '~/platform/bridge/records'
import { isListable, textSearch } from './listed-channels'

export interface TagFacet {
  tag: string
  /** How many channels carry it. */
  count: number
}

interface TagGroup {
  tag: string
  channels: ChannelRecord[]
}

/** The channels of each tag, the largest group first. A channel stands in the group of each of its tags. */
export function tagGroups(channels: readonly ChannelRecord[]): TagGroup[] {
  const groups = new Map<string, ChannelRecord[]>()
  for (const channel of channels) {
    for (const tag of new Set(channel.tags)) {
      const group = groups.get(tag)
      if (group) group.push(channel)
      else groups.set(tag, [channel])
    }
  }
  return [...groups]
    .map(([tag, tagged]) => ({ tag, channels: tagged.sort(byManualOrder) }))
    .sort((one, other) => other.channels.length - one.channels.length || one.tag.localeCompare(other.tag))
}

/** The tags to choose from. Only the search narrows them, so that a choice can be widened again. */
export function tagFacets(channels: readonly ChannelRecord[], text: string): TagFacet[] {
  const isFound = textSearch(text)
  const found = channels.filter(
    (channel) => isListable(channel) && isSectionable(channel) && isFound([channel.name, channel.slug, ...(channel.tags ?? [])]),
  )
  return tagGroups(found).map(({ tag, channels: tagged }) => ({ tag, count: tagged.length }))
}
