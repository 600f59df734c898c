import { useAppStore } from '~/foundation/store/app-store'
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

/** Replaces the channel's tags on the server, then in the channel list as it is when the answer comes. */
export async function saveTags(slug: string, tags: string[]): Promise<void> {
  const answer = await api.setChannelTags(slug, tags)
  const saved = answer?.channel?.tags ?? tags
  const { channels, setChannels } = useAppStore.getState()
  setChannels(channels.map((channel) => (channel.slug === slug ? { ...channel, tags: saved } : channel)))
}
