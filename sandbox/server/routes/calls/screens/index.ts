/*
 * Passes screen signals between devices, keeps the list of meeting room displays and puts live
 * presentations behind routes. A signal is first offered to the presentations, and what they don't
 * take goes on to the device or person it names. The displays live in a map in memory. Ending a
 * shared screen's card changes the message and tells its audience.
 */
import type { Context } from '../../../context'
import type { Device } from '../../../devices'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, requiredText, textOf } from '../../../request-fields'
import { audienceOf, sentBy } from '../../../world/access'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'
import { createPresentations } from './presentations'
import { hintQuality } from './switches'

interface Named {
  Params: { id: string }
}

/** Shared screens: the signals between their devices, the meeting rooms that show them, and live presentations. */
export function routes(context: Context): void {
  const { app, world, connections, asker, askingDevice, onSwitch } = context
  const presentations = createPresentations(context)
  /** By device, with the room's label. */
  const displays = new Map<string, { device: Device; room_label: string | null }>()
  onSwitch(hintQuality, ({ level }) => presentations.hintQuality(level))

  /** Whoever can't be reached is reported as such. */
  function deliver(device: Device, signal: Fields & { type: string }): void {
    // The sender's fields come after the signal's own, so whatever the client claims about its
    // origin is overwritten.
    const frame = {
      ...signal,
      from_user_tag: device.owner,
      from_device_id: device.id,
      from_display_name: nameOf(world, device.owner),
    }
    const toDevice = textOf(signal.to_device_id)
    const toPerson = textOf(signal.to_user_tag) ?? ''
    // A device id goes before a person's tag: with both given, only that device counts, even if
    // the person is online elsewhere.
    const isThere = toDevice ? connections.isDeviceOnline(toDevice) : connections.isOnline(toPerson)
    // This goes back to the sender, and from_device_id names the device that wasn't reached. It is
    // undefined when a person was addressed.
    if (!isThere) connections.pushToDevice(device.id, { type: 'screen:offline', call_id: signal.call_id, from_device_id: toDevice })
    else if (toDevice) connections.pushToDevice(toDevice, frame)
    else world.push([toPerson], frame)
  }

  app.post('/api/v1/screens/signals', async (request) => {
    const device = askingDevice(request)
    const signal = fieldsOf(request.body)
    const type = requiredText(signal, 'type')
    if (!type.startsWith('screen:') || !textOf(signal.call_id)) return { ok: false }
    // Only what the presentations leave alone is delivered. The answer is ok even if the receiver
    // is offline, since the sender learns that from a frame of its own.
    if (!presentations.hear(device, signal)) deliver(device, { ...signal, type })
    return { ok: true }
  })

  app.put('/api/v1/screens/display', async (request) => {
    const device = askingDevice(request)
    const { is_display, room_label } = fieldsOf(request.body)
    // Announcing again replaces the label. A label of blanks is trimmed to nothing and kept as
    // null.
    if (is_display === true) displays.set(device.id, { device, room_label: textOf(room_label)?.trim() || null })
    else displays.delete(device.id)
    return {}
  })
  app.get('/api/v1/screens/displays', async (request) => {
    const own = askingDevice(request)
    // A display that goes offline keeps its entry and is merely left out here, so it is listed
    // again on its return without a new announcement. The asking device doesn't see itself.
    const online = [...displays.values()].filter(({ device }) => device.id !== own.id && connections.isDeviceOnline(device.id))
    return {
      displays: online.map(({ device, room_label }) => ({ device_id: device.id, room_label, display_name: nameOf(world, device.owner) })),
    }
  })

  // The media address is built from the host of the request, so it points to where the caller has
  // just reached the server.
  app.post('/api/v1/screens/presentations', async (request) =>
    presentations.create(askingDevice(request), `http://${request.host}/media`, fieldsOf(request.body)),
  )
  app.get<Named>('/api/v1/screens/presentations/:id', async (request) =>
    presentations.look(request.params.id, asker(request), `http://${request.host}/media`),
  )
  app.get<Named>('/api/v1/screens/presentations/:id/viewers', async ({ params }) => ({ viewers: presentations.viewers(params.id) }))
  app.delete<Named>('/api/v1/screens/presentations/:id', async (request) => {
    presentations.finish(request.params.id, askingDevice(request))
    return {}
  })

  app.delete<Named>('/api/v1/screens/cards/:id', async (request) => {
    const message = world.messages.get(request.params.id)
    // Read before the check below, so the optional chain has to cover a message that doesn't
    // exist.
    const card = fieldsOf(message?.cards.screen_share)
    // A missing message, somebody else's and one without a shared screen all get the same 404.
    if (!message || !sentBy(message, asker(request).tag) || !message.cards.screen_share)
      throw new Refusal(404, '공유 카드를 찾을 수 없습니다.')
    // Taken once, so that the card and the pushed frame name the same time.
    const ended_at = isoTime(world.now())
    message.cards.screen_share = { ...card, status: 'ended', ended_at }
    world.push(audienceOf(world, message), { type: 'message.screen_share_ended', notification_id: message.id, ended_at })
    return {}
  })
}
