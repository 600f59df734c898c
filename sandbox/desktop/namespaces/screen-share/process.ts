/*
 * Carries screen-share signals between the server and the windows, and passes broadcast requests
 * on. An invite for a display may come before its viewer exists, so it is kept by call id together
 * with the candidates that follow. Once the viewer takes the invite, later candidates go straight
 * to the windows.
 */
import type { ScreenShareBridge, Signal } from '~/platform/bridge/namespaces/desktop/calls'
import { Refusal } from '../../../server/refusal'
import { type Fields, fieldsOf, textOf } from '../../../server/request-fields'
import type { Desktop } from '../../process/desktop'
import { exchangeWithMediaServer } from '../../process/media-exchange'
import { createSignalLine } from '../../process/signals'

type CreateRequest = Parameters<ScreenShareBridge['createBroadcast']>[0]

interface KeptInvite {
  invite: Fields
  /** Candidates for a viewer that is not there yet. */
  held: Fields[]
}

const pathOf = (id: string) => `/screens/presentations/${encodeURIComponent(id)}`

/** Shared screens between installations. */
export function members({ ask, keychain, onFrame, windows }: Desktop) {
  const line = createSignalLine(ask, '/screens/signals')
  /** What a meeting room is to show, by call, until its viewer takes it. */
  const invites = new Map<string, KeptInvite>()
  const tell = (signal: Fields) => windows.tell('screenShare.onSignal', signal)

  onFrame((frame) => {
    const type = textOf(frame.type) ?? ''
    const callId = textOf(frame.call_id) ?? ''
    if (!type.startsWith('screen:')) return
    const waiting = invites.get(callId)
    // While an invite waits, its candidates are held back instead of told, as no viewer could use
    // them yet.
    if (type === 'screen:ice' && waiting) return void waiting.held.push(frame)
    if (type === 'screen:invite' && frame.target_kind === 'display') invites.set(callId, { invite: frame, held: [] })
    // The held candidates go with the invite, so a call that ended before its viewer came leaves
    // nothing to take. The windows are still told.
    if (type === 'screen:cancel' || type === 'screen:end') invites.delete(callId)
    tell(frame)
  })

  return {
    sendSignal: (signal: Signal) => line.send(signal),
    // Hands out an invite once; a second take gets null. With two candidates held, the caller gets
    // the invite first, and both follow as signals in the order they came.
    takePendingInvite(callId: string) {
      const waiting = invites.get(callId)
      invites.delete(callId)
      // The viewer listens as soon as it has the answer.
      setImmediate(() => waiting?.held.forEach(tell))
      return waiting?.invite ?? null
    },
    sdpExchange: (url: string, sdp: string) => exchangeWithMediaServer(keychain, url, sdp),
    selfInfo: () => ({ device_id: textOf(fieldsOf(keychain.get('auth:device')).device_id) ?? '', user_tag: keychain.session()?.me ?? '' }),
    setActive: () => undefined,
    listDisplays: () => ask('GET', '/screens/displays'),
    createBroadcast: (request: CreateRequest) => answered(ask('POST', '/screens/presentations', request)),
    getBroadcast: (id: string) => answered(ask('GET', pathOf(id))),
    getBroadcastViewers: (id: string) => answered(ask('GET', `${pathOf(id)}/viewers`)),
    endBroadcast: (id: string) => ask('DELETE', pathOf(id)),
    endCard: (id: string) => ask('DELETE', `/screens/cards/${encodeURIComponent(id)}`),
  }
}

/**
 * Turns a server's refusal into a value, such as `{ ok: false, error: '404 …' }`. Other failures
 * are thrown on, so a fault in the program doesn't pass for an answer. The `end` calls don't go
 * through here and reject on a refusal.
 */
async function answered(asking: Promise<Fields>) {
  try {
    return { ok: true, data: await asking, error: null }
  } catch (failure) {
    if (!(failure instanceof Refusal)) throw failure
    return { ok: false, error: `${failure.status} ${failure.message}` }
  }
}
