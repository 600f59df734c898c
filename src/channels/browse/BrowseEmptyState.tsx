import { Hash, Plus, Search } from 'lucide-react'
import type { TextKey } from '~/foundation/i18n/dictionaries'
import { useT } from '~/foundation/i18n/provider'
import { Button } from '~/foundation/kit/buttons/Button'
import { EmptyState } from '~/foundation/kit/states/EmptyState'
import type { BrowseFilter } from './channel-lists'

const texts: Record<BrowseFilter, { title: TextKey; description: TextKey }> = {
  all: { title: 'browse.emptyNoQuery', description: 'browse.descNoChannels' },
  subscribed: { title: 'browse.emptyNoSubscribed', description: 'browse.descNoChannels' },
  unsubscribed: { title: 'browse.emptyAllSubscribed', description: 'browse.descNoUnsubscribed' },
}

interface BrowseEmptyStateProps {
  query: string
  filter: BrowseFilter
  onCreate(): void
}

export function BrowseEmptyState({ query, filter, onCreate }: BrowseEmptyStateProps) {
  const t = useT()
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
