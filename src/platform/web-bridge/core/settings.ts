import { serverBaseUrl } from '~/platform/bridge/host'
import type { AppSettings } from '~/platform/bridge/records'
import { ensureOwnValues, settingsKey } from '~/platform/session/secure-store/plugin-values'
import { secureRead, secureSet } from '~/platform/session/secure-store/secure-store'
import { getClientToken, getIdentity, initSession } from '~/platform/session/session'
import { learnUserKind } from '~/platform/session/user-kind'

/** The settings where nothing was saved. */
export function defaultSettings(): AppSettings {
  const identity = getIdentity()
  return {
    server_url: serverBaseUrl,
    client_token: getClientToken() ?? '',
    client_token_expires_at: null,
    device_id: null,
    device_key: null,
    user_tag: identity?.user_tag ?? '',
    user_sub: identity?.user_sub ?? null,
    display_name: identity?.display_name ?? null,
    base_display_name: identity?.base_display_name ?? identity?.display_name ?? null,
    custom_display_name: identity?.custom_display_name ?? null,
    email: identity?.email ?? null,
    avatar_url: identity?.avatar_url ?? null,
    user_kind: identity?.user_kind ?? 'internal',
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
}

/** What `saveSettings` was given so far; it wins over every default. */
async function readSaved(): Promise<Partial<AppSettings>> {
  await ensureOwnValues()
  const saved = await secureRead(settingsKey)
  return typeof saved === 'object' && saved !== null ? { ...saved } : {}
}

/** Fails while the saved ones can't be read: the defaults would pass for the user's choices. */
export async function getSettings(): Promise<AppSettings> {
  await initSession()
  await learnUserKind()
  return { ...defaultSettings(), ...(await readSaved()) }
}

let lastSave: Promise<unknown> = Promise.resolve()

/** Saves run one after another, so that each adds to what the one before has written. */
export async function saveSettings(patch: Partial<AppSettings>): Promise<AppSettings> {
  const save = lastSave.then(async () => secureSet(settingsKey, { ...(await readSaved()), ...patch }))
  lastSave = save.catch(() => undefined)
  await save
  return getSettings()
}
