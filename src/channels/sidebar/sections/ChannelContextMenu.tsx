/*
 * Shows the menu of one channel: opening it in a window of its own where the host can, muting it,
 * moving it to another zone, and making a smart section from one of its tags. The zones offered
 * are built from the user's sections and the labels and icons in the sidebar preferences, without
 * the zone that the channel is in. Each entry closes the menu first and then runs its action.
 */
import { AppWindow, Bell, BellOff, Hash, Pin, Star } from 'lucide-react'
import type { ReactNode } from 'react'
import { isMuted } from '~/channels/sidebar/news'
import { toggleSmartTag, useSidebarPreferences } from '~/channels/sidebar/preferences/preferences'
import { MenuHeading } from '~/channels/sidebar/rows/MoreMenu'
import { SidebarIcon } from '~/channels/sidebar/rows/SidebarIcon'
import { MenuItem, MenuPanel, MenuSeparator } from '~/foundation/kit/popups/Menu'
import { reportRefusedWindow } from '~/foundation/window/refused-window'
import { hostCapabilities } from '~/platform/bridge/host'
import type { ChannelRecord } from '~/platform/bridge/records'
import { moveChannelTo, toggleChannelMute } from './arrange'
import { type Bucket, bucketOf, type Layout, pinnedBucket, uncategorizedBucket } from './layout'
import { useSections } from './section-list'

interface ChannelContextMenuProps {
  channel: ChannelRecord
  /** Where the right click was. */
  point: { x: number; y: number }
  /** The arrangement of all channels, shown or not. */
  layout: Layout
  onClose(): void
}

interface Place {
  bucket: Bucket
  label: string
  icon: string | null | undefined
  /** Without an icon of its own. */
  usualIcon: ReactNode
}

export function ChannelContextMenu({ channel, point, layout, onClose }: ChannelContextMenuProps) {
  // Without a section list the menu still works and offers just the two fixed zones.
  const sections = useSections() ?? []
  const { smartTags, ...zones } = useSidebarPreferences()
  const current = bucketOf(channel, sections) ?? uncategorizedBucket
  // Only for an uncategorized channel, and only the first of its tags that has no smart section
  // yet: tags a and b with a smart tag a suggest b. Undefined leaves the entry out.
  const suggestedTag = current === uncategorizedBucket ? channel.tags?.find((tag) => !smartTags.includes(tag)) : undefined
  const muted = isMuted(channel)
  // Stands in the order of the menu. The usual label is used only when the preference is null or
  // undefined.
  const places: Place[] = [
    { bucket: pinnedBucket, label: zones.pinnedLabel ?? '고정 채널', icon: zones.pinnedIcon, usualIcon: <Star /> },
    ...sections.map(({ section_id, name, emoji }) => ({ bucket: section_id, label: name, icon: emoji, usualIcon: <Hash /> })),
    { bucket: uncategorizedBucket, label: zones.channelsLabel ?? '채널', icon: zones.channelsIcon, usualIcon: <Hash /> },
  ]
  // Builds a click handler, so calling it while rendering runs nothing yet. The action's promise
  // isn't awaited or caught here, so an action has to deal with its own failure.
  const closeAnd = (action: () => unknown) => () => {
    onClose()
    void action()
  }
  return (
    <MenuPanel anchor={point} onClose={onClose} label={channel.name} className="w-52">
      {hostCapabilities.multiWindow && api.openChannelWindow && (
        <MenuItem
          label="새 창으로 열기"
          icon={<AppWindow />}
          onClick={closeAnd(() => reportRefusedWindow(api.openChannelWindow?.({ slug: channel.slug })))}
        />
      )}
      <MenuItem
        label={muted ? '알림 켜기' : '음소거'}
        icon={muted ? <Bell /> : <BellOff />}
        onClick={closeAnd(() => toggleChannelMute(channel.slug, muted))}
      />
      <MenuSeparator />
      <MenuHeading text="섹션으로 이동" />
      {places.map(
        ({ bucket, label, icon, usualIcon }) =>
          bucket !== current && (
            <MenuItem
              key={String(bucket)}
              label={label}
              icon={icon ? <SidebarIcon value={icon} /> : usualIcon}
              onClick={closeAnd(() => moveChannelTo(layout, channel.slug, bucket))}
            />
          ),
      )}
      {suggestedTag && (
        <>
          <MenuSeparator />
          <MenuItem label={`'${suggestedTag}' 스마트 섹션 만들기`} icon={<Pin />} onClick={closeAnd(() => toggleSmartTag(suggestedTag))} />
        </>
      )}
    </MenuPanel>
  )
}
