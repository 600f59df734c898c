/*
 * Lists the channels that are not archived, with a search, three filter tabs and a button to
 * create one. The store's channels go through liveChannels once, and both the tab counts and the
 * visible rows are derived from that result, so they agree after each reload. Query and filter are
 * local state, but another part of the app can hand over a query through the store. Rows change
 * subscriptions themselves and reload the store, which brings the new records back here.
 */
import { Compass, Plus } from 'lucide-react'
import { useEffect, useLayoutEffect, useState } from 'react'
import { CreateChannelDialog } from '~/channels/create/CreateChannelDialog'
import { Button } from '~/foundation/kit/buttons/Button'
import { SearchField } from '~/foundation/kit/fields/SearchField'
import { useEscape } from '~/foundation/kit/layers/keys'
import { RowBoundary } from '~/foundation/kit/states/RowBoundary'
import { SegmentedTabs } from '~/foundation/kit/tabs/SegmentedTabs'
import { useAppStore } from '~/foundation/store/app-store'
import { loadChannels } from '~/foundation/store/load-channels'
import { useIsNarrow } from '~/foundation/window/viewport'
import { BrowseEmptyState } from './BrowseEmptyState'
import { BrowseRow } from './BrowseRow'
import { type BrowseFilter, countChannels, findLive, liveChannels } from './channel-lists'
import { ListHeader } from './ListHeader'
import { OnceListed } from './OnceListed'
import { useBrowseT } from './texts'

/**
 * The order here is the order of the tabs. The labels are text keys, translated at render time so
 * that they follow the language.
 */
const filters = [
  { key: 'all', label: 'browse.filterAll' },
  { key: 'subscribed', label: 'browse.filterSubscribed' },
  { key: 'unsubscribed', label: 'browse.filterUnsubscribed' },
] as const

/** The channels there are, to join, leave and open them. */
export function ChannelBrowser() {
  const t = useBrowseT()
  const isNarrow = useIsNarrow()
  const live = liveChannels(useAppStore((state) => state.channels))
  const handedOver = useAppStore((state) => state.browseInitialQuery)
  const [query, setQuery] = useState('')
  const [filter, setFilter] = useState<BrowseFilter>('all')
  // The dialog is mounted only while this is true. The header's button and the one in the empty
  // state both set it.
  const [isCreating, setIsCreating] = useState(false)
  const openDialog = () => setIsCreating(true)
  // The query narrows the rows only. The counts on the tabs are taken from `live`, so they stay
  // the same while someone types.
  const listed = findLive(live, filter, query)

  // Whoever opens the page may bring a text to search for, also when it is open already.
  useLayoutEffect(() => {
    // Null means that nothing was handed over. The comparison is strict, so an empty text counts
    // as handed over and clears the search.
    if (handedOver === null) return
    // Copied into local state first, because from then on the user edits it. Then the store is
    // told that it was used; left there, the same text would overwrite the search the next time
    // the page is mounted. As a layout effect this happens before the unfiltered list is painted.
    setQuery(handedOver)
    useAppStore.getState().consumeBrowseInitialQuery()
  }, [handedOver])
  // What the store holds stays on screen when the newer list can't be had.
  useEffect(() => void loadChannels().catch(() => undefined), [])
  // The first press clears a search, and only a press without one leaves the page.
  useEscape(true, () => (query ? setQuery('') : useAppStore.getState().setView('channel')))

  return (
    <div className="flex h-full flex-col">
      <ListHeader icon={<Compass />} title={t('browse.title')} count={isNarrow ? undefined : `· ${live.length}${t('browse.countSuffix')}`}>
        <Button variant="primary" size={isNarrow ? 'small' : 'normal'} onClick={openDialog}>
          <Plus size={14} />
          {t('browse.newChannel')}
        </Button>
      </ListHeader>
      <div className="flex shrink-0 flex-wrap items-center gap-2 border-line border-b px-5 pt-1 pb-3 narrow:px-4">
        <SearchField className="w-80 narrow:w-full" placeholder={t('browse.searchPlaceholder')} value={query} onSearch={setQuery} />
        <SegmentedTabs<BrowseFilter>
          size="md"
          label={t('browse.title')}
          items={filters.map(({ key, label }) => ({ key, label: t(label), count: countChannels(live, key) }))}
          selected={filter}
          onSelect={setFilter}
        />
      </div>
      {listed.length > 0 ? (
        <ul className="min-h-0 flex-1 divide-y divide-well overflow-y-auto px-5 narrow:px-4">
          {listed.map((channel) => (
            <RowBoundary key={channel.slug} record={channel} as="li">
              <BrowseRow channel={channel} />
            </RowBoundary>
          ))}
        </ul>
      ) : (
        <div className="min-h-0 flex-1">
          <OnceListed>
            <BrowseEmptyState query={query} filter={filter} onCreate={openDialog} />
          </OnceListed>
        </div>
      )}
      {isCreating && <CreateChannelDialog onClose={() => setIsCreating(false)} />}
    </div>
  )
}
