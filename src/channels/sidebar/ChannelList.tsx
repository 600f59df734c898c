/*
 * Shows the channel list of the sidebar, either in zones that can be rearranged or in groups by
 * tag. Channels pass through the filter first and are then split into pinned, sections and the
 * rest, while the layout given to the drag area and the context menu is built from the unfiltered
 * list. Rows share one set of props and one menu, whose state lives in ChannelList. The pinned
 * zone is drawn at once; the other zones wait until the sections are known and a frame has been
 * painted.
 */
import { Archive, Eye, EyeOff, FolderPlus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { isListable, listedChannels, type SidebarFilter } from '~/channels/sidebar/filters/listed-channels'
import type { SidebarViewMode } from '~/channels/sidebar/filters/SidebarFilterBar'
import { SmartSectionHeader } from '~/channels/sidebar/filters/SmartSectionHeader'
import { TagGroupView } from '~/channels/sidebar/filters/TagGroupView'
import { toggleHideMuted, useSidebarPreferences } from '~/channels/sidebar/preferences/preferences'
import { useFoldedSmartTags } from '~/channels/sidebar/preferences/stored-flag'
import { inView, pinnedZoneKey, uncategorizedZoneKey } from '~/channels/sidebar/preferences/view-preference'
import { type OpenChannelMenu, SortableChannelRow, type SortableChannelRowProps } from '~/channels/sidebar/rows/SortableChannelRow'
import { DragArea } from '~/channels/sidebar/sections/DragArea'
import { isDragging } from '~/channels/sidebar/sections/drag-state'
import { DropHint, EmptyPinnedHint } from '~/channels/sidebar/sections/hints'
import { currentLayout } from '~/channels/sidebar/sections/layout'
import { SectionZone } from '~/channels/sidebar/sections/SectionZone'
import { useSections } from '~/channels/sidebar/sections/section-list'
import { useT } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { toggled } from '~/foundation/kit/choices/toggled'
import { MenuItem, MenuSeparator } from '~/foundation/kit/popups/Menu'
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { loadAtFirstUse, onDemand } from '~/foundation/on-demand/on-demand'
import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import { loadChannels, useChannelListState } from '~/foundation/store/load-channels'
import { useIsNarrow } from '~/foundation/window/viewport'
import type { ChannelRecord } from '~/platform/bridge/records'
import { useAttentionKeys } from './attention-keys'
import { FixedZone } from './FixedZone'
import { isMuted, needsAttention, useChannelNews } from './news'
import { archivedCount, byManualOrder, isSectionable, sidebarZones } from './zones'

/**
 * The import stands inside a function, so evaluating this module does not load the menu's code by
 * itself.
 */
const ChannelContextMenu = onDemand(
  async () => (await import('~/channels/sidebar/sections/ChannelContextMenu')).ChannelContextMenu,
  'dialog',
)
const NewSectionForm = onDemand(async () => (await import('~/channels/sidebar/sections/NewSectionForm')).NewSectionForm, 'dialog')
loadAtFirstUse(NewSectionForm)

interface ChannelListProps {
  filter: SidebarFilter
  mode: SidebarViewMode
  isExternalUser: boolean
}

/**
 * Keeps the slug and not the channel, so that the open menu reads the current record at each
 * render.
 */
interface OpenMenu {
  slug: string
  point: Parameters<OpenChannelMenu>[1]
}

/** The user's channels in their zones, or under their tags. */
export function ChannelList({ filter, mode, isExternalUser }: ChannelListProps) {
  // All hooks are called before the branch on the mode further down, so that switching between
  // tags and sections keeps their order.
  const t = useT()
  const isNarrow = useIsNarrow()
  const channels = useAppStore((state) => state.channels)
  const totals = useAppStore((state) => state.totalByChannel)
  const news = useChannelNews()
  const isRead = useChannelListState() === 'read'
  const sections = useSections()
  // At the start the open conversation goes first, and the many rows of this list follow without holding it up.
  const hasSections = useAfterPaint(Boolean(sections))
  const { sectionPrefs, smartTags, hideMuted } = useSidebarPreferences()
  // Zones and tag groups have separate lists, so a tag that happens to be called pinned doesn't
  // fold the pinned zone.
  const [foldedZones, toggleZone] = useToggledList()
  const [foldedGroups, toggleGroup] = useToggledList()
  const [foldedTags, toggleSmartTagFolded] = useFoldedSmartTags()
  const [menu, setMenu] = useState<OpenMenu | null>(null)
  const [isFormOpen, setIsFormOpen] = useState(false)

  // The chain starts here: the filter and the muted setting decide what is listed, sectionable is
  // the part that may stand in sections, and zones distributes the listed channels.
  const listed = listedChannels(channels, filter, hideMuted, news)
  const sectionable = listed.filter(isSectionable)
  const zones = sidebarZones(listed, sections ?? [])
  // Of all channels, also those that the filter hides: an order without them would put them somewhere else.
  const layout = currentLayout(sidebarZones(channels.filter(isListable), sections ?? []))
  // Spaces alone are no search. This differs from isNarrowed, which also turns true for a tag, for
  // unread only and for a list that isn't read yet, since in those cases an empty zone may not
  // really be empty.
  const isSearching = filter.text.trim() !== ''
  // A list that is still on its way says as little about what a zone holds.
  const isNarrowed = !isRead || isSearching || filter.tags.length > 0 || filter.unreadOnly
  // The slugs are in the order of the zones on screen: pinned, then each section, then the rest.
  // Each zone first goes through inView with its own preference, and what needs no attention drops
  // out. Smart sections add nothing of their own here. With a pinned a, a section holding b and c,
  // and news in a and c alone, the result would be a, c, provided that inView keeps them in this
  // order.
  useAttentionKeys(() =>
    [
      inView(zones.pinned, sectionPrefs[pinnedZoneKey], news),
      ...[...zones.sections].map(([id, members]) => inView(members, sectionPrefs[id], news)),
      inView(zones.uncategorized, sectionPrefs[uncategorizedZoneKey], news),
    ].flatMap((zone) => zone.filter((channel) => needsAttention(channel, news)).map(({ slug }) => slug)),
  )

  const openMenu: OpenChannelMenu = (slug, point) => {
    // A finger that holds a channel asks for its menu too.
    if (!isDragging()) setMenu({ slug, point })
  }
  // The single source of a row's props, for draggable and fixed rows alike. A channel without an
  // entry for unread, mentions or total counts as 0.
  const rowOf = (channel: ChannelRecord): SortableChannelRowProps => ({
    slug: channel.slug,
    name: channel.name,
    visibility: channel.visibility,
    muted: isMuted(channel),
    unread: entryOf(news.unread, channel.slug) ?? 0,
    mentions: entryOf(news.mentions, channel.slug) ?? 0,
    total: entryOf(totals, channel.slug) ?? 0,
    // A list that fills the screen has nothing open beside it.
    active: !isNarrow && channel.slug === news.openSlug,
    onOpenMenu: openMenu,
  })
  const renderRow = (channel: ChannelRecord) => <SortableChannelRow key={channel.slug} {...rowOf(channel)} />
  // Used for the pinned zone, the sections and the remaining channels. Tag groups and smart
  // sections get the fixed row instead, because they can repeat a channel that already stands in a
  // zone, and a drag needs one row for each id.
  const renderDraggableRow = (channel: ChannelRecord) => <SortableChannelRow key={channel.slug} {...rowOf(channel)} isDraggable />
  // A channel that leaves the store while its menu is open gives undefined here, and the menu goes
  // with it.
  const menuChannel = menu && channels.find(({ slug }) => slug === menu.slug)

  const contextMenu = menuChannel && (
    <ChannelContextMenu channel={menuChannel} point={menu.point} layout={layout} onClose={() => setMenu(null)} />
  )
  if (mode === 'tags') {
    // No DragArea surrounds the groups. They come from tags, and a drop would have no place in the
    // layout to change.
    return (
      <>
        <TagGroupView
          channels={sectionable.toSorted(byManualOrder)}
          news={news}
          folded={foldedGroups}
          isSearching={isSearching}
          onToggle={toggleGroup}
          emptyText={isSearching || filter.tags.length > 0 ? t('sidebar.noResults') : '태그가 지정된 채널이 없습니다'}
          renderRow={renderRow}
        />
        {contextMenu}
      </>
    )
  }
  // The zones and the draggable rows have to stay inside DragArea, while the form and the menu are
  // its siblings and take no part in the drag.
  return (
    <>
      <DragArea layout={layout}>
        <FixedZone
          zone="pinned"
          channels={zones.pinned}
          news={news}
          isOpen={!foldedZones.includes('pinned')}
          isSearching={isSearching}
          onToggle={() => toggleZone('pinned')}
          hasMenu={!isExternalUser}
          emptyContent={<EmptyPinnedHint isNarrowed={isNarrowed} />}
          renderRow={renderDraggableRow}
        />
        {/* Until the sections are known, their channels would stand in the wrong place. */}
        {sections && hasSections && (
          <>
            {sections.map((section) => (
              <SectionZone
                key={section.section_id}
                section={section}
                channels={zones.sections.get(section.section_id) ?? []}
                news={news}
                isSearching={isSearching}
                isNarrowed={isNarrowed}
                renderRow={renderDraggableRow}
              />
            ))}
            {smartTags.map((tag) => (
              <SmartSectionHeader
                key={tag}
                tag={tag}
                channels={sectionable.filter(({ tags }) => tags?.includes(tag)).sort(byManualOrder)}
                news={news}
                isFolded={foldedTags.includes(tag)}
                isSearching={isSearching}
                isNarrowed={isNarrowed}
                onToggle={() => toggleSmartTagFolded(tag)}
                renderRow={renderRow}
              />
            ))}
            <FixedZone
              zone="channels"
              channels={zones.uncategorized}
              news={news}
              isOpen={!foldedZones.includes('channels')}
              isSearching={isSearching}
              onToggle={() => toggleZone('channels')}
              hasMenu={!isExternalUser}
              menuEntries={(close) => <ChannelsMenuEntries onClose={close} onAddSection={() => setIsFormOpen(true)} />}
              emptyContent={
                sectionable.length || zones.pinned.length ? <DropHint /> : <EmptyList filter={filter} canBrowse={!isExternalUser} />
              }
              renderRow={renderDraggableRow}
            />
          </>
        )}
      </DragArea>
      {isFormOpen && <NewSectionForm onClose={() => setIsFormOpen(false)} />}
      {contextMenu}
    </>
  )
}

/** Turns true a painted frame after the condition does. Unlike a deferred value, no stream of other changes can put that off. */
function useAfterPaint(condition: boolean): boolean {
  // Starts with the condition itself, so a list that mounts when the sections are already known
  // shows them in its first render.
  const [isDue, setIsDue] = useState(condition)
  useEffect(() => {
    // Once due, it stays so even if the condition turns false again. That is why the caller checks
    // the sections themselves as well.
    if (!condition || isDue) return
    // The first callback still runs before a paint, and the second one after it. With one frame
    // alone, the rows could be rendered ahead of the picture they are meant to wait for.
    let frame = requestAnimationFrame(() => {
      // The same variable takes the second request, so the cleanup cancels whichever of the two is
      // pending.
      frame = requestAnimationFrame(() => setIsDue(true))
    })
    return () => cancelAnimationFrame(frame)
  }, [condition, isDue])
  return isDue
}

/** What is folded, for as long as the sidebar is there. */
function useToggledList(): [list: readonly string[], toggle: (entry: string) => void] {
  // An entry stands for something folded, so the empty list at the start means that everything is
  // open.
  const [list, setList] = useState<readonly string[]>([])
  const toggle = (entry: string) => setList(toggled(list, entry))
  return [list, toggle]
}

/**
 * The additional entries in the menu of the remaining channels. The one for the archive appears
 * when at least one channel is archived, and shows their number.
 */
function ChannelsMenuEntries({ onClose, onAddSection }: { onClose(): void; onAddSection(): void }) {
  const t = useT()
  const hideMuted = useSidebarPreferences((state) => state.hideMuted)
  // Selects the count and not the channels, so a change to the list that leaves the number alone
  // doesn't render the entries again.
  const archived = useAppStore((state) => archivedCount(state.channels))
  // Wraps an action so that the menu is told to close before the action runs, whether that opens
  // the form, changes a preference or switches the view.
  const closeAnd = (action: () => void) => () => {
    onClose()
    action()
  }
  return (
    <>
      <MenuSeparator />
      <MenuItem label="섹션 추가" icon={<FolderPlus />} onClick={closeAnd(onAddSection)} />
      <MenuItem
        label={hideMuted ? '뮤트 채널 표시' : '뮤트 채널 숨기기'}
        icon={hideMuted ? <Eye /> : <EyeOff />}
        onClick={closeAnd(toggleHideMuted)}
      />
      {archived > 0 && (
        <MenuItem
          label={t('sidebar.sectionArchived')}
          icon={<Archive />}
          endElement={archived}
          onClick={closeAnd(() => useAppStore.getState().setView('archived-channels'))}
        />
      )}
    </>
  )
}

/** When nothing at all is listed: why, and where to look instead. */
function EmptyList({ filter, canBrowse }: { filter: SidebarFilter; canBrowse: boolean }) {
  const t = useT()
  const listState = useChannelListState()
  // Trimmed for the reason and for the button alike, so the query handed to browsing has no spaces
  // around it.
  const q = filter.text.trim()
  // Loading and failure come before any reason, because an unread list can't tell whether the user
  // has channels.
  if (listState === 'loading') return <Loading />
  // The rejection is caught so that a retry that fails again doesn't end as an unhandled one.
  if (listState === 'failed') return <ErrorStrip text={t('sidebar.notRead')} onRetry={() => void loadChannels().catch(() => undefined)} />
  // The first cause that applies wins: search text, then unread only, then tags, and without a
  // filter the lack of subscriptions. Someone who searches among unread channels is told that
  // nothing was found, not that everything has been read.
  const reason = () => {
    if (q) return t('sidebar.noResults')
    if (filter.unreadOnly) return '미읽음 채널이 없습니다 — 모두 확인했어요'
    return t(filter.tags.length ? 'sidebar.noResults' : 'sidebar.noSubscriptions')
  }
  // The button needs both a search text and the right to browse, so external users see the reason
  // alone.
  return (
    <div className="px-2 py-1 text-muted">
      <p>{reason()}</p>
      {q && canBrowse && (
        <Button size="small" className="mt-2" onClick={() => useAppStore.getState().openBrowseWithQuery(q)}>
          {t('sidebar.searchInBrowse', { q })}
        </Button>
      )}
    </div>
  )
}
