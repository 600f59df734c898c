/*
 * Draws one row of the channel browser, with the channel's name, slug, description and tags, and
 * the buttons to open, join or leave it. The row holds no subscription state of its own. A change
 * goes to the server, the channel list is loaded again, and the row gets its new look from the
 * record that comes back down as a prop.
 */
import { useAction } from '~/foundation/async/use-action'
import { openConversation } from '~/foundation/conversations/message-navigation'
import { Button } from '~/foundation/kit/buttons/Button'
import { ChannelIcon } from '~/foundation/kit/marks/ChannelIcon'
import { Tag } from '~/foundation/kit/marks/Tag'
import { tooltip } from '~/foundation/kit/popups/tooltip-layer'
import { loadChannels } from '~/foundation/store/load-channels'
import type { ChannelRecord } from '~/platform/bridge/records'
import { isSubscribed } from './channel-lists'
import { useBrowseT } from './texts'

/** One channel, to read what it is for, join or leave it, and go there. */
export function BrowseRow({ channel }: { channel: ChannelRecord }) {
  const t = useBrowseT()
  const { slug, name, description, visibility } = channel
  // A private channel gets a tag here, and its subscription button is disabled below.
  const isPrivate = visibility === 'private'
  return (
    <li className="flex items-center gap-3 py-2.5">
      <ChannelIcon visibility={visibility} size={18} className="mt-px self-start text-faint" />
      <div className="min-w-0 flex-1">
        <div className="flex min-w-0 flex-wrap items-center gap-x-2 gap-y-0.5">
          <span className="truncate font-semibold text-ink narrow:w-full narrow:text-title" title={name}>
            {name}
          </span>
          <code className="truncate text-[0.92em] text-muted">{slug}</code>
          {isPrivate && <Tag>{t('channelInfo.badgePrivate')}</Tag>}
          {isSubscribed(channel) && <Tag tone="indigo">{t('browse.filterSubscribed')}</Tag>}
        </div>
        <p className={description ? 'line-clamp-2 text-soft' : 'text-muted'}>{description || t('common.empty')}</p>
      </div>
      <div className="flex shrink-0 items-center gap-2">
        {isSubscribed(channel) && (
          <Button size="small" onClick={() => openConversation(slug)}>
            {t('common.open')}
          </Button>
        )}
        <SubscriptionButton channel={channel} />
      </div>
    </li>
  )
}

/**
 * One button for both directions: it leaves a channel the user is subscribed to and joins any
 * other.
 */
function SubscriptionButton({ channel }: { channel: ChannelRecord }) {
  const t = useBrowseT()
  const isPrivate = channel.visibility === 'private'
  // Read from the record, so the label turns from join to leave only when a reloaded list brings
  // the new subscription.
  const isLeaving = isSubscribed(channel)
  // Both steps belong to one action, so the button stays busy until the list is read again. If the
  // first call fails, the list is not loaded. Without the reload the row would go on offering what
  // was just done.
  const { run: change, isBusy: isChanging } = useAction(async () => {
    await (isLeaving ? api.unsubscribeChannel(channel.slug) : api.subscribeChannel(channel.slug))
    await loadChannels()
  })
  // The tooltip sits on the span because the disabled button takes no pointer events; hovering
  // then reaches the span, which explains why a private channel can't be joined or left here.
  return (
    <span {...tooltip(isPrivate ? t(isLeaving ? 'browse.leavePrivateNote' : 'browse.privateNote') : undefined)}>
      <Button
        size="small"
        variant={isLeaving ? 'plain' : 'secondary'}
        busy={isChanging}
        disabled={isPrivate}
        onClick={change}
        className="disabled:pointer-events-none"
      >
        {t(isLeaving ? 'browse.unsubscribe' : 'browse.subscribe')}
      </Button>
    </span>
  )
}
