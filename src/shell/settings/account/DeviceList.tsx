/*
 * Loads the user's devices and shows a row for each, with name, platform, app version and last
 * activity. Waiting, failure and an empty list are dealt with before any rows appear. The device
 * whose id equals the one passed in gets a tag.
 */
import { Monitor, Smartphone } from 'lucide-react'
import { LoadFailure } from '~/foundation/async/LoadFailure'
import { useLoad } from '~/foundation/async/use-load'
import { formatTimeAgo } from '~/foundation/format/time'
import { Tag } from '~/foundation/kit/marks/Tag'
import { SettingsNote } from '~/foundation/kit/settings/SettingsNote'
import { SettingsRow } from '~/foundation/kit/settings/SettingsRow'
import { Spinner } from '~/foundation/kit/states/Spinner'
import type { DeviceEntry } from '~/platform/bridge/core'

const platformNames: Record<string, string> = { ios: 'iOS', android: 'Android', macos: 'macOS', windows: 'Windows' }

const devicePlatformName = (platform: string): string => platformNames[platform] ?? platform

/**
 * Only the two desktop platforms give a monitor; a platform not known here gets the phone icon.
 */
const devicePlatformIcon = (platform: string) => (platform === 'macos' || platform === 'windows' ? Monitor : Smartphone)

/** Where the user is signed in. */
export function DeviceList({ ownDeviceId }: { ownDeviceId: string | null }) {
  const list = useLoad('devices', () => api.listMyDevices())
  const { data: devices, isLoading, error } = list
  if (isLoading) {
    return (
      <SettingsNote muted>
        <Spinner />
        불러오는 중…
      </SettingsNote>
    )
  }
  // Has to come before the empty check: after a failed load the data may be missing, which would
  // otherwise read as having no devices.
  if (error !== undefined) return <LoadFailure load={list} />
  if (!devices?.length) return <SettingsNote muted>등록된 기기가 없습니다.</SettingsNote>
  return devices.map((device) => <DeviceRow key={device._id} device={device} isOwn={device._id === ownDeviceId} />)
}

function DeviceRow({ device, isOwn }: { device: DeviceEntry; isOwn: boolean }) {
  const { device_name, platform, app_version, last_seen_at } = device
  const Icon = devicePlatformIcon(platform)
  // Brings its own separator, so a device without a version leaves no stray dot; 1.2.0 gives " ·
  // v1.2.0".
  const version = app_version ? ` · v${app_version}` : ''
  return (
    <SettingsRow>
      <div className="flex min-w-0 items-center gap-3">
        <Icon size={18} className="text-faint" />
        <div className="min-w-0">
          <p className="truncate font-medium text-ink">{device_name}</p>
          <p className="text-muted text-small">
            {devicePlatformName(platform)}
            {version} · 마지막 활동 {formatTimeAgo(last_seen_at ?? '') || '—'}
          </p>
        </div>
      </div>
      {isOwn && <Tag tone="indigo">현재 기기</Tag>}
    </SettingsRow>
  )
}
