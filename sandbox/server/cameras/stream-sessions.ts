import { randomUUID } from 'node:crypto'
import { perWorld } from '../world/per-world'
import type { World } from '../world/world'
import type { ClipName } from './clips'

/** What is behind the address that a player window gets. */
export type StreamContent = { clip: ClipName } | { file: Buffer } | { refusal: string }

interface Session {
  content: StreamContent
  /** Ends each connection that receives the stream. */
  listeners: Set<() => void>
}

/** The streams that desktop hosts have running, by the id in their addresses. */
export const streamSessionsOf = perWorld(createStreamSessions)

function createStreamSessions(world: World) {
  const sessions = new Map<string, Session>()
  function end(id: string): void {
    const session = sessions.get(id)
    sessions.delete(id)
    for (const stop of session?.listeners ?? []) stop()
  }
  world.onEnd(() => {
    for (const id of [...sessions.keys()]) end(id)
  })
  return {
    open(content: StreamContent, id: string = randomUUID()): string {
      sessions.set(id, { content, listeners: new Set() })
      return id
    },
    end,
    contentOf: (id: string): StreamContent => sessions.get(id)?.content ?? { refusal: 'The session has ended.' },
    /**
     * Calls `step` so many times a second, making up for late ones, until the session ends. For a connection that ends
     * before, it answers what stops it.
     */
    run(id: string, perSecond: number, step: () => void, onSessionEnd: () => void): () => void {
      const listeners = sessions.get(id)?.listeners
      const startedAt = performance.now()
      let steps = 0
      const timer = setInterval(() => {
        for (const due = ((performance.now() - startedAt) / 1000) * perSecond; steps < due; steps++) step()
      }, 1000 / perSecond)
      const leave = () => {
        clearInterval(timer)
        listeners?.delete(end)
      }
      const end = () => {
        leave()
        onSessionEnd()
      }
      listeners?.add(end)
      return leave
    },
    load: () => ({
      sessions: sessions.size,
      connections: [...sessions.values()].reduce((sum, { listeners }) => sum + listeners.size, 0),
    }),
  }
}
