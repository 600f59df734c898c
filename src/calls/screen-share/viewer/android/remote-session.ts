import { idOf, mustRead, orElse, type Read, recordOf, textOrNull } from '~/platform/bridge/json-fields'

const readController = recordOf({ holder_device_id: '', holder_name: '', holder_user_tag: '' })

/** An Android device that several people test together. */
export const readRemoteAndroidSession = recordOf({
  session_id: idOf,
  /** "live" while it runs. */
  status: '',
  control_allowed: false,
  /** Who operates the device now. */
  controller: orElse(readController, null),
  device_label: '',
  started_at: '',
  /** Where its screen is shared from. */
  local_session_id: '',
  channel_slug: '',
  host_user_tag: '',
  host_device_id: '',
  host_name: textOrNull,
})

export type RemoteAndroidSession = Read<typeof readRemoteAndroidSession>

export const sessionOf = (answer: unknown): RemoteAndroidSession => mustRead(readRemoteAndroidSession, answer)

/** A call into the host's part that works with Android devices. */
export function callAndroidMirrorService(operation: string, request: object = {}): Promise<unknown> {
  return api.plugin.service('android-mirror', operation, request)
}
