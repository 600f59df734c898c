import { exchangeScreenSdp } from '~/calls/engine/media-server/sdp-exchange'
import { WhepReceiver } from '~/calls/engine/media-server/whep-receiver'
import { signalBus } from '~/calls/engine/signal-bus'
import { descriptionOf } from '~/calls/engine/signal-fields'
import { errorMessage } from '~/platform/bridge/errors'
import type { Unsubscribe } from '~/platform/bridge/events'
import type { ReceivedSignal, ScreenShareBridge } from '~/platform/bridge/namespaces/desktop/calls'
import { markScreenActive } from '../session/mark-active'
import { ScreenShareSession } from '../session/screen-share-session'

/** How the picture is had: `push` answers an invitation that the host holds, `join` asks for one, `broadcast` takes it from the media server. */
export type ViewerMode = 'push' | 'join' | 'broadcast'

export interface WatchRequest {
  callId: string
  mode: ViewerMode
  /** For `join`. */
  sharerDeviceId?: string
  /** For `broadcast`. */
  broadcastId?: string
}

export interface WatchState {
  status: 'connecting' | 'active' | 'reconnecting' | 'ended'
  stream: MediaStream | null
  /** Who shares, where the share itself says so. */
  name: string
  /** Why there is nothing to see. */
  errorText: string | null
  /** Nobody has said that it is over: another try may succeed. */
  canRetry: boolean
}

/** Hears nothing more once the watching was stopped. */
interface Watcher {
  report(change: Partial<WatchState>): void
  /** The link to the sharer was there and has ended. */
  onEnded(): void
  /** It ended before there was a link, or without one. */
  onUnavailable(): void
}

const joinIntervalMs = 2500
const joinTimeoutMs = 30_000

const ways = { push: answerPendingInvite, join: joinShare, broadcast: pullBroadcast }

/** Watches until the returned function is called, which also tells the sharer. */
export function watchScreen(request: WatchRequest, watcher: Watcher): Unsubscribe {
  let isOver = false
  const unlessOver =
    <Args extends unknown[]>(act: (...args: Args) => void) =>
    (...args: Args) => {
      if (!isOver) act(...args)
    }
  void markScreenActive(true)
  const stop = ways[request.mode](request, {
    report: unlessOver(watcher.report),
    onEnded: unlessOver(watcher.onEnded),
    onUnavailable: unlessOver(watcher.onUnavailable),
  })
  return () => {
    if (isOver) return
    isOver = true
    stop()
    void markScreenActive(false)
  }
}

function giveUp({ report, onUnavailable }: Watcher, errorText: string, canRetry = false): void {
  report({ status: 'ended', errorText, canRetry })
  onUnavailable()
}

function accept(callId: string, invite: ReceivedSignal, offer: RTCSessionDescriptionInit, watcher: Watcher): ScreenShareSession {
  const { from_device_id, from_user_tag = '', from_display_name, target_kind } = invite
  if (from_display_name) watcher.report({ name: from_display_name })
  const session = new ScreenShareSession({
    call_id: callId,
    role: 'viewer',
    target: from_device_id ? { to_device_id: from_device_id } : { to_user_tag: from_user_tag },
    target_kind: typeof target_kind === 'string' ? target_kind : 'peer',
    initial_offer: offer,
  })
  session.on('remote-stream', (stream) => watcher.report({ stream }))
  session.on('state', (status) => {
    if (status === 'active' || status === 'ended') watcher.report({ status })
  })
  session.on('reconnecting', (isReconnecting) => watcher.report({ status: isReconnecting ? 'reconnecting' : 'active' }))
  session.on('ended', () => watcher.onEnded())
  void session.acceptInvite()
  return session
}

function answerPendingInvite({ callId }: WatchRequest, watcher: Watcher): Unsubscribe {
  let session: ScreenShareSession | undefined
  let isOver = false
  void api.screenShare
    .takePendingInvite(callId)
    .catch(() => null)
    .then((invite) => {
      const offer = descriptionOf(invite?.sdp_offer)
      if (isOver) return
      if (invite && offer) session = accept(callId, invite, offer, watcher)
      else giveUp(watcher, '공유 초대를 찾을 수 없습니다 (만료되었거나 이미 종료됨).')
    })
  return () => {
    isOver = true
    session?.stop()
  }
}

function joinShare({ callId, sharerDeviceId }: WatchRequest, watcher: Watcher): Unsubscribe {
  if (!sharerDeviceId) {
    giveUp(watcher, '공유자 정보를 찾을 수 없습니다.')
    return () => undefined
  }
  let session: ScreenShareSession | undefined
  let hasGivenUp = false

  const unsubscribe = signalBus.subscribe(callId, (signal) => {
    // Whoever knows the share could send these; they count from the sharer only, and from the host, which names no sender.
    if (signal.from_device_id && signal.from_device_id !== sharerDeviceId) return
    if (signal.type === 'screen:offline' || signal.type === 'screen:end') return end('공유가 종료되었거나 응답이 없습니다.')
    const offer = descriptionOf(signal.sdp_offer)
    if (signal.type !== 'screen:invite' || !offer || session || hasGivenUp) return
    stopJoining()
    session = accept(callId, signal, offer, watcher)
  })
  const join = () => void signalBus.send({ type: 'screen:join', call_id: callId, to_device_id: sharerDeviceId }).catch(() => undefined)
  const limit = setTimeout(() => end('공유자가 응답하지 않습니다. 공유가 종료되었을 수 있습니다.'), joinTimeoutMs)
  const repeating = setInterval(join, joinIntervalMs)
  join()

  function stopJoining(): void {
    clearInterval(repeating)
    clearTimeout(limit)
  }
  /** A session says by itself that it has ended. */
  function end(errorText: string): void {
    stopJoining()
    if (session) watcher.report({ status: 'ended', errorText })
    else if (!hasGivenUp) giveUp(watcher, errorText)
    hasGivenUp = true
  }
  return () => {
    stopJoining()
    unsubscribe()
    session?.stop()
  }
}

function pullBroadcast({ broadcastId }: WatchRequest, watcher: Watcher): Unsubscribe {
  if (!broadcastId) {
    giveUp(watcher, '방송 정보를 찾을 수 없습니다.')
    return () => undefined
  }
  let receiver: WhepReceiver | undefined
  let isOver = false

  async function start(id: string): Promise<void> {
    const found = await findBroadcast(id)
    if (isOver) return
    if (found.name) watcher.report({ name: found.name })
    if (!found.broadcast) return giveUp(watcher, found.errorText, found.canRetry)
    const { whep_url, ice_servers } = found.broadcast
    receiver = new WhepReceiver({
      url: whep_url,
      iceServers: ice_servers,
      exchange: exchangeScreenSdp,
      onStream: (stream) => watcher.report({ stream }),
      onConnected: () => watcher.report({ status: 'active' }),
      onError: async (failure) => {
        const { errorText = failure.message, canRetry = true } = await findBroadcast(id)
        void receiver?.destroy()
        giveUp(watcher, errorText, canRetry)
      },
    })
  }
  void start(broadcastId)
  return () => {
    isOver = true
    void receiver?.destroy()
  }
}

type Broadcast = NonNullable<Awaited<ReturnType<ScreenShareBridge['getBroadcast']>>['data']>
type Found = { name?: string } & (
  | { broadcast: Broadcast; errorText?: undefined; canRetry?: undefined }
  | { broadcast?: undefined; errorText: string; canRetry: boolean }
)

/** The presentation, or why it can't be watched. That it has ended is said by the server alone. */
async function findBroadcast(id: string): Promise<Found> {
  try {
    const { ok, data, error: refusal } = await api.screenShare.getBroadcast(id)
    const error = refusal ?? ''
    const name = data?.sharer_name
    if (data?.status === 'ended' || /410|ended/i.test(error)) return { name, errorText: '발표가 종료되었습니다.', canRetry: false }
    if (error.includes('403')) return { errorText: '이 발표를 볼 권한이 없습니다.', canRetry: false }
    return ok && data ? { name, broadcast: data } : { errorText: error || '시청 정보를 가져올 수 없습니다.', canRetry: true }
  } catch (failure) {
    return { errorText: errorMessage(failure), canRetry: true }
  }
}
