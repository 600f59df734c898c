import type { SendMessageRequest } from '~/platform/bridge/core'
import { Refusal } from '../../../server/refusal'
import type { AskServer } from '../server-requests'
import type { Windows } from '../windows'
import type { History } from './history'

interface WaitingMessage {
  request: SendMessageRequest
  /** When it was sent without an answer; the server may have it all the same. */
  triedAt?: number
}

export type Outbox = ReturnType<typeof createOutbox>

/** Messages written while there was no connection, in the order in which they go out when it returns. */
export function createOutbox(ask: AskServer, history: History, windows: Windows, now: () => number) {
  let waiting: WaitingMessage[] = []
  let flushing: Promise<number> | undefined

  async function send(message: WaitingMessage): Promise<void> {
    if (message.triedAt && (await history.hasMine(message.request, message.triedAt))) return
    message.triedAt = now()
    await ask('POST', '/messages', message.request)
  }

  /** Takes along what is queued meanwhile. What the server refuses stays for the next time; a lost connection ends the run. */
  async function flush(): Promise<number> {
    let sent = 0
    const tried = new Set<WaitingMessage>()
    const next = () => waiting.find((message) => !tried.has(message))
    for (let message = next(); message; message = next()) {
      tried.add(message)
      try {
        await send(message)
      } catch (failure) {
        if (!(failure instanceof Refusal)) break
        message.triedAt = undefined
        continue
      }
      waiting = waiting.filter((other) => other !== message)
      sent += 1
    }
    if (sent) windows.tell('messages:outbox-flushed', { sent, remaining: waiting.length })
    return sent
  }

  return {
    count: () => waiting.length,
    clear(): void {
      waiting = []
    },
    add(request: SendMessageRequest): number {
      waiting.push({ request })
      return waiting.length
    },
    /** Answers how many messages went out. */
    flush(): Promise<number> {
      flushing ??= flush().finally(() => {
        flushing = undefined
      })
      return flushing
    },
  }
}
