/*
 * Lets users change what concerns just themselves in a channel: mute, pin and lowest priority. The
 * values come from `channel.subscription`, and a change is sent through `actions.run`, which loads
 * the channels again afterwards. No copy is kept here, so a control shows its new state once the
 * fresh record arrives. The general mute lives in the app store instead and is saved with the
 * user's own settings.
 */
import { Bell, BellOff, Pin } from 'lucide-react'
import { useId } from 'react'
import { Button } from '~/foundation/kit/buttons/Button'
import { optionsOf } from '~/foundation/kit/fields/options'
import { SelectField } from '~/foundation/kit/fields/SelectField'
import { NoticeStrip } from '~/foundation/kit/states/NoticeStrip'
import { useAppStore } from '~/foundation/store/app-store'
import { saveOwnSettings } from '~/foundation/store/own-settings'
import type { ChannelRecord, Priority } from '~/platform/bridge/records'
import { useCreateT } from '../create/texts'
import type { ChannelActions } from './channel-actions'
import { InfoSection, SettingText, SettingToggleRow } from './rows'
import { useChannelInfoT } from './texts'

interface OwnSettingsProps {
  /**
   * `subscription` may be missing; the sections then fall back to not muted, not pinned and
   * priority 'low'.
   */
  channel: ChannelRecord
  actions: ChannelActions
}

/**
 * The switch says "receive", the record says "muted", so the value is inverted twice: with `muted`
 * true the switch is off, and a press sends `muted: false`.
 */
export function NotificationsSection({ channel: { slug, subscription }, actions }: OwnSettingsProps) {
  const t = useChannelInfoT()
  // Settings that are not there yet count as not muted, so the notice does not flash up before
  // they are known.
  const isAllMuted = useAppStore((state) => state.settings?.mute_all === true)
  const isMuted = subscription?.muted === true
  return (
    <InfoSection title={t('channelInfo.sectionNotifications')}>
      <SettingToggleRow
        icon={isMuted ? <BellOff size={16} /> : <Bell size={16} />}
        label={t('channelInfo.notifyReceive')}
        hint={t(isMuted ? 'channelInfo.notifyReceiveOffHint' : 'channelInfo.notifyReceiveOnHint')}
        value={!isMuted}
        busy={actions.busy === 'mute'}
        onToggle={() => actions.run('mute', async () => api.updateSubscription?.(slug, { muted: !isMuted }))}
      />
      {isAllMuted && <AllMutedNotice actions={actions} />}
    </InfoSection>
  )
}

/** The user's general switch overrules the one of the channel. */
function AllMutedNotice({ actions }: { actions: ChannelActions }) {
  const t = useChannelInfoT()
  // A key other than 'mute', so that the notice's button and the channel's switch show their
  // progress separately. Pressing the button leaves the channel's own `muted` as it is.
  const isBusy = actions.busy === 'unmuteAll'
  return (
    <NoticeStrip
      level="warn"
      className="mt-2"
      action={
        <Button size="small" busy={isBusy} onClick={() => actions.run('unmuteAll', () => saveOwnSettings({ mute_all: false }))}>
          {t('channelInfo.muteAllTurnOn')}
        </Button>
      }
    >
      {t('channelInfo.muteAllNotice')}
    </NoticeStrip>
  )
}

/**
 * The order matters: the options are drawn from this list and the choice is read back by its
 * index. The compiler does not notice when a `Priority` is absent here.
 */
const priorities = ['low', 'normal', 'high'] as const

/**
 * `satisfies` makes the compiler demand a label for each `Priority`. The keys belong to the texts
 * for creating a channel, hence `createT` below.
 */
export const priorityLabels = {
  low: 'create.priLow',
  normal: 'create.priNormal',
  high: 'create.priHigh',
} as const satisfies Record<Priority, string>

export function MySettingsSection({ channel: { slug, subscription }, actions }: OwnSettingsProps) {
  const t = useChannelInfoT()
  const createT = useCreateT()
  // Ties the label to the select field, which are siblings here.
  const id = useId()
  const isPinned = subscription?.pinned === true
  return (
    <InfoSection title={t('channelInfo.sectionMySettings')}>
      <SettingToggleRow
        icon={<Pin size={16} fill={isPinned ? 'currentColor' : 'none'} />}
        label={t('channelInfo.pinned')}
        hint={t('channelInfo.pinnedHint')}
        value={isPinned}
        busy={actions.busy === 'pin'}
        onToggle={() => actions.run('pin', () => api.pinChannel(slug, !isPinned))}
      />
      <div className="mt-1 flex items-center gap-3 py-1.5">
        <label htmlFor={id} className="flex min-w-0 flex-1 pl-7">
          <SettingText label={t('channelInfo.minPriority')} hint={t('channelInfo.minPriorityHint')} />
        </label>
        <SelectField
          id={id}
          value={subscription?.min_priority ?? 'low'}
          disabled={actions.busy === 'priority'}
          onChange={(event) => {
            // Taking the value from the list keeps its literal type, which `event.target.value`
            // would lose. Index 2, for example, gives 'high'.
            const min_priority = priorities[event.target.selectedIndex]
            // The promise can be dropped because `run` handles a failure itself. The async wrapper
            // gives `run` a promise even where the optional call yields undefined.
            void actions.run('priority', async () => api.updateSubscription?.(slug, { min_priority }))
          }}
        >
          {optionsOf(priorities.map((priority) => [priority, createT(priorityLabels[priority])]))}
        </SelectField>
      </div>
    </InfoSection>
  )
}
