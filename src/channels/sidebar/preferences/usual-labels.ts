import { useT } from '~/foundation/i18n/provider'
import type { UsualLabels } from './preferences'

export function useUsualLabels(): UsualLabels {
  const t = useT()
  return { pinnedLabel: t('sidebar.sectionPinned'), channelsLabel: t('sidebar.sectionChannels') }
}
