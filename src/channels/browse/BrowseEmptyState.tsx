/*
 * Explains why the channel browser has no rows. A search without hits is named as the reason
 * first; otherwise the text depends on the chosen filter and comes with a button to create a
 * channel.
 */
import { Hash, Plus, Search } from 'lucide-react'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { BrowseFilter } from './channel-lists'
import { useBrowseT } from './texts'

/**
 * `as const` keeps the text keys as literals that `t` can check, and `satisfies` demands an entry
 * for every filter.
 */
const texts = {
  all: { title: 'browse.emptyNoQuery', description: 'browse.descNoChannels' },
  subscribed: { title: 'browse.emptyNoSubscribed', description: 'browse.descNoChannels' },
  unsubscribed: { title: 'browse.emptyAllSubscribed', description: 'browse.descNoUnsubscribed' },
} as const satisfies Record<BrowseFilter, object>

interface BrowseEmptyStateProps {
  query: string
  filter: BrowseFilter
  onCreate(): void
}

export function BrowseEmptyState({ query, filter, onCreate }: BrowseEmptyStateProps) {
  const t = useBrowseT()
  // Comes before the filter's text, because with a query the filter may well have channels that
  // just don't match.
  if (query) {
    return (
      <EmptyState icon={<Search size={20} />} title={t('sidebar.noResults')} description={t('browse.descNoQueryResults', { q: query })} />
    )
  }
  const { title, description } = texts[filter]
  return (
    <EmptyState
      icon={<Hash size={20} />}
      title={t(title)}
      description={t(description)}
      action={
        <Button onClick={onCreate}>
          <Plus size={14} />
          {t('sidebar.menuCreate')}
        </Button>
      }
    />
  )
}
