import { randomBytes, randomUUID } from 'node:crypto'
import { Refusal } from '../refusal'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'
import { answerPublisher, type Publisher } from './publisher'
import { answerReader, offerToReader, type Reader, type ReaderEvents } from './reader'

export type MediaAction = 'whip' | 'whep'

/** Whether a token's holder may publish to or read from a path, asked anew each time. */
type Allows = (action: MediaAction, path: string) => boolean

/** A stream that is offered to a browser which has not asked. */
export interface MediaOffer {
  sdp: string
  accept(answer: string): Promise<void>
  close(): void
}

interface Stream {
  publisher: Publisher
  readers: Set<Reader>
}

/** Takes in what browsers publish and passes it on to those who read it, each stream under a path. */
export const mediaServerOf = perWorld(createMediaServer)

function createMediaServer(world: World) {
  const streams = new Map<string, Stream>()
  const tokens = new Map<string, Allows>()
  /** What was made of each offer, by the id in its address. */
  const sessions = new Map<string, () => void>()
  const listeners: ((path: string, isLive: boolean) => void)[] = []

  function openSession(close: () => void): string {
    const id = randomUUID()
    sessions.set(id, close)
    return id
  }

  function end(path: string): void {
    const stream = streams.get(path)
    streams.delete(path)
    if (!stream) return
    stream.publisher.close()
    for (const reader of stream.readers) reader.close()
    for (const listener of listeners) listener(path, false)
  }

  async function publish(path: string, offer: string) {
    const readers = streams.get(path)?.readers ?? new Set<Reader>()
    const { answer, publisher } = await answerPublisher(offer, {
      received: (kind, packet) => {
        for (const reader of readers) reader.send(kind, packet)
      },
      gone() {
        sessions.delete(session)
        if (streams.get(path)?.publisher === publisher) end(path)
      },
    })
    const session = openSession(() => end(path))
    // Whoever publishes again goes on for those who already listen.
    const before = streams.get(path)
    streams.set(path, { publisher, readers })
    before?.publisher.close()
    if (!before) for (const listener of listeners) listener(path, true)
    return { answer, session }
  }

  /** Lets somebody read who connects by what `connect` makes. */
  async function admit<Made extends { reader: Reader }>(path: string, connect: (events: ReaderEvents) => Promise<Made>) {
    const readers = streams.get(path)?.readers
    if (!readers) throw new Refusal(404, `no stream is available on path '${path}'`)
    const made = await connect({
      needsKeyFrame: () => streams.get(path)?.publisher.askForKeyFrame(),
      gone() {
        sessions.delete(session)
        readers.delete(made.reader)
      },
    })
    readers.add(made.reader)
    const session = openSession(() => made.reader.close())
    return { ...made, session }
  }

  world.onEnd(() => {
    for (const path of [...streams.keys()]) end(path)
  })

  return {
    /** A token for what the rule allows. */
    grant(allows: Allows): string {
      const token = randomBytes(18).toString('base64url')
      tokens.set(token, allows)
      return token
    },
    async exchange(action: MediaAction, path: string, token: string, offer: string) {
      if (!tokens.get(token)?.(action, path)) throw new Refusal(401, 'authentication error')
      if (!/^m=(audio|video) /m.test(offer)) throw new Refusal(400, 'the offer has no media')
      try {
        return await (action === 'whip' ? publish(path, offer) : admit(path, (events) => answerReader(offer, events)))
      } catch (failure) {
        if (failure instanceof Refusal) throw failure
        throw new Refusal(400, `invalid offer: ${failure instanceof Error ? failure.message : failure}`)
      }
    },
    async offer(path: string): Promise<MediaOffer> {
      const { sdp, accept, reader } = await admit(path, offerToReader)
      return { sdp, accept, close: () => reader.close() }
    },
    /** Tells the listener when a stream begins and when it ends. */
    onChange: (listener: (path: string, isLive: boolean) => void) => void listeners.push(listener),
    closeSession: (id: string) => sessions.get(id)?.(),
    /** Ends a stream for its publisher and its readers. */
    end,
    readersOf: (path: string) => streams.get(path)?.readers.size ?? 0,
    load: () => ({ publishers: streams.size, readers: [...streams.values()].reduce((sum, { readers }) => sum + readers.size, 0) }),
  }
}
