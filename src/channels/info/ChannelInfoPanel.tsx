import { Info, X } from 'lucide-react'
import { useT } from '~/foundation/i18n/provider'
import { DockedPanel, type DockedPanelProps } from '~/foundation/kit/DockedPanel'
import { ErrorStrip } from '~/foundation/kit/ErrorState'
import { IconButton } from '~/foundation/kit/IconButton'
import { useAppStore } from '~/foundation/store/app-store'
import type { ChannelRecord } from '~/platform/bridge/records'
import { ChannelInvitesSection } from '../members/ChannelInvitesSection'
import { MembersSection } from '../members/MembersSection'
import { WebhooksSection } from '../members/WebhooksSection'
import { useChannelActions } from './channel-actions'
import { MetaSection, StatsSection } from './Facts'
import { Footer } from './Footer'
import { Identity } from './Identity'
import { MySettingsSection, NotificationsSection } from './OwnSettings'
import { ProposalSection } from './ProposalSection'
import { channelRights } from './rights'

interface ChannelFacts {
  channel: ChannelRecord
  totalCount: number
  unreadCount: number
}

export type ChannelInfoPanelProps = ChannelFacts & DockedPanelProps

/** What a channel is, who is in it, and the user's own settings for it. */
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

function ChannelInfo({ channel, totalCount, unreadCount, onClosePanel }: ChannelFacts & { onClosePanel(): void }) {
  const settings = useAppStore((state) => state.settings)
  const rights = channelRights(channel, settings)
  const actions = useChannelActions()
  return (
    <div className="flex min-h-0 flex-1 flex-col pb-safe-bottom">
      <div className="min-h-0 flex-1 overflow-y-auto">
        <Identity channel={channel} rights={rights} actions={actions} />
        {rights.ownSettings && <NotificationsSection channel={channel} actions={actions} />}
        {rights.ownSettings && <MySettingsSection channel={channel} actions={actions} />}
        <StatsSection channel={channel} totalCount={totalCount} unreadCount={unreadCount} />
        <MembersSection channel={channel} rights={rights} actions={actions} />
        {rights.inviteGuests && <ChannelInvitesSection slug={channel.slug} />}
        {rights.ownSettings && <WebhooksSection slug={channel.slug} onError={actions.showError} />}
        <MetaSection channel={channel} />
        {rights.propose && <ProposalSection channel={channel} onClosePanel={onClosePanel} />}
        <Footer channel={channel} rights={rights} actions={actions} onClosePanel={onClosePanel} />
      </div>
      {actions.error && (
        // In sight wherever in the panel the action was.
        <div className="px-4 py-3">
          <ErrorStrip text={actions.error} />
        </div>
      )}
    </div>
  )
}
