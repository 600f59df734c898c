import type { Context } from '../../../context'
import type { Device } from '../../../devices'
import { type Fields, textOf } from '../../../request-fields'
import { isoTime } from '../../../world/iso-time'
import { nameOf } from '../../../world/records'

/** A device that stops repeating its join is gone. The third repetition, after 45 seconds, still comes in time. */
const joinLastsMs = 50_000
/** A little longer than a client lets it ring. */
const ringLastsMs = 35_000

interface Participant {
  device: Device
  joinedAt: string
  /** What could not be brought to it, for its next join. */
  missed: Frame[]
  stopWaiting(): void
}

interface Ring {
  inviter: Device
  stop(): void
}

interface Room {
  id: string
  /** By device. */
  participants: Map<string, Participant>
  /** Who may enter. */
  guests: Set<string>
  /** By the tag of who is being rung. */
  rings: Map<string, Ring>
}

interface Frame extends Fields {
  type: string
}

/** Who is in which call and who is being rung. `onGone` hears of each device that has left a room. */
export function createCallRooms({ world, devices, connections }: Context, onGone: (roomId: string, device: Device) => void) {
  const rooms = new Map<string, Room>()

  const handlers: Record<string, (device: Device, room: Room, signal: Frame) => boolean> = {
    'call:leave': (device, room) => drop(room, device.id),
    'call:room-invite': ring,
    'call:room-decline': decline,
    'call:recording': (device, room, signal) => {
      if (!room.participants.has(device.id)) return false
      for (const participant of room.participants.values()) if (participant.device !== device) deliver(participant, signed(device, signal))
      return true
    },
    'call:invite': toDevice,
    'call:answer': toDevice,
    'call:ice': toDevice,
    'call:renegotiate': toDevice,
  }

  /** Whoever joins first opens the room; then only those enter whom somebody inside has invited. */
  function join(device: Device, roomId: string): boolean {
    const room = rooms.get(roomId) ?? { id: roomId, participants: new Map(), guests: new Set([device.owner]), rings: new Map() }
    if (!room.guests.has(device.owner)) return false
    rooms.set(roomId, room)
    const before = room.participants.get(device.id)
    before?.stopWaiting()
    const stopWaiting = world.at(world.now() + joinLastsMs, () => drop(room, device.id))
    const participant = { device, joinedAt: before?.joinedAt ?? isoTime(world.stamp()), missed: [], stopWaiting }
    room.participants.set(device.id, participant)
    if (before) deliver(participant, rosterOf(room))
    else {
      answered(room, device)
      tellRoster(room)
    }
    for (const frame of before?.missed ?? []) deliver(participant, frame)
    return true
  }

  function drop(room: Room, deviceId: string): boolean {
    const participant = room.participants.get(deviceId)
    if (!participant) return false
    participant.stopWaiting()
    room.participants.delete(deviceId)
    onGone(room.id, participant.device)
    if (room.participants.size > 0) tellRoster(room)
    else {
      rooms.delete(room.id)
      for (const [tag, { stop }] of room.rings) {
        stop()
        world.push([tag], { type: 'call:cancel', room_id: room.id })
      }
    }
    return true
  }

  function ring(device: Device, room: Room, signal: Frame): boolean {
    const invitee = textOf(signal.to_user_tag) ?? ''
    if (!room.participants.has(device.id) || !world.people.has(invitee)) return false
    room.guests.add(invitee)
    room.rings.get(invitee)?.stop()
    const stop = world.at(world.now() + ringLastsMs, () => {
      room.rings.delete(invitee)
      connections.pushToDevice(device.id, { type: 'call:room-invite-timeout', room_id: room.id, invitee_tag: invitee })
      world.push([invitee], { type: 'call:cancel', room_id: room.id })
    })
    room.rings.set(invitee, { inviter: device, stop })
    const participants = [device, ...devicesIn(room).filter(({ owner }) => owner !== device.owner)].map(described)
    world.push([invitee], { ...signed(device, signal), host_user_tag: device.owner, participants })
    return true
  }

  function decline(device: Device, room: Room, signal: Frame): boolean {
    const inviter = answered(room, device)
    if (inviter) connections.pushToDevice(inviter.id, signed(device, signal))
    return Boolean(inviter)
  }

  /** It stops ringing at the person's other devices. */
  function answered(room: Room, device: Device): Device | undefined {
    const ring = room.rings.get(device.owner)
    ring?.stop()
    room.rings.delete(device.owner)
    for (const other of ring ? devices.ofPerson(device.owner) : []) {
      if (other.id !== device.id) connections.pushToDevice(other.id, { type: 'call:handled', room_id: room.id })
    }
    return ring?.inviter
  }

  function toDevice(device: Device, room: Room, signal: Frame): boolean {
    const target = room.participants.get(textOf(signal.to_device_id) ?? '')
    if (!target || !room.participants.has(device.id)) return false
    deliver(target, signed(device, signal))
    return true
  }

  /** A device that has lost its connection for a moment is still in the call. */
  function deliver({ device, missed }: Participant, frame: Frame): void {
    if (!connections.pushToDevice(device.id, frame) && frame.type !== 'call:roster') missed.push(frame)
  }

  const devicesIn = (room: Room) => [...room.participants.values()].map(({ device }) => device)
  const described = ({ id, owner }: Device) => ({ user_tag: owner, display_name: nameOf(world, owner), device_id: id })
  const signed = (device: Device, signal: Frame): Frame => ({
    ...signal,
    from_user_tag: device.owner,
    from_device_id: device.id,
    from_display_name: nameOf(world, device.owner),
  })
  const rosterOf = ({ id, participants }: Room): Frame => ({
    type: 'call:roster',
    room_id: id,
    participants: [...participants.values()].map(({ device, joinedAt }) => ({ ...described(device), joined_at: joinedAt })),
  })
  function tellRoster(room: Room): void {
    for (const participant of room.participants.values()) deliver(participant, rosterOf(room))
  }

  return {
    /** False for a signal that the sender may not send, or that leads nowhere. */
    hear(device: Device, signal: Frame): boolean {
      const roomId = textOf(signal.room_id) ?? textOf(signal.call_id)
      if (!roomId) return false
      if (signal.type === 'call:join') return join(device, roomId)
      const room = rooms.get(roomId)
      return room ? (handlers[signal.type]?.(device, room, signal) ?? false) : false
    },
    /** Whether this device may hear and speak there: as a participant, or as the one who is about to open the room. */
    mayEnter: (device: Device, roomId: string) => rooms.get(roomId)?.guests.has(device.owner) ?? true,
    devicesIn: (roomId: string): string[] => [...(rooms.get(roomId)?.participants.keys() ?? [])],
  }
}
