/*
 * Receives pushes over the server's event stream and passes each to the app or to the notice list.
 * `register` makes a token, connects and then tells the app; `unregister` drops connection and
 * token. Since the token is kept, a registered phone connects again as soon as it loads.
 */
import type { PhonePlugins, PushPermission } from '~/platform/bridge/phone-shell'
import type { PhonePush } from '../../server/push/push-service'
import { isAppInFront, showApp } from '../app-life'
import { keptValue } from '../kept-value'
import { addNotice, deliveredNotices, onNoticeTap, removeNotices } from '../notice-list'
import { element } from '../page-elements'
import { pluginEvents } from '../plugin-events'

const events = pluginEvents('Push')
const permission = keptValue<PushPermission>('push-permission', 'prompt')
const token = keptValue('push-token', '')
let service: EventSource | undefined

function askUser(): Promise<PushPermission> {
  const question = element('push-question', HTMLDialogElement)
  question.showModal()
  return new Promise((resolve) => {
    question.addEventListener('close', () => resolve(question.returnValue === 'granted' ? 'granted' : 'denied'), { once: true })
  })
}

/** An open app gets the push itself. Otherwise the phone shows it, unless it is a silent one. */
function receive({ notice, data }: PhonePush): void {
  // `emit` keeps nothing, so a silent push that finds no listener is gone.
  if (isAppInFront() || !notice) events.emit('received', { data })
  else addNotice({ ...notice, id: crypto.randomUUID(), tag: `FCM-Notification:${Date.now()}`, data })
}

/** Settles when pushes can arrive. */
function connect(): Promise<void> {
  // Registering again reuses the connection, and `onmessage` is assigned rather than added, so a
  // push is not received twice.
  service ??= new EventSource(`pushes?token=${encodeURIComponent(token.get())}`)
  service.onmessage = ({ data }) => receive(JSON.parse(data))
  const line = service
  return new Promise((resolve) => {
    // A connection that is already open sends no new `open` unless it reconnects, so waiting for
    // one could hang `register`.
    if (line.readyState === EventSource.OPEN) resolve()
    else line.addEventListener('open', () => resolve(), { once: true })
  })
}

export const Push: PhonePlugins['Push'] = {
  checkPermission: async () => permission.get(),
  async requestPermission() {
    permission.set(await askUser())
    return permission.get()
  },
  async register() {
    if (!token.get()) token.set(crypto.randomUUID())
    await connect()
    events.emit('registered', { token: token.get() })
  },
  async unregister() {
    service?.close()
    // Left in place, the closed stream would be kept by `??=` and the next `connect` would never
    // open one with the new token.
    service = undefined
    token.set('')
  },
  createChannel: async () => undefined,
  listDelivered: async () => deliveredNotices(),
  removeDelivered: async (notices) => removeNotices(notices.map((notice) => notice.id)),
  removeAllDelivered: async () => removeNotices(deliveredNotices().map((notice) => notice.id)),
  addListener: events.addListener,
}

onNoticeTap(({ data }) => {
  // A closed app starts here and has no listeners yet; `emitOrKeep` then holds the tap until its
  // page adds one.
  showApp()
  events.emitOrKeep('tapped', { data })
})
if (token.get()) void connect()
