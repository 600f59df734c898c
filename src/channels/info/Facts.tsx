/*
 * Shows a channel's message figures and its basic data as rows of label and value, without any way
 * to change them. Numbers are written in the user's locale.
 */
import { useLocale } from '~/foundation/i18n/provider'
import type { ChannelRecord } from '~/platform/bridge/records'
import { useCreateT } from '../create/texts'
import { priorityLabels } from './OwnSettings'
import { InfoRow, InfoSection } from './rows'
import { useChannelInfoT } from './texts'

interface StatsSectionProps {
  channel: ChannelRecord
  totalCount: number
  unreadCount: number
}

export function StatsSection({ channel: { default_priority }, totalCount, unreadCount }: StatsSectionProps) {
  const t = useChannelInfoT()
  // The priority labels are keys into the texts of the create dialog, hence the second translator.
  // A channel without a default priority gets a row with no value.
  const createT = useCreateT()
  const { locale } = useLocale()
  // With zero unread, the row shows the word for none and isn't highlighted.
  const hasUnread = unreadCount > 0
  return (
    <InfoSection title={t('channelInfo.sectionStats')}>
      <dl>
        <InfoRow label={t('channelInfo.statTotal')}>{totalCount.toLocaleString(locale)}</InfoRow>
        <InfoRow label={t('channelInfo.statUnread')} highlighted={hasUnread}>
          {hasUnread ? unreadCount.toLocaleString(locale) : t('common.none')}
        </InfoRow>
        <InfoRow label={t('channelInfo.statDefaultPriority')}>{default_priority && createT(priorityLabels[default_priority])}</InfoRow>
      </dl>
    </InfoSection>
  )
}

const shownIdLength = 12

/**
 * A record without an `_id` loses that row altogether; a longer id is cut to its first 12
 * characters.
 */
export function MetaSection({ channel: { _id, default_subscribe } }: { channel: ChannelRecord }) {
  const t = useChannelInfoT()
  return (
    <InfoSection title={t('channelInfo.sectionMeta')}>
      <dl>
        {_id && (
          <InfoRow label={t('channelInfo.metaId')}>
            <code className="text-[0.92em]">{_id.slice(0, shownIdLength)}…</code>
          </InfoRow>
        )}
        <InfoRow label={t('channelInfo.metaDefaultSubscribe')}>{t(default_subscribe ? 'common.yes' : 'common.no')}</InfoRow>
      </dl>
    </InfoSection>
  )
}
