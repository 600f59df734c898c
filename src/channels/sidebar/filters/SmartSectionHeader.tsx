import { PinOff, Tag } from 'lucide-react'
import type { ReactNode } from 'react'
import { type ChannelNews, sumOfNews } from '~/channels/sidebar/news'
import { toggleSmartTag, updateZoneViewPref, useSidebarPreferences } from '~/channels/sidebar/preferences/preferences'
import { ViewPrefChooser } from '~/channels/sidebar/preferences/ViewPrefChooser'
import { shownChannels, smartTagZoneKey } from '~/channels/sidebar/preferences/view-preference'
import { MoreMenu } from '~/channels/sidebar/rows/MoreMenu'
import { ZoneHeader } from '~/channels/sidebar/rows/ZoneHeader'
import { MenuItem, MenuSeparator } from '~/foundation/kit/popups/Menu'
import type { ChannelRecord } from '~/platform/bridge/records'
import { TagDot } from './TagDot'

interface SmartSectionHeaderProps {
  tag: string
  /** Those that carry the tag, in the user's order. */
  channels: readonly ChannelRecord[]
  news: ChannelNews
  isFolded: boolean
  isSearching: boolean
  /** By search, tags or what is unread. */
  isNarrowed: boolean
  onToggle(): void
  renderRow(channel: ChannelRecord): ReactNode
}

/** Gathers the channels of one tag. They keep their own places besides, so nothing is dragged here. */
export function SmartSectionHeader({
  tag,
  channels,
  news,
  isFolded,
  isSearching,
  isNarrowed,
  onToggle,
  renderRow,
}: SmartSectionHeaderProps) {
  const zone = smartTagZoneKey(tag)
  const viewPref = useSidebarPreferences((state) => state.sectionPrefs[zone])
  const shown = shownChannels(channels, viewPref, { isFolded, isSearching }, news)
  return (
    <section className="pb-2 narrow:pb-1">
      <ZoneHeader
        label={tag}
        open={!isFolded}
        onToggle={onToggle}
        startElement={<TagDot tag={tag} />}
        endElement={
          <span className="flex items-center gap-1 font-normal text-muted">
            <Tag size={12} />
            {channels.length}
          </span>
        }
        news={isFolded ? sumOfNews(channels, news) : undefined}
        actions={
          <MoreMenu label="스마트 섹션 메뉴">
            {(close) => (
              <>
                <ViewPrefChooser preference={viewPref} onChange={(change) => updateZoneViewPref(zone, change)} />
                <MenuSeparator />
                <MenuItem
                  label="사이드바에서 제거"
                  icon={<PinOff />}
                  onClick={() => {
                    close()
                    toggleSmartTag(tag)
                  }}
                />
              </>
            )}
          </MoreMenu>
        }
      />
      {shown.map(renderRow)}
      {!channels.length && !isFolded && !isNarrowed && (
        <p className="px-2 py-1 text-muted text-small">이 태그가 달린 구독 채널이 없습니다</p>
      )}
    </section>
  )
}
