/*
 * Holds the rules of picking and searching as pure functions: each returns a new map or array and
 * leaves its input alone, so the results can be set as React state.
 */
import { matchesPersonQuery } from '~/foundation/people-search/person-match'
import type { ChannelMember } from '~/platform/bridge/core'
import type { ChannelRecord } from '~/platform/bridge/records'

export interface Invitee {
  user_tag: string
  display_name?: string
}

/** Who was ticked, in that order, over all channels. */
export type CallPicks = ReadonlyMap<string, Invitee>

export function toggledPick(picks: CallPicks, { user_tag, display_name }: ChannelMember): CallPicks {
  const next = new Map(picks)
  // delete tells whether the person was there, so one call both checks and unticks. Ticking again
  // puts them last.
  if (!next.delete(user_tag)) next.set(user_tag, { user_tag, display_name: display_name ?? undefined })
  return next
}

export function searchChannels(channels: readonly ChannelRecord[], query: string): ChannelRecord[] {
  const sought = query.trim().toLowerCase()
  // An empty search is contained in every text and keeps all channels; " Dev " is sought as "dev".
  return channels.filter(({ name, slug }) => [name, slug].some((text) => text.toLowerCase().includes(sought)))
}

export const searchMembers = (members: readonly ChannelMember[], query: string, excluded: readonly string[]): ChannelMember[] =>
  members.filter((member) => !excluded.includes(member.user_tag) && matchesPersonQuery(query, member))
