import { Pencil, Star } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { choose, chooseLabel, updateZoneViewPref, useSidebarPreferences } from '~/channels/sidebar/preferences/preferences'
import { useUsualLabels } from '~/channels/sidebar/preferences/usual-labels'
import { ViewPrefChooser } from '~/channels/sidebar/preferences/ViewPrefChooser'
import { pinnedZoneKey, shownChannels, uncategorizedZoneKey } from '~/channels/sidebar/preferences/view-preference'
import { MenuHeading, MoreMenu } from '~/channels/sidebar/rows/MoreMenu'
import { SidebarIcon } from '~/channels/sidebar/rows/SidebarIcon'
import { SidebarIconPicker } from '~/channels/sidebar/rows/SidebarIconPicker'
import { sidebarIconOf } from '~/channels/sidebar/rows/sidebar-icons'
import { ZoneHeader } from '~/channels/sidebar/rows/ZoneHeader'
import { useDropTint, useIsDragging } from '~/channels/sidebar/sections/drag-state'
import { pinnedZoneId, uncategorizedZoneId } from '~/channels/sidebar/sections/drop'
import { pinnedBucket, uncategorizedBucket } from '~/channels/sidebar/sections/layout'
import { classes } from '~/foundation/kit/classes'
import { MenuItem } from '~/foundation/kit/popups/Menu'
import type { ChannelRecord } from '~/platform/bridge/records'
import { type ChannelNews, sumOfNews } from './news'

/** What tells the two zones apart that every user has. */
const fixedZones = {
  pinned: {
    bucket: pinnedBucket,
    zoneId: pinnedZoneId,
    viewKey: pinnedZoneKey,
    label: 'pinnedLabel',
    icon: 'pinnedIcon',
    usualIcon: <Star size={14} />,
    menuLabel: '고정 채널 메뉴',
    headerTarget: undefined,
  },
  channels: {
    bucket: uncategorizedBucket,
    zoneId: uncategorizedZoneId,
    viewKey: uncategorizedZoneKey,
    label: 'channelsLabel',
    icon: 'channelsIcon',
    usualIcon: null,
    menuLabel: '채널 더보기',
    headerTarget: 'sidebar-channels',
  },
} as const

interface FixedZoneProps {
  zone: keyof typeof fixedZones
  /** In the user's order. */
  channels: readonly ChannelRecord[]
  news: ChannelNews
  isOpen: boolean
  isSearching: boolean
  onToggle(): void
  /** Guests have no menu here. */
  hasMenu: boolean
  /** Further entries of the menu. */
  menuEntries?(close: () => void): ReactNode
  /** What the open zone shows when it has no channel. */
  emptyContent: ReactNode
  renderRow(channel: ChannelRecord): ReactNode
}

/** The pinned channels, or those without a section. */
export function FixedZone({
  zone,
  channels,
  news,
  isOpen,
  isSearching,
  onToggle,
  hasMenu,
  menuEntries,
  emptyContent,
  renderRow,
}: FixedZoneProps) {
  const { bucket, zoneId, viewKey, label: labelName, icon: iconName, usualIcon, menuLabel, headerTarget } = fixedZones[zone]
  const usualLabels = useUsualLabels()
  const label = useSidebarPreferences((state) => state[labelName]) ?? usualLabels[labelName]
  const icon = useSidebarPreferences((state) => state[iconName])
  const viewPref = useSidebarPreferences((state) => state.sectionPrefs[viewKey])
  const [isRenaming, setIsRenaming] = useState(false)
  const tint = useDropTint(bucket)
  const isDragging = useIsDragging()
  const shown = shownChannels(channels, viewPref, { isFolded: !isOpen, isSearching }, news)

  const rename = {
    maxLength: 60,
    onRename: (next: string) => chooseLabel({ [labelName]: next }, usualLabels),
    onEnd: () => setIsRenaming(false),
  }
  const menu = hasMenu && (
    <MoreMenu label={menuLabel}>
      {(close) => {
        const setIcon = (value: string | null) => {
          close()
          choose({ [iconName]: value })
        }
        return (
          <>
            <MenuItem
              label="이름 변경"
              icon={<Pencil />}
              onClick={() => {
                close()
                setIsRenaming(true)
              }}
            />
            <MenuHeading text="아이콘" />
            <SidebarIconPicker value={icon} onPick={setIcon} onClear={() => setIcon(null)} />
            <ViewPrefChooser preference={viewPref} onChange={(change) => updateZoneViewPref(viewKey, change)} />
            {menuEntries?.(close)}
          </>
        )
      }}
    </MoreMenu>
  )
  return (
    <section data-drop-zone={zoneId} className={classes('rounded-8 pb-2 narrow:pb-1', tint)}>
      <ZoneHeader
        label={label}
        open={isOpen}
        onToggle={onToggle}
        startElement={icon ? <SidebarIcon value={icon} /> : usualIcon}
        labelColor={sidebarIconOf(icon)?.text}
        muted={!channels.length && !isDragging}
        news={isOpen ? undefined : sumOfNews(channels, news)}
        rename={isRenaming ? rename : undefined}
        actions={menu}
        scenarioTarget={headerTarget}
      />
      {shown.map(renderRow)}
      {!channels.length && isOpen && emptyContent}
    </section>
  )
}
