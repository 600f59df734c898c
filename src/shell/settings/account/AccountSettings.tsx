/*
 * Lays out the account page of the settings: profile, connected devices and logout. The settings
 * record is read from the app store and handed down, so a changed name or photo shows here at
 * once. Without a record nothing is rendered.
 */
import { SettingsPage } from '~/foundation/kit/settings/SettingsPage'
import { SettingsSection } from '~/foundation/kit/settings/SettingsSection'
import { useAppStore } from '~/foundation/store/app-store'
import { DeviceList } from './DeviceList'
import { LogoutSection } from './LogoutSection'
import { ProfileCard } from './ProfileCard'

export function AccountSettings({ onClose }: { onClose(): void }) {
  const settings = useAppStore((state) => state.settings)
  if (!settings) return null
  return (
    <SettingsPage title="계정" description="현재 로그인된 사용자 및 연결된 기기 정보입니다.">
      <ProfileCard settings={settings} />
      <SettingsSection title="연결된 기기">
        <DeviceList ownDeviceId={settings.device_id} />
      </SettingsSection>
      <SettingsSection title="세션">
        <LogoutSection onClose={onClose} />
      </SettingsSection>
    </SettingsPage>
  )
}
