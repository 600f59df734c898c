/*
 * Shows the archived channels as a searchable list with the selected conversation beside it, or
 * one at a time where there is little room. The store's channels are narrowed to the archived
 * ones, then by the query, and useSelection picks from what is left. The selection is passed on to
 * the store, and ArchivedDetail shows the conversation only when the store names the same channel.
 * Loading the list again on mount runs beside all this and may fail quietly.
 */
import { Archive, Search } from 'lucide-react'
import { useEffect, useLayoutEffect, useState } from 'react'
import { relativeAuditTime } from '~/channels/members/audit-time'
import { useTimeText } from '~/foundation/format/use-time-text'
import { classes } from '~/foundation/kit/classes'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { useBackWithinView } from '~/foundation/kit/layers/back-button'
import { useEscape } from '~/foundation/kit/layers/keys'
import { ListRow } from '~/foundation/kit/lists/ListRow'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { useNarrowerThan } from '~/foundation/kit/page/element-width'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { useIsNarrow } from '~/foundation/window/viewport'
import { ChatView, listBesideConversationPx } from '~/messaging/chat-view/ChatView'
import type { ChannelRecord } from '~/platform/bridge/records'
import { archivedChannels, findArchived } from './channel-lists'
import { ListHeader } from './ListHeader'
import { OnceListed } from './OnceListed'
import { useBrowseT } from './texts'

/** Channels that are closed but can be read, searched for and brought back. */
export function ArchivedChannelsView() {
  const isNarrow = useIsNarrow()
  // Measures the page's own element, which can be too narrow for both columns even when the window
  // is not.
  const [frame, isTight] = useNarrowerThan(listBesideConversationPx)
  const isStacked = isNarrow || isTight
  const archived = archivedChannels(useAppStore((state) => state.channels))
  const [query, setQuery] = useState('')
  const listed = findArchived(archived, query)
  // Takes the filtered list, not the whole archive, so that beside the list the open conversation
  // is one that the search still shows.
  const [selected, select] = useSelection(listed, isStacked)

  // What the store holds stays on screen when the newer list can't be had.
  useEffect(() => void loadChannels().catch(() => undefined), [])
  // Stacked, a selection means that the conversation has replaced the list. Side by side both are
  // visible, so there is nothing to go back from and this stays false.
  const isReading = isStacked && selected !== null
  const backToList = () => select(null)
  useBackWithinView(isReading, backToList)
  // Each press undoes one step: first the search, then the open conversation when stacked, and
  // last the page itself.
  useEscape(true, () => {
    if (query) setQuery('')
    else if (isReading) backToList()
    else useAppStore.getState().setView('channel')
  })

  return (
    <div ref={frame} className="flex h-full min-w-0">
      {!isReading && (
        <section className={classes('flex shrink-0 flex-col', isStacked ? 'w-full' : 'w-75 border-line border-r')}>
          <ArchivedList total={archived.length} channels={listed} query={query} onSearch={setQuery} selected={selected} onSelect={select} />
        </section>
      )}
      {(isReading || !isStacked) && (
        <div className="min-w-0 flex-1">
          <ArchivedDetail slug={selected} onBack={isStacked ? backToList : undefined} />
        </div>
      )}
    </div>
  )
}

/** The channel that is shown. Beside the list there always is one, as long as the list has any. */
function useSelection(listed: ChannelRecord[], isStacked: boolean) {
  const [selected, select] = useState<string | null>(null)
  // Stacked, any selection is kept, also null, because null is what shows the list. Side by side
  // it is kept only while it is listed.
  const isKept = isStacked || listed.some((channel) => channel.slug === selected)
  // With spring and summer listed and summer selected, a search for 'spr' leaves only spring, so
  // spring is shown. A search without hits gives null.
  const shown = isKept ? selected : (listed[0]?.slug ?? null)
  // Setting state while rendering makes React render again at once with the corrected value. It
  // ends there, because on the next pass `shown` equals `selected`; without the condition it would
  // loop. As the choice is stored, clearing the search later does not jump back to the earlier
  // channel.
  if (shown !== selected) select(shown)
  // A layout effect, so the store is told before the browser paints the new selection. Null is not
  // passed on: the store keeps its channel, and ArchivedDetail hides it by comparing slugs.
  useLayoutEffect(() => {
    if (shown) useAppStore.getState().openChannelInPlace(shown)
  }, [shown])
  return [shown, select] as const
}

/**
 * `total` counts the whole archive and does not shrink with the search, while `channels` holds
 * only the hits.
 */
interface ArchivedListProps {
  total: number
  channels: ChannelRecord[]
  query: string
  onSearch(query: string): void
  selected: string | null
  onSelect(slug: string): void
}

function ArchivedList({ total, channels, query, onSearch, selected, onSelect }: ArchivedListProps) {
  const t = useBrowseT()
  return (
    <>
      <ListHeader icon={<Archive />} title={t('archived.title')} count={String(total)} inColumn />
      <SearchField
        autoFocus
        className="shrink-0 px-3 pb-2 narrow:px-4"
        placeholder={t('archived.searchPlaceholder')}
        clearLabel={t('archived.clearSearch')}
        value={query}
        onSearch={onSearch}
      />
      <div className="min-h-0 flex-1 overflow-y-auto pb-2">
        {channels.length === 0 && (
          <OnceListed>
            <ArchivedListEmptyState query={query} />
          </OnceListed>
        )}
        {channels.map((channel) => (
          <ArchivedChannelRow
            key={channel.slug}
            channel={channel}
            active={channel.slug === selected}
            onClick={() => onSelect(channel.slug)}
          />
        ))}
      </div>
    </>
  )
}

function ArchivedChannelRow({ channel, active, onClick }: { channel: ChannelRecord; active: boolean; onClick(): void }) {
  const { name, slug, visibility, archived_at } = channel
  // Without an archive time the text is made from an empty string, and an empty result leaves out
  // the end of the row.
  const age = useTimeText(() => relativeAuditTime(archived_at ?? ''))
  return (
    <ListRow
      active={active}
      aria-current={active || undefined}
      onClick={onClick}
      startElement={<ChannelIcon visibility={visibility} size={16} className={active ? 'text-accent-ink' : 'text-faint'} />}
      title={name}
      endElement={age && <span className="shrink-0 font-normal text-muted text-small">{age}</span>}
      {...tooltip(`${name} · ${slug}`)}
    />
  )
}

function ArchivedListEmptyState({ query }: { query: string }) {
  const t = useBrowseT()
  // Spaces alone are no search, just as findArchived trims its query. An empty list then means
  // that the archive is empty, not that nothing matched.
  return query.trim() ? (
    <EmptyState icon={<Search size={20} />} title={t('archived.noResultsTitle')} description={t('archived.noResultsDesc', { q: query })} />
  ) : (
    <EmptyState icon={<Archive size={20} />} title={t('archived.emptyTitle')} description={t('archived.emptyDesc')} />
  )
}

/** The conversation, once the store holds it as the current one. */
function ArchivedDetail({ slug, onBack }: { slug: string | null; onBack?(): void }) {
  // The check for null matters when the store has no current channel either: null would equal null
  // and open a conversation without a channel. The key gives each channel a freshly mounted
  // ChatView, so no local state is carried from one to the next.
  const isOpen = useAppStore((state) => slug !== null && state.currentChannel === slug)
  return isOpen ? <ChatView key={slug} onBack={onBack} /> : <ArchivedDetailEmptyState />
}

function ArchivedDetailEmptyState() {
  const t = useBrowseT()
  return <EmptyState icon={<Archive size={20} />} title={t('archived.detailEmptyTitle')} description={t('archived.detailEmptyDesc')} />
}
