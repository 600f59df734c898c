import type { Signal } from '~/platform/bridge/namespaces/desktop/calls'
import type { AskServer } from './server-requests'

/** Sends signals one after the other, since an offer must not be overtaken by its candidates. */
export function createSignalLine(ask: AskServer, path: string) {
  let last: Promise<unknown> = Promise.resolve()
  return {
    async send(signal: Signal): Promise<{ ok: boolean }> {
      const sending = last.then(() => ask('POST', path, signal))
      last = sending.catch(() => undefined)
      const answer = await sending.catch(() => undefined)
      return { ok: answer?.ok === true }
    },
    /** Settles when everything has arrived that was sent so far. */
    settled: () => last,
  }
}
