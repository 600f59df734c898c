import { errorMessage } from '~/platform/bridge/errors'
import { hostPart } from '~/platform/bridge/host-part'
import type { VoiceMediaConfig } from '~/platform/bridge/namespaces/desktop/calls'
import { persist } from './persist'

/** How often a broken link to the media server is tried again before the user is told. */
export const mediaRetryLimit = 3
const mediaRetryDelayMs = 2000
const mediaRestMs = 10_000

/** How long after so many failures the next try comes. The server may be back at any time, so there always is one. */
export const mediaRetryAfterMs = (failures: number) => (failures > mediaRetryLimit ? mediaRestMs : mediaRetryDelayMs)

/**
 * How the voices of a room travel; from device to device when the host does not say. It is asked more than once, since whoever
 * goes another way than the others hears nobody.
 */
export async function fetchMediaConfig(room_id: string, device_id: string, call: AbortSignal): Promise<VoiceMediaConfig> {
  try {
    return await persist(() => hostPart('voiceCall').getMedia({ room_id, device_id }), call)
  } catch (failure) {
    console.warn('[voice-media] getMedia failed', errorMessage(failure))
    return { sfu: false }
  }
}

/** The path under which a participant's device publishes on the media server. */
export async function fetchVoicePath(room_id: string, user_tag: string, device_id: string): Promise<string> {
  return hostPart('voiceCall').voicePath({ room_id, user_tag, device_id })
}

export const whipUrl = (base: string, path: string, token: string) => mediaUrl(base, path, 'whip', token)
export const whepUrl = (base: string, path: string, token: string) => mediaUrl(base, path, 'whep', token)

const mediaUrl = (base: string, path: string, protocol: string, token: string) =>
  `${base.replace(/\/$/, '')}/${path}/${protocol}?user=bc&pass=${encodeURIComponent(token)}`
