import { useDeferredValue, useEffect, useState } from 'react'
import { AccountMenu } from '~/channels/account/AccountMenu'
import { ChannelQuickSwitcher } from '~/channels/quick-switcher/ChannelQuickSwitcher'
import { RecentChannelStrip } from '~/channels/recent/RecentChannelStrip'
import type { SidebarFilter } from '~/channels/sidebar/filters/listed-channels'
import { SidebarFilterBar, type SidebarViewMode } from '~/channels/sidebar/filters/SidebarFilterBar'
import { tagFacets } from '~/channels/sidebar/filters/tags'
import { syncSidebarPrefs } from '~/channels/sidebar/preferences/preferences'
import { useStoredFlag } from '~/channels/sidebar/preferences/stored-flag'
import { useUsualLabels } from '~/channels/sidebar/preferences/usual-labels'
import { followSections } from '~/channels/sidebar/sections/section-list'
import { ToolsSection } from '~/channels/sidebar/tools/ToolsSection'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { ErrorBoundary } from '~/foundation/kit/states/ErrorBoundary'
import { loadAtFirstUse, onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { ChannelList } from './ChannelList'
import { FixedEntries } from './FixedEntries'
import { FooterStrip } from './frame/FooterStrip'
import { ScrollingList } from './frame/ScrollingList'
import { ShortcutBar } from './frame/ShortcutBar'
import { SidebarColumn } from './frame/SidebarColumn'
import { SidebarHeader } from './frame/SidebarHeader'

const OwnCorner = onDemand(async () => (await import('./frame/OwnCorner')).OwnCorner, 'dialog')
loadAtFirstUse(OwnCorner)

interface ChannelSidebarProps {
  onOpenBrowser(): void
  onOpenCreate(): void
  onOpenSettings(): void
  /** On the narrow layout: fills its parent. */
  fullWidth?: boolean
}

const everything: SidebarFilter = { text: '', tags: [], unreadOnly: false }

/** The way to everything: shortcuts, channels, tools and the user's own corner. */
export function ChannelSidebar({ onOpenBrowser, onOpenCreate, onOpenSettings, fullWidth = false }: ChannelSidebarProps) {
  const isExternalUser = useAppStore((state) => state.settings?.user_kind === 'external')
  const channels = useAppStore((state) => state.channels)
  const [filter, setFilter] = useState(everything)
  const [mode, setMode] = useState<SidebarViewMode>('sections')
  const [isInfoOpen, setIsInfoOpen] = useState(false)
  const [areToolsOpen, setAreToolsOpen] = useStoredFlag('tools-section-open')
  // Typing goes first; the list follows when there is time.
  const listFilter = useDeferredValue(filter)
  useUserArrangement()

  return (
    <SidebarColumn fullWidth={fullWidth}>
      <SidebarHeader onOpenInfo={fullWidth ? () => setIsInfoOpen(true) : undefined} />
      <ShortcutBar isExternalUser={isExternalUser} onBrowse={onOpenBrowser} onCreate={onOpenCreate} />
      <SidebarFilterBar
        filter={filter}
        onChange={(change) => setFilter({ ...filter, ...change })}
        facets={tagFacets(channels, filter.text)}
        mode={mode}
        onChangeMode={setMode}
      />
      <ScrollingList
        isCrowded={areToolsOpen}
        filter={listFilter}
        lead={
          <ErrorBoundary fallback={null} resetKey={channels}>
            {!isExternalUser && <FixedEntries />}
          </ErrorBoundary>
        }
      >
        <ChannelList filter={listFilter} mode={mode} isExternalUser={isExternalUser} />
      </ScrollingList>
      <ErrorBoundary fallback={null} resetKey={channels}>
        {!isExternalUser && <ToolsSection isOpen={areToolsOpen} onToggle={setAreToolsOpen} />}
      </ErrorBoundary>
      {fullWidth ? (
        <RecentChannelStrip onPick={openConversation} />
      ) : (
        <>
          <FooterStrip />
          <AccountMenu onOpenSettings={onOpenSettings} />
        </>
      )}
      {isInfoOpen && <OwnCorner onClose={() => setIsInfoOpen(false)} onOpenSettings={onOpenSettings} />}
      <ChannelQuickSwitcher />
    </SidebarColumn>
  )
}

/** Sections and preferences, kept in step with the user's other devices. */
function useUserArrangement() {
  const { pinnedLabel, channelsLabel } = useUsualLabels()
  useEffect(followSections, [])
  useEffect(() => syncSidebarPrefs({ pinnedLabel, channelsLabel }), [pinnedLabel, channelsLabel])
}
