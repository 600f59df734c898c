/*
 * Lets a browser watch a running camera stream as WebSocket messages, multipart JPEGs, an HLS
 * playlist or one long MP4, and hands out recorded files. Routes ask the world's stream sessions
 * what an id stands for, then load that clip. The WebSocket, JPEG and long MP4 routes let
 * sessions.run pace their sending, and call the function it returns once the connection closes.
 * The playlist starts no run: it counts its parts from one clock that all viewers share.
 */
import type { FastifyReply } from 'fastify'
import type { WebSocket } from 'ws'
import { type Clip, clipOf } from '../../cameras/clips'
import { type FragmentedClip, fragmentClip } from '../../cameras/packing'
import { type StreamContent, streamSessionsOf } from '../../cameras/stream-sessions'
import { officeOf } from '../../company/office'
import type { Context } from '../../context'
import { Refusal } from '../../refusal'
import { defineSwitch } from '../../trouble/switch'

/**
 * Only the part route fills number; it arrives as text and is converted there.
 */
interface StreamRequest {
  Params: { id: string; number: string }
}

/** How many camera streams all desktop hosts have running, and how many connections receive them. */
export const cameraLoad = defineSwitch<void, { sessions: number; connections: number }>('cameras/load')

/** The code with which the host ends a stream for good. */
const streamEnded = 4000
/** A player finds this many parts in the list, the last ones. */
const listedParts = 3

/** Where a desktop host's player windows find the streams it has started for them. */
export function routes({ app, world, introduce, onSwitch }: Context): void {
  const sessions = streamSessionsOf(world)
  onSwitch(cameraLoad, () => sessions.load())
  introduce('Cameras', () => {
    const [login] = officeOf(world).flatMap(({ camera, ip }) =>
      camera ? [`${ip} opens to "${camera.username}" with "${camera.password}"`] : [],
    )
    return login ?? 'none'
  })

  // Keyed by clip name, so streams that show the same clip share one set of fragments.
  const fragmented = new Map<string, Promise<FragmentedClip>>()
  // Zero for part numbers: players that ask at the same moment are given the same list, whenever
  // their streams began.
  const startedAt = performance.now()

  async function clipAt(id: string): Promise<Clip> {
    return clipOf(clipNameOf(sessions.contentOf(id)))
  }
  async function fragmentsAt(id: string): Promise<FragmentedClip> {
    const name = clipNameOf(sessions.contentOf(id))
    // The promise itself is stored, with no await between get and set, so requests that come while
    // a clip is being cut wait for the same work.
    const fragments = fragmented.get(name) ?? clipOf(name).then(fragmentClip)
    fragmented.set(name, fragments)
    return fragments
  }

  app.get<StreamRequest>('/cameras/:id/live', { websocket: true }, async (socket, request) => {
    const { id } = request.params
    // Browsers let any page open a WebSocket to any host, so the origin has to be compared here.
    if (request.headers.origin !== `http://${request.host}`) return socket.terminate()
    const content = sessions.contentOf(id)
    // The socket is already open, so a refusal can't be an HTTP status and travels as the close
    // reason instead.
    if (!('clip' in content)) return socket.close(streamEnded, 'refusal' in content ? content.refusal : '')
    const clip = await clipOf(content.clip)
    // Closing the socket in the last argument fires 'close' as well, so stop is also called after
    // the session is over.
    const stop = sessions.run(id, clip.fps, pictureSender(socket, clip), () => socket.close(streamEnded, 'The session has ended.'))
    socket.on('close', stop)
  })

  app.get<StreamRequest>('/cameras/:id/mjpeg', async (request, reply) => {
    const { id } = request.params
    const { pictures, fps } = await clipAt(id)
    const raw = begin(reply, 'multipart/x-mixed-replace; boundary=picture')
    let place = 0
    const send = () => {
      // The remainder starts the clip again after its last picture. A clip without pictures gives
      // no index, and an empty part goes out.
      const picture = pictures[place++ % pictures.length]?.bytes ?? Buffer.of()
      raw.write(`--picture\r\nContent-Type: image/jpeg\r\nContent-Length: ${picture.length}\r\n\r\n`)
      raw.write(picture)
      raw.write('\r\n')
    }
    raw.on(
      'close',
      sessions.run(id, fps, send, () => raw.end()),
    )
  })

  app.get<StreamRequest>('/cameras/:id/stream.m3u8', async (request, reply) => {
    const fragments = await fragmentsAt(request.params.id)
    const seconds = fragments.secondsOf(0)
    // With parts of 2 seconds, 61 seconds after the start give floor(30.5) = 30, so parts 30, 31
    // and 32 are listed.
    const first = Math.floor((performance.now() - startedAt) / 1000 / seconds)
    const parts = Array.from({ length: listedParts }, (_, place) => first + place)
    // The target duration must be a whole number, hence the rounding up. No end marker is written,
    // so a player keeps asking for the list.
    const lines = [
      '#EXTM3U',
      '#EXT-X-VERSION:7',
      `#EXT-X-TARGETDURATION:${Math.ceil(seconds)}`,
      `#EXT-X-MEDIA-SEQUENCE:${first}`,
      '#EXT-X-INDEPENDENT-SEGMENTS',
      '#EXT-X-MAP:URI="head.mp4"',
      ...parts.flatMap((number) => [`#EXTINF:${fragments.secondsOf(number).toFixed(3)},`, `part-${number}.m4s`]),
    ]
    return reply
      .type('application/vnd.apple.mpegurl')
      .header('cache-control', 'no-store')
      .send(`${lines.join('\n')}\n`)
  })
  app.get<StreamRequest>('/cameras/:id/head.mp4', async (request, reply) =>
    reply.type('video/mp4').send((await fragmentsAt(request.params.id)).head),
  )
  app.get<StreamRequest>('/cameras/:id/part-:number.m4s', async (request, reply) =>
    reply.type('video/mp4').send((await fragmentsAt(request.params.id)).part(Number(request.params.number))),
  )

  app.get<StreamRequest>('/cameras/:id/stream.mp4', async (request, reply) => {
    const { id } = request.params
    const fragments = await fragmentsAt(id)
    const raw = begin(reply, 'video/mp4')
    raw.write(fragments.head)
    // The first part goes out at once, so the timed sending begins with part 1. Parts of 2 seconds
    // make the rate 0.5 a second.
    raw.write(fragments.part(0))
    let number = 1
    const send = () => void raw.write(fragments.part(number++))
    raw.on(
      'close',
      sessions.run(id, 1 / fragments.secondsOf(0), send, () => raw.end()),
    )
  })

  app.get<StreamRequest>('/cameras/:id/file.mp4', async (request, reply) => {
    const content = sessions.contentOf(request.params.id)
    if (!('file' in content)) throw new Refusal(404, 'There is no such file.')
    return reply.type('video/mp4').send(content.file)
  })
}

function clipNameOf(content: StreamContent) {
  if ('clip' in content) return content.clip
  throw new Refusal(404, 'refusal' in content ? content.refusal : 'The session has no stream.')
}

/** An answer without an end. */
function begin(reply: FastifyReply, type: string) {
  // After this Fastify sends nothing itself, so status and headers are written to the raw
  // response, and the caller has to end it.
  reply.hijack()
  reply.raw.writeHead(200, { 'content-type': type, 'cache-control': 'no-store' })
  return reply.raw
}

/** Sends the next picture with each call. Messages end anywhere, as they do behind a transcoder. */
function pictureSender(socket: WebSocket, { pictures }: Clip): () => void {
  let place = 0
  let rest = Buffer.alloc(0)
  return () => {
    const picture = pictures[place % pictures.length]?.bytes ?? Buffer.of()
    place += 1
    const waiting = Buffer.concat([rest, picture])
    // Holds back 1 byte at the first call, 2 at the second, and none at the 23rd. Pictures of 1000
    // and 800 bytes go out as 999, then 1 + 798 bytes, with 2 kept. A receiver must find the
    // picture borders itself.
    const end = waiting.length - (place % 23)
    socket.send(waiting.subarray(0, end))
    rest = waiting.subarray(end)
  }
}
