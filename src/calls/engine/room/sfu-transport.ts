/*
 * Runs one publisher for this device's microphone and one receiver for each participant, and
 * rebuilds whichever fails. publish and subscribe each make one try; an error leads to
 * retryPublish or retrySub, which destroys the old link, counts the failure and sets a timer for
 * the next try. Each link has its own count and timer, so one participant's trouble doesn't slow
 * the others. The closed flags stop work that is still under way when the room or a participant
 * goes.
 */
import { errorMessage } from '~/platform/bridge/errors'
import type { VoiceMediaConfig } from '~/platform/bridge/namespaces/desktop/calls'
import { Emitter } from '../emitter'
import { exchangeSdp } from '../media-server/sdp-exchange'
import { WhepReceiver } from '../media-server/whep-receiver'
import { WhipPublisher } from '../media-server/whip-publisher'
import type { CallTransport, TransportContext, TransportEvents } from './call-transport'
import { fetchVoicePath, mediaRetryAfterMs, mediaRetryLimit, whepUrl, whipUrl } from './media-config'
import { type CallParticipant, peerKey } from './participants'

type Timer = ReturnType<typeof setTimeout>

interface Subscription {
  entry: CallParticipant
  /**
   * Null while the path is first fetched and between a failure and the next receiver.
   */
  sub: WhepReceiver | null
  /** Since it last stood. */
  failures: number
  retryTimer?: Timer
  /**
   * Callbacks and fetches hold on to the record, so they can see that it is over even after the
   * key was added again with a new one.
   */
  closed: boolean
}

/** Sends this device's voice to the media server once, and receives each other participant's from there. */
export class SfuTransport extends Emitter<TransportEvents> implements CallTransport {
  private readonly context: TransportContext
  private readonly config: VoiceMediaConfig
  private readonly subs = new Map<string, Subscription>()
  private publisher: WhipPublisher | null = null
  private pubFailures = 0
  private pubRetryTimer?: Timer
  private localStream: MediaStream | null = null
  private closed = false

  constructor(context: TransportContext, config: VoiceMediaConfig) {
    super()
    this.context = context
    this.config = config
  }

  start(microphone: MediaStream): void {
    this.localStream = microphone
    this.publish()
  }

  addPeer(entry: CallParticipant): void {
    const key = peerKey(entry)
    if (this.subs.has(key)) return
    // Stored before subscribe, which looks the record up by key.
    this.subs.set(key, { entry, sub: null, failures: 0, closed: false })
    this.emit('peer-added', { key, entry })
    void this.subscribe(key)
  }

  removePeer(key: string): void {
    const record = this.subs.get(key)
    if (!record) return
    end(record)
    this.subs.delete(key)
    this.emit('peer-removed', { key })
  }

  /** Devices have nothing to tell each other here. */
  async handleSignal(): Promise<void> {}

  /** The room switches the microphone's tracks, and those are what is published. */
  setMicMuted(): void {}

  async replaceMic(microphone: MediaStream): Promise<void> {
    this.localStream = microphone
    const [track] = microphone.getAudioTracks()
    // A publisher that can't take it has failed, and the next one is given the new microphone.
    if (track) await this.publisher?.replaceAudioTrack(track).catch(() => undefined)
  }

  close(): void {
    // Set first: a late error from the publisher then sets no new timer.
    this.closed = true
    clearTimeout(this.pubRetryTimer)
    void this.publisher?.destroy()
    this.publisher = null
    for (const record of this.subs.values()) end(record)
    this.subs.clear()
    this.removeAllListeners()
  }

  private publish(): void {
    if (this.closed || !this.localStream) return
    const { whip_base, pub_path, pub_token, ice_servers = [] } = this.config
    // A missing setting is told at once and not tried again, as the transport keeps the same
    // config throughout.
    if (!whip_base || !pub_path || !pub_token) {
      this.emit('error', 'SFU 발행 구성 누락')
      return
    }
    this.publisher = new WhipPublisher({
      stream: new MediaStream(this.localStream.getAudioTracks()),
      url: whipUrl(whip_base, pub_path, pub_token),
      iceServers: ice_servers,
      exchange: exchangeSdp,
      // The next try sends the same microphone.
      ownsLocalTracks: false,
      onConnected: () => {
        // Only a failure that was told is taken back: after two failures nothing is sent, after
        // four the null is.
        if (this.pubFailures > mediaRetryLimit) this.emit('error', null)
        this.pubFailures = 0
      },
      onError: () => this.retryPublish(),
    })
  }

  private retryPublish(): void {
    if (this.closed) return
    void this.publisher?.destroy()
    this.publisher = null
    this.pubFailures += 1
    // Equality tells it once: failures 1 to 3 wait two seconds each in silence, the 4th reports
    // and waits ten, the 5th only waits ten.
    if (this.pubFailures === mediaRetryLimit + 1) this.emit('error', 'SFU 발행 연결 실패')
    clearTimeout(this.pubRetryTimer)
    this.pubRetryTimer = setTimeout(() => this.publish(), mediaRetryAfterMs(this.pubFailures))
  }

  private async subscribe(key: string): Promise<void> {
    const record = this.subs.get(key)
    if (!record) return
    const { whip_base, sub_token, ice_servers = [] } = this.config
    if (!whip_base || !sub_token) {
      this.emit('peer-state', { key, state: 'failed' })
      return
    }
    const { entry } = record
    try {
      const path = await fetchVoicePath(this.context.room_id, entry.user_tag, entry.device_id)
      // The participant may have left during the fetch; a receiver made now would be destroyed by
      // nobody.
      if (record.closed) return
      record.sub = new WhepReceiver({
        url: whepUrl(whip_base, path, sub_token),
        iceServers: ice_servers,
        exchange: exchangeSdp,
        onStream: (stream) => this.emit('peer-stream', { key, entry, stream }),
        onConnected: () => {
          // The next break starts again with a wait of two seconds.
          record.failures = 0
          this.emit('peer-state', { key, state: 'connected' })
        },
        onError: () => this.retrySub(key, record),
      })
    } catch (failure) {
      console.warn('[sfu] subscribe failed', key, errorMessage(failure))
      // A path that couldn't be fetched counts like a broken link.
      this.retrySub(key, record)
    }
  }

  private retrySub(key: string, record: Subscription): void {
    if (record.closed) return
    void record.sub?.destroy()
    record.sub = null
    record.failures += 1
    // Once told, a failure stands until the link does.
    if (record.failures <= mediaRetryLimit + 1) {
      // Failures 1 to 3 give "connecting", the 4th "failed", and later ones nothing.
      this.emit('peer-state', { key, state: record.failures > mediaRetryLimit ? 'failed' : 'connecting' })
    }
    clearTimeout(record.retryTimer)
    record.retryTimer = setTimeout(() => void this.subscribe(key), mediaRetryAfterMs(record.failures))
  }
}

function end(record: Subscription): void {
  // Set before destroy, so an error raised on the way out is ignored by retrySub.
  record.closed = true
  clearTimeout(record.retryTimer)
  void record.sub?.destroy()
}
