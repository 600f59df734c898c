import { createLocalSetting } from '~/foundation/storage/local-setting'

/** Whether rows offer the raw data of their message, for developers. */
const setting = createLocalSetting('parlora:show-message-details', 'parlora:dev-prefs-changed', (stored) => stored === '1')

export const useShowMessageDetails = setting.useValue
export const setShowMessageDetails = (show: boolean): void => setting.store(show ? '1' : '0')

/** What the row shows anyway. */
const hiddenPayloadKeys = new Set([
  'msg_type',
  'notification_id',
  'channel_slug',
  'sender_type',
  'sender_id',
  'sender_display_name',
  'attachments',
])

/** The message's data without what the row shows anyway; null when nothing is left. */
export function visiblePayload(payload: Record<string, unknown> | null): Record<string, unknown> | null {
  const entries = Object.entries(payload ?? {}).filter(
    ([key, value]) => !hiddenPayloadKeys.has(key) && value !== null && value !== undefined,
  )
  return entries.length > 0 ? Object.fromEntries(entries) : null
}
