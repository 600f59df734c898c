/*
 * Shows a channel's visibility, history setting, archived state and default subscription as
 * badges. With the matching right, the first two are also switches: a press opens a question, and
 * confirming it runs the API call through the shared `actions`. The badges keep no state of their
 * own, so their look follows the channel record they are given.
 */
import { Archive, Globe, History, Lock } from 'lucide-react'
import type { ReactNode } from 'react'
import type { DialogVariant } from '~/foundation/kit/dialogs/Modal'
import type { TagTone } from '~/foundation/kit/marks/Tag'
import { ConfirmPopover } from '~/foundation/kit/popups/ConfirmPopover'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { ChannelRecord } from '~/platform/bridge/records'
import type { ChannelActions } from './channel-actions'
import type { ChannelRights } from './rights'
import { InfoBadge } from './rows'
import { useChannelInfoT } from './texts'

interface BadgesProps {
  channel: ChannelRecord
  rights: ChannelRights
  actions: ChannelActions
}

/** Who can see the channel and its past. Its creator changes both here. */
export function Badges({ channel, rights, actions }: BadgesProps) {
  const t = useChannelInfoT()
  const { slug, archived, default_subscribe } = channel
  const isPrivate = channel.visibility === 'private'
  // Just "since_join" counts as closed; any other value, also a missing one, is shown as full
  // history. The badge for it appears on private channels only.
  const isClosedPast = channel.history_visibility === 'since_join'
  return (
    <div className="flex flex-wrap gap-1.5">
      <SwitchBadge
        tone={isPrivate ? 'amber' : 'indigo'}
        icon={isPrivate ? <Lock size={10} strokeWidth={2} /> : <Globe size={10} strokeWidth={2} />}
        text={t(isPrivate ? 'channelInfo.badgePrivate' : 'channelInfo.badgePublic')}
        canSwitch={rights.changeVisibility}
        action="visibility"
        to={isPrivate ? 'visibilityToPublic' : 'visibilityToPrivate'}
        work={() => api.setChannelVisibility(slug, isPrivate ? 'public' : 'private')}
        variant="danger"
        actions={actions}
      />
      {isPrivate && (
        <SwitchBadge
          tone={isClosedPast ? 'slate' : 'emerald'}
          icon={<History size={10} strokeWidth={2} />}
          text={t(isClosedPast ? 'channelInfo.badgeHistorySinceJoin' : 'channelInfo.badgeHistoryFull')}
          canSwitch={rights.changeHistory}
          action="history"
          to={isClosedPast ? 'historyToFull' : 'historyToSinceJoin'}
          work={() => api.setChannelHistoryVisibility(slug, isClosedPast ? 'full' : 'since_join')}
          variant={isClosedPast ? 'default' : 'danger'}
          actions={actions}
        />
      )}
      {archived && (
        <InfoBadge tone="rose" icon={<Archive size={10} strokeWidth={2} />}>
          {t('channelInfo.badgeArchived')}
        </InfoBadge>
      )}
      {default_subscribe && <InfoBadge tone="emerald">{t('channelInfo.badgeDefaultSubscribe')}</InfoBadge>}
    </div>
  )
}

interface SwitchBadgeProps {
  tone: TagTone
  icon: ReactNode
  text: string
  canSwitch: boolean
  /**
   * Compared with `actions.busy`, so the spinner and the disabled state appear on the badge whose
   * change is running and not on the other.
   */
  action: 'visibility' | 'history'
  /** What its press leads to, after a question; the texts of question and outcome begin with it. */
  to: 'visibilityToPublic' | 'visibilityToPrivate' | 'historyToFull' | 'historyToSinceJoin'
  /**
   * A function and not a promise, so that the request doesn't start before the user has confirmed.
   */
  work(): Promise<unknown>
  /**
   * Visibility asks with "danger" in both directions; history does so only when the past is being
   * closed, and opening it uses "default".
   */
  variant: DialogVariant
  actions: ChannelActions
}

function SwitchBadge({ tone, icon, text, canSwitch, action, to, work, variant, actions }: SwitchBadgeProps) {
  const t = useChannelInfoT()
  // Without the right the badge still tells the state, but has no popover and nothing to press.
  if (!canSwitch) {
    return (
      <InfoBadge tone={tone} icon={icon}>
        {text}
      </InfoBadge>
    )
  }
  // One value of `to` selects four texts: "historyToFull" leads to the keys `historyToFullButton`,
  // `historyToFullConfirmTitle`, `historyToFullConfirmDesc` and `historyToFullDone`, so a new
  // value needs all of them. The visible text names the present state, whereas the accessible name
  // says what a press does.
  const isBusy = actions.busy === action
  const name = t(`channelInfo.${to}Button`)
  return (
    <ConfirmPopover
      placement="bottom-start"
      variant={variant}
      title={t(`channelInfo.${to}ConfirmTitle`)}
      description={t(`channelInfo.${to}ConfirmDesc`)}
      confirmLabel={name}
      cancelLabel={t('common.cancel')}
      onConfirm={() => actions.change(action, work, t(`channelInfo.${to}Done`))}
    >
      <InfoBadge tone={tone} icon={isBusy ? <Spinner size={10} /> : icon} aria-label={name} disabled={isBusy}>
        {text}
      </InfoBadge>
    </ConfirmPopover>
  )
}
