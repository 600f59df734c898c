/*
 * Lists the subscribed channels with a switch each, and a search field when the list is long.
 * Everything shown is derived at render time from the store's channels and the typed query. A
 * switch sends its change to the host and then reloads the channel list, and that reload is what
 * moves the switch and the count in the heading.
 */
import { Search } from 'lucide-react'
import { useState } from 'react'
import { TextField } from '~/foundation/kit/fields/TextField'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { SettingsToggleRow } from '~/foundation/kit/settings/SettingsToggleRow'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels, useChannelListState } from '~/foundation/store/load-channels'
import { tellChannelsApart, withKey } from '~/foundation/text/tell-apart'
import type { ChannelRecord } from '~/platform/bridge/records'
import { useSavedMark } from '../saving'

/** More channels than this are searched. */
const shortList = 8

/**
 * Keyed by the state of the channel list, so an empty list can say why it is empty. 'read' means
 * that loading went well and there simply is no subscription.
 */
const emptyTexts = {
  loading: '불러오는 중…',
  failed: '채널 목록을 불러오지 못했습니다.',
  read: '구독 중인 채널이 없습니다.',
}

function subscribedInOrder(channels: ChannelRecord[]): ChannelRecord[] {
  // A channel without a place counts as 0, and equal places fall back to the Korean order of
  // names.
  const place = (channel: ChannelRecord) => channel.subscription?.sort_order ?? 0
  // filter copies, so sorting in place doesn't reorder the store's array.
  return channels
    .filter((channel) => channel.subscription?.subscribed)
    .sort((a, b) => place(a) - place(b) || a.name.localeCompare(b.name, 'ko'))
}

/** Which channels announce their messages. */
export function ChannelNotices({ isAllMuted }: { isAllMuted: boolean }) {
  const known = useAppStore((state) => state.channels)
  const channels = subscribedInOrder(known)
  const slugOfNamesake = tellChannelsApart(known)
  const listState = useChannelListState()
  const [query, setQuery] = useState('')
  // Kept in the typed case for the note that nothing was found; the comparison uses the lower-case
  // form.
  const wanted = query.trim()
  const word = wanted.toLowerCase()
  // An empty query matches everything, since every string includes ''. So no separate case is
  // needed for it.
  const found = channels.filter(({ name, slug }) => name.toLowerCase().includes(word) || slug.toLowerCase().includes(word))
  // Counted over all subscribed channels and not over the found ones, so the heading doesn't
  // change while searching.
  const mutedCount = channels.filter((channel) => channel.subscription?.muted).length

  return (
    <SettingsSection title={mutedCount > 0 ? `채널별 알림 · ${mutedCount}개 꺼짐` : '채널별 알림'}>
      {isAllMuted && <SettingsNote muted>알림 받기가 꺼져 있어 채널 설정과 관계없이 알림이 표시되지 않습니다.</SettingsNote>}
      {channels.length > shortList && (
        <div className="py-2.5">
          <TextField
            type="search"
            aria-label="채널 검색"
            placeholder="채널 검색"
            startElement={<Search size={16} />}
            value={query}
            onChange={(event) => setQuery(event.target.value)}
          />
        </div>
      )}
      {channels.length === 0 && <SettingsNote muted>{emptyTexts[listState]}</SettingsNote>}
      {channels.length > 0 && found.length === 0 && <SettingsNote muted>‘{wanted}’ 에 해당하는 채널이 없습니다.</SettingsNote>}
      {found.map((channel) => (
        <ChannelToggle key={channel.slug} channel={channel} label={withKey(channel.name, slugOfNamesake(channel))} />
      ))}
    </SettingsSection>
  )
}

/**
 * Reports failure as false and doesn't reject: markWhile has no catch, and a rejection would leave
 * the saved mark standing.
 */
async function saveMuted(slug: string, muted: boolean): Promise<boolean> {
  try {
    await api.updateSubscription?.(slug, { muted })
    // Awaited before true is returned, so the mark's closing delay starts after the list was
    // reloaded.
    await loadChannels()
    return true
  } catch (failure) {
    console.error('[settings]', failure)
    return false
  }
}

/**
 * The switch means "announces", the record says "muted", so the value is inverted both when
 * reading and when saving.
 */
function ChannelToggle({ channel, label }: { channel: ChannelRecord; label: string }) {
  const [isSaved, markWhile] = useSavedMark()
  return (
    <SettingsToggleRow
      label={label}
      value={!channel.subscription?.muted}
      saving={isSaved}
      onChange={(isOn) => void markWhile(() => saveMuted(channel.slug, !isOn))}
    />
  )
}
