import { restUrl } from '~/platform/bridge/host'
import { fieldsOf, textOf } from '~/platform/bridge/json-fields'
import { type DeliveredPush, getNativePlugin, type PhonePlugins } from '~/platform/bridge/phone-shell'
import { getClientToken, initSession } from '~/platform/session/session'

type PushPlugin = NonNullable<PhonePlugins['Push']>

const messageChannel = {
  id: 'high_importance_channel',
  name: '메시지 알림',
  description: '새 메시지·멘션·알림',
  importance: 5,
  visibility: 1,
  vibration: true,
  lights: true,
}

let isSetUp = false
let isListening = false
/** The phone keeps its push token from one user to the next. */
let pushToken: string | undefined

/** For when nobody is signed in, or the user wants no notices: what the server still sends does not arrive. */
export async function endMobilePush(): Promise<void> {
  const push = getNativePlugin('Push')
  if (!push?.unregister) return
  await push.unregister()
  isSetUp = false
  pushToken = undefined
}

/** Registers the phone for push notifications; a refused permission lets a later call try again. */
export async function initMobilePush(): Promise<void> {
  const push = getNativePlugin('Push')
  if (!push) return
  if (isSetUp) {
    // Somebody has signed in anew, and the server knows their device by another client token.
    if (pushToken) await attachPushToken(pushToken)
    return
  }
  isSetUp = true
  listen(push)
  await push.createChannel?.(messageChannel).catch(ignore)
  isSetUp = await register(push)
  if (isSetUp) reconcileDeliveredSoon()
}

async function register(push: PushPlugin): Promise<boolean> {
  try {
    let permission = await push.checkPermission()
    if (permission.startsWith('prompt')) permission = await push.requestPermission()
    if (permission !== 'granted') return false
    await push.register()
    return true
  } catch (failure) {
    console.warn('[push] 초기화 실패', failure)
    return false
  }
}

function listen(push: PushPlugin): void {
  if (isListening) return
  isListening = true
  push.addListener('registered', ({ token }) => {
    pushToken = token
    void attachPushToken(token)
  })
  push.addListener('registrationFailed', ({ error }) => console.warn('[push] 등록 오류', error))
  push.addListener('received', ({ data }) => handlePushDismissal(data))

  window.addEventListener('parlora:read-sync', (event) => {
    const detail = fieldsOf(event instanceof CustomEvent && event.detail)
    const key = textOf(detail.conv_key) ?? textOf(detail.channel)
    if (key) void dismissDelivered(key)
    else reconcileDeliveredSoon()
  })
  window.addEventListener('parlora:read-all', () => void dismissDelivered(null))
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) reconcileDeliveredSoon()
  })
}

/** Push requests name their device in the body; nothing is sent while nobody is signed in. */
async function postForDevice(path: string, fields: object): Promise<Response | undefined> {
  await initSession()
  const client_token = getClientToken()
  if (!client_token) return undefined
  return fetch(restUrl(path), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ client_token, ...fields }),
  })
}

async function attachPushToken(push_token: string): Promise<void> {
  try {
    await postForDevice('/api/v1/devices/push-token', { push_token })
  } catch (failure) {
    console.warn('[push] 토큰 부착 실패', failure)
  }
}

/** A silent push says that a conversation, or everything, was read elsewhere. */
function handlePushDismissal(data: Record<string, unknown> = {}): void {
  if (String(data.parlora_dismiss) !== '1') return
  const key = textOf(data.conv_key)
  if (data.scope === 'all') void dismissDelivered(null)
  else if (key) void dismissDelivered(key)
}

/** The conversation a delivered notification is about, in the words of the server's read checks. */
function conversationKeyOfNotice({ tag, data = {} }: DeliveredPush): string | undefined {
  // The push service tags what came without a tag of its own.
  if (tag && !tag.startsWith('FCM-Notification:')) return tag
  const parent = textOf(data.reply_to_id)
  if (parent) return `thread:${parent}`
  const sender = textOf(data.sender_id)
  return textOf(data.channel_slug) ?? (sender && `dm:${sender}`)
}

/** Takes the delivered notifications of a conversation away, or all of them. */
export async function dismissDelivered(conversationKey: string | null): Promise<void> {
  const push = getNativePlugin('Push')
  if (!push?.listDelivered) return
  try {
    if (conversationKey === null && push.removeAllDelivered) return await push.removeAllDelivered()
    const delivered = await push.listDelivered()
    const read = delivered.filter((notice) => conversationKey === null || conversationKeyOfNotice(notice) === conversationKey)
    if (read.length) await push.removeDelivered?.(read)
  } catch {
    // They stay until the user clears them.
  }
}

const maxKeysPerCheck = 32

/** Asks the server which of the delivered notifications have been read elsewhere, and takes those away. */
async function reconcileDeliveredNotifications(): Promise<void> {
  const push = getNativePlugin('Push')
  try {
    const delivered = (await push?.listDelivered?.()) ?? []
    const keys = new Set(delivered.flatMap((notice) => conversationKeyOfNotice(notice) ?? []))
    if (!keys.size) return
    const answer = await postForDevice('/api/v1/messages/read-check', { conv_keys: [...keys].slice(0, maxKeysPerCheck) })
    if (!answer?.ok) return
    const { read } = fieldsOf(await answer.json())
    if (!Array.isArray(read)) return
    const gone = delivered.filter((notice) => read.includes(conversationKeyOfNotice(notice)))
    if (gone.length) await push?.removeDelivered?.(gone)
  } catch {
    // They stay until the user clears them.
  }
}

const reconcileRestMs = 3000
let reconciledAt = Number.NEGATIVE_INFINITY

/** Reading a list of messages announces each of them, so the question is asked at most once in a while. */
function reconcileDeliveredSoon(): void {
  if (Date.now() - reconciledAt < reconcileRestMs) return
  reconciledAt = Date.now()
  void reconcileDeliveredNotifications()
}

/** Not every phone knows notification channels. */
const ignore = () => undefined
