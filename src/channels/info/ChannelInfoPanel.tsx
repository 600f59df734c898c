import { Info, X } from 'lucide-react'
import { useT } from '~/foundation/i18n/provider'
import { IconButton } from '~/foundation/kit/buttons/IconButton'
import { DockedPanel, type DockedPanelProps } from '~/foundation/kit/panels/DockedPanel'
import { onDemand } from '~/foundation/on-demand/on-demand'
import type { ChannelFacts } from './ChannelInfo'

const ChannelInfo = onDemand(async () => (await import('./ChannelInfo')).ChannelInfo)

type ChannelInfoPanelProps = ChannelFacts & DockedPanelProps

/** What a channel is, who is in it, and the user's own settings for it. The panel itself opens without waiting for that. */
export function ChannelInfoPanel({ channel, totalCount, unreadCount, ...panel }: ChannelInfoPanelProps) {
  const t = useT()
  return (
    <DockedPanel {...panel} label={t('channelInfo.title')}>
      <header className="flex h-11 shrink-0 items-center gap-2 border-line border-b pr-3 pl-4 narrow:h-12 narrow:pr-2">
        <Info size={18} className="text-faint" />
        <h2 className="text-ink text-title">{t('channelInfo.title')}</h2>
        <IconButton label={t('common.close')} className="ml-auto" onClick={panel.onClose}>
          <X />
        </IconButton>
      </header>

      <ChannelInfo
        // Made anew for each channel: its parts load once, and nothing typed for one is kept for the next.
        key={channel.slug}
        channel={channel}
        totalCount={totalCount}
        unreadCount={unreadCount}
        onClosePanel={panel.onClose}
      />
    </DockedPanel>
  )
}
