import { useAppStore } from '~/foundation/store/app-store'
import { entryOf } from '~/foundation/store/entry-of'
import type { AppSettings } from '~/platform/bridge/records'

type OwnProfile = Pick<AppSettings, 'display_name' | 'base_display_name' | 'custom_display_name' | 'avatar_url'>

/** Puts the user's new name or photo where the views look: into the settings record and among the profiles. */
export function changeOwnProfile(change: Partial<OwnProfile>): void {
  const { settings, profiles, setSettings, mergeProfiles } = useAppStore.getState()
  if (!settings) return
  setSettings({ ...settings, ...change })
  const { user_tag } = settings
  if (!user_tag) return
  const known = entryOf(profiles, user_tag)
  mergeProfiles([
    {
      user_tag,
      display_name: change.display_name || known?.display_name || settings.display_name,
      email: known?.email || settings.email,
      avatar_url: change.avatar_url !== undefined ? change.avatar_url : known?.avatar_url || settings.avatar_url,
      last_seen_at: known?.last_seen_at ?? null,
    },
  ])
}

const largestPhoto = 10 * 1024 * 1024

/** Why a file won't do as a photo; nothing when it will. */
export function refusalOfPhoto({ type, size }: File): string | null {
  if (!type.startsWith('image/')) return '이미지 파일만 선택할 수 있습니다.'
  return size > largestPhoto ? '10MB 이하 이미지를 선택해 주세요.' : null
}
