/*
 * Tells clients how to sign in and exchanges a proven identity for a device token. One flag, kept
 * per registration and changed through the sandbox route, governs both: it decides what the
 * configuration offers and whether registering needs an access token or just a tag.
 */
import { canSignIn } from '../../company/accounts'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { fieldsOf, oneOf, textOf } from '../../request-fields'
import { profileRecord } from '../../world/records'

/** Where to sign in, and the registration of the device somebody signed in on. */
export function routes({ app, world, devices, signIn }: Context): void {
  let hasSingleSignOn = true
  app.post<{ Body: { enabled: boolean } }>('/sandbox/single-sign-on', async ({ body }) => {
    hasSingleSignOn = body.enabled
    return {}
  })

  // A client other than 'mobile' or 'desktop', or none at all, is treated as 'web'.
  app.get('/api/v1/auth/config', { config: { open: true } }, async (request) =>
    hasSingleSignOn
      ? signIn.endpoints(request, oneOf(['mobile', 'desktop'], fieldsOf(request.query).client) ?? 'web')
      : { sso_enabled: false },
  )

  app.post('/api/v1/devices/register', { config: { open: true } }, async (request) => {
    // A missing header or another scheme leaves an empty token.
    const accessToken = request.headers.authorization?.match(/^Bearer (.+)$/)?.[1] ?? ''
    const body = fieldsOf(request.body)
    // A company without single sign-on takes people at their word.
    const person = hasSingleSignOn ? await signIn.ownerOfAccessToken(request, accessToken) : world.people.get(textOf(body.user_tag) ?? '')
    // An unknown person and one who may not sign in get the same answer.
    if (!person || !canSignIn(person)) throw new Refusal(401, '로그인 정보를 확인할 수 없습니다.')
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
