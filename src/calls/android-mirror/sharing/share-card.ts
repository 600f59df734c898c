/*
 * Posts a channel message that carries the details of a co-test together with those of its
 * picture, so one card leads to both. It throws when the sending stays unconfirmed, so the caller
 * doesn't announce success.
 */
import { deliverMessage } from '~/foundation/conversations/deliver-message'
import { unconfirmedSendText } from '~/foundation/conversations/send-outcome'
import type { RemoteAndroidSession } from '../../screen-share/viewer/android/remote-session'
import type { MirrorScreen } from './mirror-broadcast'

/** Posts the card with which colleagues join the test. */
export async function postCoTestCard(channel: string, memo: string, coTest: RemoteAndroidSession, screen: MirrorScreen): Promise<void> {
  // Picked by name, so any further fields of the session record stay out of the message.
  const { session_id, channel_slug, host_user_tag, host_device_id, host_name, device_label, started_at, status, control_allowed } = coTest
  const outcome = await deliverMessage({
    channel,
    title: 'Android 공동 테스트',
    body: memo,
    priority: 'normal',
    msg_type: 'android_mirror',
    android_mirror: {
      session_id,
      channel_slug,
      host_user_tag,
      host_device_id,
      host_name,
      device_label,
      started_at,
      status,
      control_allowed,
      ...screen,
    },
  })
  if (outcome.kind === 'unconfirmed') throw new Error(unconfirmedSendText)
}
