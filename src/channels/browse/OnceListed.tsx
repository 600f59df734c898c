import type { ReactNode } from 'react'
import { useT } from '~/foundation/i18n/provider'
import { ErrorState } from '~/foundation/kit/states/ErrorState'
import { Loading } from '~/foundation/kit/states/Loading'
import { loadChannels, useChannelListState } from '~/foundation/store/load-channels'

/** Around what says that there are no channels, which is true only once the list was read. */
export function OnceListed({ children }: { children: ReactNode }) {
  const t = useT()
  const listState = useChannelListState()
  if (listState === 'loading') return <Loading />
  if (listState === 'read') return children
  return <ErrorState title={t('sidebar.notRead')} onRetry={() => void loadChannels().catch(() => undefined)} />
}
