import type { Devices } from '../devices'
import { fieldsOf, textOf } from '../request-fields'
import type { Push } from '../world/world'

/** What a phone gets: with a notice it is to be shown, without one it is for the app alone. Data are texts. */
export interface PhonePush {
  notice?: { title: string; body: string }
  data: Record<string, string>
}

interface PushService {
  /** Whoever signed in last on a phone gets its pushes. */
  attach(pushToken: string, clientToken: string): void
  /** Brings pushes to the phone until the returned function is called. */
  connect(pushToken: string, receive: (push: PhonePush) => void): () => void
  /** Turns what people's open windows are told into what their phones are to know. */
  push: Push
}

/** Reaches people's phones also while the messenger sleeps there. */
export function createPushService(devices: Devices, channelName: (slug: string) => string): PushService {
  const owners = new Map<string, string>()
  const phones = new Map<string, (push: PhonePush) => void>()

  function send(tag: string, push: PhonePush): void {
    const tokens = devices.ofPerson(tag).map((device) => device.token)
    for (const [pushToken, clientToken] of owners) if (tokens.includes(clientToken)) phones.get(pushToken)?.(push)
  }

  return {
    attach: (pushToken, clientToken) => void owners.set(pushToken, clientToken),
    connect(pushToken, receive) {
      phones.set(pushToken, receive)
      return () => {
        if (phones.get(pushToken) === receive) phones.delete(pushToken)
      }
    },
    push(tags, frame) {
      for (const tag of tags) {
        const push = frame.type === 'notification' ? messagePush(fieldsOf(frame.notification), tag, channelName) : dismissalPush(frame)
        if (push) send(tag, push)
      }
    },
  }
}

function messagePush(notification: Record<string, unknown>, reader: string, channelName: (slug: string) => string): PhonePush | undefined {
  const sender = fieldsOf(notification.sender)
  if (sender.id === reader || notification.muted) return undefined
  const channel = textOf(notification.channel_slug)
  const parent = textOf(notification.reply_to_id)
  const name = textOf(sender.display_name) ?? String(sender.id)
  const text = textOf(notification.message) || '파일을 보냈습니다'
  return {
    notice: channel ? { title: `#${channelName(channel)}`, body: `${name}: ${text}` } : { title: name, body: text },
    data: {
      sender_id: String(sender.id),
      ...(channel && { channel_slug: channel }),
      ...(parent && { reply_to_id: parent }),
      target_users: JSON.stringify(fieldsOf(notification.data).target_users ?? []),
    },
  }
}

/** What was read on one device needs no notice on the others. */
function dismissalPush(frame: { type: string; [field: string]: unknown }): PhonePush | undefined {
  const dismiss = (place: Record<string, string>) => ({ data: { parlora_dismiss: '1', ...place } })
  if (frame.type === 'notifications.read-all') return dismiss({ scope: 'all' })
  const channel = textOf(frame.channel)
  if (frame.type === 'message.read' && channel) return dismiss({ conv_key: channel })
  if (frame.type === 'thread.unread' && frame.unread_count === 0) return dismiss({ conv_key: `thread:${frame.parent_id}` })
  return undefined
}
