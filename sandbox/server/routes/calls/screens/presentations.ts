/*
 * Runs screen presentations in which the sharer uploads one picture and the media server passes it
 * on. Creating one registers it and returns an upload address. Once the media server reports that
 * path live, every listed meeting room is pushed an offer, and its answer comes back through hear.
 * People ask for the picture themselves and get a viewing address after an access check. A
 * presentation ends when its owner finishes it or the media server reports the path no longer
 * live, and both ways meet in one function.
 */
import { randomUUID } from 'node:crypto'
import type { Person } from '../../../../people/types'
import type { Context } from '../../../context'
import type { Device } from '../../../devices'
import { type MediaOffer, mediaServerOf } from '../../../media-server/media-server'
import { Refusal } from '../../../refusal'
import { type Fields, fieldsOf, textOf, textsOf } from '../../../request-fields'
import { canSeeChannel } from '../../../world/access'
import { nameOf } from '../../../world/records'

/**
 * The channel and the people are separate grounds for being allowed to watch. isOver turns true
 * once and is not set back.
 */
interface Presentation {
  id: string
  sharer: Device
  channel: string | undefined
  /** Whom it was shown to by name. */
  people: string[]
  /** The meeting rooms that show it too. */
  displays: string[]
  isOver: boolean
}

/** What the media server is called in its signals to a meeting room. */
const senderOf = (presentation: Presentation, display: string) => `media:${presentation.id}:${display}`

/** Live presentations: one upload, which the media server hands on. */
export function createPresentations({ world, connections }: Context) {
  const media = mediaServerOf(world)
  // Keyed by the id that also serves as the path on the media server. Ended presentations stay
  // here, which lets a late viewer be told 410 instead of 404.
  const presentations = new Map<string, Presentation>()
  /** What the meeting rooms were offered, by the sender of the offer. */
  const offers = new Map<string, MediaOffer>()

  function find(id: string): Presentation {
    const presentation = presentations.get(id)
    if (!presentation) throw new Refusal(404, '발표를 찾을 수 없습니다.')
    return presentation
  }

  // One ground is enough: owning the sharing device, being named, or seeing the channel. A slug
  // that matches no channel gives no access by itself.
  function maySee({ sharer, channel, people }: Presentation, person: Person): boolean {
    const place = channel ? world.channels.get(channel) : undefined
    return sharer.owner === person.tag || people.includes(person.tag) || (place !== undefined && canSeeChannel(place, person))
  }

  function end(presentation: Presentation): void {
    // Finishing by hand and the media server's report can both arrive for the same presentation.
    // Setting the flag before anything else makes the second call do nothing, so the rooms are
    // told of the end once.
    if (presentation.isOver) return
    presentation.isOver = true
    media.end(presentation.id)
    for (const display of presentation.displays) {
      const from_device_id = senderOf(presentation, display)
      // A room has no offer here if the upload never went live, hence the optional call. It is
      // still sent the end signal.
      offers.get(from_device_id)?.close()
      offers.delete(from_device_id)
      connections.pushToDevice(display, { type: 'screen:end', call_id: presentation.id, from_device_id, reason: 'normal' })
    }
  }

  /** A meeting room does not ask for what it shows, so it is offered the picture. */
  async function inviteDisplay(presentation: Presentation, display: string): Promise<void> {
    const from_device_id = senderOf(presentation, display)
    const offer = await media.offer(presentation.id)
    // Stored before the invitation goes out, because hear can only match an answer to an offer it
    // finds under this sender name.
    offers.set(from_device_id, offer)
    connections.pushToDevice(display, {
      type: 'screen:invite',
      call_id: presentation.id,
      target_kind: 'display',
      media: { video: true, audio: false },
      sdp_offer: { type: 'offer', sdp: offer.sdp },
      from_device_id,
      from_user_tag: presentation.sharer.owner,
      from_display_name: nameOf(world, presentation.sharer.owner),
    })
  }

  // Going live again makes new offers, which replace the earlier ones under the same names. The
  // rooms are invited independently, so a failure for one neither stops the others nor surfaces
  // here.
  media.onChange((path, isLive) => {
    const presentation = presentations.get(path)
    if (!presentation) return
    if (!isLive) end(presentation)
    else for (const display of presentation.displays) inviteDisplay(presentation, display).catch(() => undefined)
  })

  return {
    create(sharer: Device, mediaAddress: string, request: Fields) {
      const presentation: Presentation = {
        id: `live-${randomUUID()}`,
        sharer,
        channel: textOf(request.channel_slug),
        people: textsOf(request.peer_tags),
        displays: textsOf(request.target_display_device_ids),
        isOver: false,
      }
      presentations.set(presentation.id, presentation)
      // The function reads isOver when it is called, not when the token is made, so it stops
      // agreeing to an upload once the presentation has ended.
      const token = media.grant((action, path) => action === 'whip' && path === presentation.id && !presentation.isOver)
      return { broadcast_id: presentation.id, whip_url: `${mediaAddress}/${presentation.id}/whip?pass=${token}`, ice_servers: [] }
    },
    look(id: string, person: Person, mediaAddress: string) {
      const presentation = find(id)
      if (!maySee(presentation, person)) throw new Refusal(403, '이 발표를 볼 권한이 없습니다.')
      // Comes after the permission check, so someone without access gets 403 whether or not the
      // presentation is over.
      if (presentation.isOver) throw new Refusal(410, 'ended')
      const token = media.grant((action, path) => action === 'whep' && path === id)
      return {
        whep_url: `${mediaAddress}/${id}/whep?pass=${token}`,
        ice_servers: [],
        sharer_name: nameOf(world, presentation.sharer.owner),
        status: 'live',
      }
    },
    viewers: (id: string) => media.readersOf(find(id).id),
    finish(id: string, device: Device): void {
      const presentation = find(id)
      // Compares owners and not devices: another device of the same person may end the
      // presentation too.
      if (presentation.sharer.owner !== device.owner) throw new Refusal(403, '내 발표만 끝낼 수 있습니다.')
      end(presentation)
    },
    /** Takes a meeting room's answer to the media server. False when the signal is for somebody else. */
    hear(device: Device, signal: Fields): boolean {
      const addressee = textOf(signal.to_device_id) ?? ''
      const offer = offers.get(addressee)
      // With the sender "media:live-1:room-7", only the device "room-7" may answer. A signal to a
      // "media:" name that has no offer, or that comes from another device, still returns true, so
      // the caller takes it as dealt with. Other addressees, and a missing one, return false.
      if (!offer || !addressee.endsWith(`:${device.id}`)) return addressee.startsWith('media:')
      const answer = textOf(fieldsOf(signal.sdp_answer).sdp)
      if (signal.type === 'screen:answer' && answer) offer.accept(answer).catch(() => offer.close())
      if (signal.type === 'screen:end' || signal.accepted === false) offer.close()
      return true
    },
    hintQuality(level: unknown): void {
      for (const { id, sharer, isOver } of presentations.values()) {
        if (!isOver) connections.pushToDevice(sharer.id, { type: 'screen:quality-hint', call_id: id, level })
      }
    },
  }
}
