/*
 * Puts the content of the channel panel together from its sections. Rights are derived here from
 * the channel and the user's settings, and sections that depend on a missing right are left out.
 * One `actions` object is passed to the sections that change something, so they share its busy
 * state and its error, which is shown below the scrolling part.
 */
import { ErrorStrip } from '~/foundation/kit/states/ErrorState'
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

/**
 * The counts are handed in from outside; `ChannelInfoPanel` takes the same props and passes them
 * through.
 */
export interface ChannelFacts {
  channel: ChannelRecord
  totalCount: number
  unreadCount: number
}

/** What the panel holds. */
export function ChannelInfo({ channel, totalCount, unreadCount, onClosePanel }: ChannelFacts & { onClosePanel(): void }) {
  const settings = useAppStore((state) => state.settings)
  // Worked out on each render, so sections come and go as soon as the record or the settings
  // change.
  const rights = channelRights(channel, settings)
  // Called once here and not in each section: with separate objects, the strip below would miss
  // the errors of the sections.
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
