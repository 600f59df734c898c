/*
 * Sets the stage for tests of settings pages: `standInHost` puts the host's side in place and
 * `openPage` fills the store and renders the page. Both start from the same sample settings but
 * keep them apart. A page that calls the host while mounting needs `standInHost` first.
 */
import { render } from '@testing-library/react'
import type { ReactNode } from 'react'
import { vi } from 'vitest'
import { I18nProvider } from '~/foundation/i18n/provider'
import { useAppStore } from '~/foundation/store/app-store'
import type { AppSettings } from '~/platform/bridge/records'
import { type ApiMembers, standInApi } from '~/platform/bridge/testing/stand-in-api'

const sampleSettings: AppSettings = {
  server_url: 'https://talk.example',
  client_token: 't',
  client_token_expires_at: null,
  device_id: 'd2',
  device_key: null,
  user_tag: 'jiwoo',
  user_sub: null,
  display_name: '한지우',
  base_display_name: '한지우',
  custom_display_name: null,
  email: null,
  avatar_url: null,
  user_kind: 'internal',
  device_name: 'Web',
  auto_launch: false,
  mute_all: false,
  notification_sound: true,
  message_grouping: 'grouped',
  calendar_quick_parser_enabled: true,
  calendar_ai_parser_enabled: false,
  calendar_ai_parser_memory_acknowledged: false,
  display_mode: 'personal',
  display_channel: null,
  room_label: null,
  signage_label: null,
  signage_location: null,
  signage_orientation: 'landscape',
}

/** A host that keeps settings and whatever else a page asks of it; answers the patches it was sent. */
export function standInHost(members: ApiMembers = {}) {
  // Kept for each call, so patches saved in one test do not reach the next, and successive patches
  // add up.
  let stored = sampleSettings
  const saveSettings = vi.fn(async (patch: Partial<AppSettings>) => {
    stored = { ...stored, ...patch }
    return stored
  })
  // The given members come last, so a test's own `saveSettings` takes the place of the mock that
  // is returned.
  standInApi({ saveSettings, ...members })
  return saveSettings
}

export function openPage(page: ReactNode, settings: Partial<AppSettings> = {}) {
  // Starting from the initial state undoes what an earlier test changed in it. The overrides go to
  // the store alone; `saveSettings` still answers the samples plus its patches.
  useAppStore.setState({ ...useAppStore.getInitialState(), settings: { ...sampleSettings, ...settings } })
  return render(<I18nProvider>{page}</I18nProvider>)
}
