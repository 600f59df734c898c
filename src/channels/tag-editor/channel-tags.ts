import { mergeList } from '~/foundation/edits/merge'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import type { ChannelRecord } from '~/platform/bridge/records'

export const maxTags = 30
const maxSuggestions = 8

/** Tags of other channels that could go onto this one, narrowed down by what is being typed. */
export function suggestTags(channels: readonly ChannelRecord[], own: readonly string[], draft: string): string[] {
  const typed = draft.trim().toLowerCase()
  const known = new Set(channels.flatMap(({ tags = [] }) => tags))
  return [...known]
    .filter((tag) => !own.includes(tag) && tag.toLowerCase().includes(typed))
    .sort()
    .slice(0, maxSuggestions)
}

/**
 * The server takes the tags as a whole. What was added or removed in `shown` goes into those that the channel has by now, then
 * into the channel list as it is when the answer comes.
 */
export async function saveTags(slug: string, shown: readonly string[], edited: readonly string[]): Promise<void> {
  const newest = (await loadChannels()).find((channel) => channel.slug === slug)?.tags ?? []
  const tags = mergeList(shown, edited, newest)
  const answer = await api.setChannelTags(slug, tags)
  const saved = answer?.channel?.tags ?? tags
  const { channels, setChannels } = useAppStore.getState()
  setChannels(channels.map((channel) => (channel.slug === slug ? { ...channel, tags: saved } : channel)))
}
