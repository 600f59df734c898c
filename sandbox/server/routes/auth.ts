/*
 * Tells clients where to sign in, and exchanges an access token for a device token. Both routes
 * are open, so registration does its own check: the bearer token must lead to a person before a
 * device is registered under that person's tag.
 */
import type { Context } from '../context'
import { Refusal } from '../refusal'
import { fieldsOf, textOf } from '../request-fields'
import { profileRecord } from '../world/records'

/** Where to sign in, and the registration of the device somebody signed in on. */
export function routes({ app, world, devices, signIn }: Context): void {
  app.get('/api/v1/auth/config', { config: { open: true } }, async (request) =>
    signIn.endpoints(request, fieldsOf(request.query).client === 'mobile' ? 'mobile' : 'web'),
  )

  app.post('/api/v1/devices/register', { config: { open: true } }, async (request) => {
    // The scheme must be spelled `Bearer`, with that capital; other headers give no token.
    const accessToken = request.headers.authorization?.match(/^Bearer (.+)$/)?.[1] ?? ''
    const person = await signIn.ownerOfAccessToken(request, accessToken)
    if (!person) throw new Refusal(401, '로그인 정보를 확인할 수 없습니다.')
    const body = fieldsOf(request.body)
    // Fields that are left out get defaults, so they never refuse a registration.
    const device = devices.register({
      owner: person.tag,
      key: textOf(body.device_key) ?? '',
      platform: textOf(body.platform) ?? 'web',
      name: textOf(body.device_name) ?? 'Web',
      appVersion: textOf(body.app_version) ?? '',
    })
    const { user_tag, display_name, email, avatar_url } = profileRecord(world, person)
    return { client_token: device.token, device_id: device.id, identity: { user_tag, display_name, email, avatar_url } }
  })
}
