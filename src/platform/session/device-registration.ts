/*
 * Exchanges the session's access token for a device registration and keeps what the server
 * answers. The device is stored first, then the identity if the answer has one, and last the
 * plugin values are claimed for the user tag the session then holds. A failure at any of these
 * steps ends in the log, and what was kept before it stays.
 */
import { isPhoneShell, restUrl } from '~/platform/bridge/host'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { postForm, refusalText } from './post-form'
import { getDeviceKey } from './secure-store/device-key'
import { claimPluginValues } from './secure-store/plugin-values'
import { currentSession, keepInSession, readDevice, readIdentity } from './session-state'

/**
 * Registers this device with the messenger server, which answers the client token that every later request carries. A
 * failure is only logged; callers see it as the absence of a client token.
 */
export async function registerWebDevice(): Promise<void> {
  const accessToken = currentSession().tokens?.access_token
  if (!accessToken) return
  try {
    const answer = await postForm(
      restUrl('/api/v1/devices/register'),
      { 'Content-Type': 'application/json', Authorization: `Bearer ${accessToken}` },
      {
        platform: isPhoneShell ? 'mobile' : 'web',
        device_name: isPhoneShell ? 'Mobile' : 'Web',
        device_key: getDeviceKey(),
        app_version: 'web',
      },
    )
    if (!answer.ok) throw new Error(refusalText('devices/register', answer))
    await adoptRegistration(fieldsOf(JSON.parse(answer.text)))
  } catch (failure) {
    console.error('[web-auth] 디바이스 등록 실패', failure)
  }
}

async function adoptRegistration(answer: Record<string, unknown>): Promise<void> {
  const device = readDevice(answer)
  if (!device) throw new Error('devices/register: no client_token')
  await keepInSession('device', device)
  const identity = readIdentity(answer.identity)
  // `user_sub` is carried over from the identity kept so far, since this record takes its place.
  if (identity) await keepInSession('identity', { ...identity, user_sub: currentSession().identity?.user_sub })
  // Read back from the session, so an answer without an identity falls back on the one already
  // kept.
  const userTag = currentSession().identity?.user_tag
  if (userTag) await claimPluginValues(userTag)
}
