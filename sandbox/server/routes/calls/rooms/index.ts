/*
 * Carries the signals of voice calls to the call rooms and tells a device how its voice is to
 * travel. While the switch stands at mesh, the media route answers only that there is no media
 * server; otherwise it gives out a path and two tokens. The tokens depend on who is in the room,
 * so the rooms and the media server are tied together here: a device that leaves has its path
 * ended.
 */
import { createHash } from 'node:crypto'
import type { Context } from '../../../context'
import { mediaServerOf } from '../../../media-server/media-server'
import { Refusal } from '../../../refusal'
import { fieldsOf, requiredText } from '../../../request-fields'
import { createCallRooms } from './call-rooms'
import { setCallMedia } from './switches'

/** Voice calls: the signals between their devices, and the way their voices take. */
export function routes(context: Context): void {
  const { app, world, askingDevice, onSwitch } = context
  const media = mediaServerOf(world)
  let overMediaServer = false
  onSwitch(setCallMedia, (way) => {
    overMediaServer = way === 'media server'
  })

  // The same room and device give the same path each time, so it needn't be stored. Hashing them
  // as a JSON array keeps their border: 'a' with 'bc' differs from 'ab' with 'c'.
  const pathOf = (roomId: string, deviceId: string) =>
    `voice-${createHash('sha256')
      .update(JSON.stringify([roomId, deviceId]))
      .digest('base64url')
      .slice(0, 20)}`
  const rooms = createCallRooms(context, (roomId, device) => media.end(pathOf(roomId, device.id)))

  app.post('/api/v1/calls/signals', async (request) => {
    const signal = fieldsOf(request.body)
    return { ok: rooms.hear(askingDevice(request), { ...signal, type: requiredText(signal, 'type') }) }
  })

  app.post('/api/v1/calls/media', async (request) => {
    const device = askingDevice(request)
    const roomId = requiredText(fieldsOf(request.body), 'room_id')
    // A room that nobody has opened yet may be entered, so a device can ask for its media before
    // it joins.
    if (!rooms.mayEnter(device, roomId)) throw new Refusal(403, '초대받은 통화가 아닙니다.')
    if (!overMediaServer) return { sfu: false }
    const ownPath = pathOf(roomId, device.id)
    /** Tokens end with the call. */
    const isHere = () => rooms.devicesIn(roomId).includes(device.id)
    // A path can't be turned back into a device, so the paths of those present are worked out anew
    // and compared.
    const isHeard = (path: string) => rooms.devicesIn(roomId).some((id) => pathOf(roomId, id) === path)
    return {
      sfu: true,
      whip_base: `http://${request.host}/media`,
      pub_path: ownPath,
      pub_token: media.grant((action, path) => action === 'whip' && path === ownPath && isHere()),
      sub_token: media.grant((action, path) => action === 'whep' && isHere() && isHeard(path)),
      ice_servers: [],
    }
  })

  app.post('/api/v1/calls/path', async (request) => {
    const body = fieldsOf(request.body)
    return { path: pathOf(requiredText(body, 'room_id'), requiredText(body, 'device_id')) }
  })
}
