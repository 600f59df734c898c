/*
 * Shows the two switches for all notifications and, below them, the channel list. The record
 * stores mute_all while the switch says "receive", so its value is negated in both directions.
 * While everything is muted the sound switch is disabled but keeps its stored value, and the
 * channel switches stay usable, with a note that they have no effect for now.
 */
import { SettingsPage } from '~/foundation/kit/settings/SettingsPage'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { useAppStore } from '~/foundation/store/app-store'
import { SettingToggle } from '../SettingToggle'
import { ChannelNotices } from './ChannelNotices'

export function NotificationSettings() {
  const settings = useAppStore((state) => state.settings)
  if (!settings) return null
  const { mute_all, notification_sound } = settings
  return (
    <SettingsPage
      title="알림"
      description="알림 전체와 채널별 표시 여부를 설정합니다. 채널별 알림은 채널 정보 패널이나 사이드바에서 채널 우클릭으로도 바꿀 수 있습니다."
    >
      <SettingsSection>
        <SettingToggle
          label="알림 받기"
          description="모든 알림의 전체 스위치입니다. 끄면 어느 채널에서도 알림이 표시되지 않으며, 메시지는 계속 수신됩니다."
          value={!mute_all}
          patch={(isOn) => ({ mute_all: !isOn })}
        />
        <SettingToggle
          label="알림 소리"
          description="새 메시지 도착 시 시스템 알림음을 재생합니다."
          value={notification_sound}
          disabled={mute_all}
          patch={(isOn) => ({ notification_sound: isOn })}
        />
      </SettingsSection>
      <ChannelNotices isAllMuted={mute_all} />
    </SettingsPage>
  )
}
