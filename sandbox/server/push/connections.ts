import type { WebSocket } from '@fastify/websocket'
import type { Devices } from '../devices'
import { fieldsOf, textOf, textsOf } from '../request-fields'
import { isoTime } from '../world/iso-time'
import type { Push, World } from '../world/world'

interface Connection {
  socket: WebSocket
  person: string
  deviceId: string
  /** Whose coming and going this connection wants to hear of. */
  watches: Set<string>
}

/** What a test can do to the connections of one person, or of everybody when none is named. */
interface ConnectionSwitches {
  close(person: string | undefined, code: number | undefined, reason?: string): void
  /** While held, frames wait; they arrive in their order once released. */
  hold(person: string | undefined): void
  /** While barred, new connections are cut at once. */
  bar(person: string | undefined): void
  /** Ends holding and barring. */
  release(): void
}

export interface Connections extends ConnectionSwitches {
  push: Push
  /** Sends a frame to one device of a person, and to none of their others. False when it is not connected. */
  pushToDevice(deviceId: string, frame: Parameters<Push>[1]): boolean
  /** Tells the listener of every push, also to people who are not connected. */
  onPush(listener: Push): void
  accept(socket: WebSocket): void
  isOnline(tag: string): boolean
  isDeviceOnline(deviceId: string): boolean
}

/** The device's token is unknown or has expired; the client waits a while before it tries again. */
export const closeUnauthorized = 4001

/** The open sockets: greets them, brings frames to people's devices, and tells who is there. */
export function createConnections(world: () => World, devices: () => Devices): Connections {
  const connections = new Set<Connection>()
  const held = new Set<string | undefined>()
  const barred = new Set<string | undefined>()
  const listeners: Push[] = []
  let waiting: { connection: Connection; text: string }[] = []

  const concerns = (names: Set<string | undefined>, person: string) => names.has(undefined) || names.has(person)
  const ofPerson = (person?: string) => [...connections].filter((connection) => person === undefined || connection.person === person)

  function send(connection: Connection, frame: object): void {
    const text = JSON.stringify(frame)
    if (concerns(held, connection.person)) waiting.push({ connection, text })
    else connection.socket.send(text)
  }

  function presenceOf(tag: string) {
    return { user_tag: tag, online: isOnline(tag), last_seen_at: isoTime(world().people.get(tag)?.lastSeenAt) }
  }

  function isOnline(tag: string): boolean {
    return ofPerson(tag).length > 0
  }

  function tellPresence(tag: string): void {
    for (const connection of connections) {
      if (connection.watches.has(tag)) send(connection, { type: 'presence', ...presenceOf(tag) })
    }
  }

  function greet(socket: WebSocket, token: string): Connection | undefined {
    const device = devices().byToken(token)
    if (!device) {
      socket.close(closeUnauthorized, 'unauthorized')
      return undefined
    }
    if (concerns(barred, device.owner)) {
      socket.terminate()
      return undefined
    }
    const wasOnline = isOnline(device.owner)
    const connection: Connection = { socket, person: device.owner, deviceId: device.id, watches: new Set() }
    connections.add(connection)
    const subscriptions = [...world().channels.values()].filter((channel) => channel.members.has(device.owner))
    send(connection, { type: 'welcome', subscriptions: subscriptions.map((channel) => ({ channel_slug: channel.slug })) })
    if (!wasOnline) tellPresence(device.owner)
    return connection
  }

  function handle(connection: Connection, type: string, tags: string[], ts: unknown): void {
    if (type === 'ping') send(connection, { type: 'pong', ts })
    if (type === 'presence:unsubscribe') for (const tag of tags) connection.watches.delete(tag)
    if (type === 'presence:subscribe') for (const tag of tags) connection.watches.add(tag)
    if (type === 'presence:subscribe' || type === 'presence:query') {
      send(connection, { type: 'presence:snapshot', presence: tags.map(presenceOf) })
    }
  }

  return {
    isOnline,
    isDeviceOnline: (deviceId) => [...connections].some((connection) => connection.deviceId === deviceId),
    push(tags, frame, exceptDevice) {
      const people = new Set(tags)
      for (const tag of people) for (const connection of ofPerson(tag)) if (connection.deviceId !== exceptDevice) send(connection, frame)
      for (const listener of listeners) listener(people, frame)
    },
    pushToDevice(deviceId, frame) {
      const ofDevice = [...connections].filter((connection) => connection.deviceId === deviceId)
      for (const connection of ofDevice) send(connection, frame)
      return ofDevice.length > 0
    },
    onPush: (listener) => void listeners.push(listener),
    accept(socket) {
      let connection: Connection | undefined
      socket.on('message', (data) => {
        const frame = readFrame(String(data))
        const type = textOf(frame.type) ?? ''
        if (connection) handle(connection, type, textsOf(frame.tags), frame.ts)
        else if (type === 'hello') connection = greet(socket, textOf(frame.token) ?? '')
      })
      socket.on('close', () => {
        if (!connection) return
        connections.delete(connection)
        const person = world().people.get(connection.person)
        if (person) person.lastSeenAt = world().now()
        if (!isOnline(connection.person)) tellPresence(connection.person)
      })
    },
    close(person, code, reason) {
      for (const { socket } of ofPerson(person)) {
        if (code === undefined) socket.terminate()
        else socket.close(code, reason)
      }
    },
    hold: (person) => void held.add(person),
    bar: (person) => void barred.add(person),
    release() {
      held.clear()
      barred.clear()
      const due = waiting
      waiting = []
      for (const { connection, text } of due) connection.socket.send(text)
    },
  }
}

function readFrame(text: string) {
  try {
    return fieldsOf(JSON.parse(text))
  } catch {
    return {}
  }
}
