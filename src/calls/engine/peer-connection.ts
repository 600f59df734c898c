/*
 * Wraps one RTCPeerConnection and turns its callbacks into typed events. The owner starts it as
 * caller, callee or viewer, carries its offers, answers and candidates to the other side, and
 * passes in what comes back. Two state handlers watch the link and lead to tryIceRestart: the
 * caller then makes or repeats an offer, the other side asks for one. The handlers share one timer
 * and one attempt counter, both set back once ICE stands again. The owner must call close in the
 * end, because the statistics timer otherwise runs on.
 */
import { errorMessage } from '~/platform/bridge/errors'
import { Emitter } from './emitter'
import { entriesOf, type LinkStats, measureLink } from './link-stats'
import { preferOpus } from './prefer-opus'

interface PeerConnectionOptions {
  iceServers: RTCIceServer[]
  /** The caller makes every offer: the first, and those that restart a lost link. */
  isCaller: boolean
  /**
   * Absent, zero or negative leaves the sender's parameters as they are.
   */
  videoMaxBitrateKbps?: number
  /** Otherwise the local tracks belong to somebody else, who stops them; this connection only sends them. */
  ownsLocalTracks?: boolean
}

interface PeerConnectionEvents {
  /** Null when the last candidate has been found. */
  'local-ice': [candidate: RTCIceCandidateInit | null]
  'ice-state': [state: RTCIceConnectionState]
  'connection-state': [state: RTCPeerConnectionState]
  /** Once; later tracks join the same stream. */
  'remote-stream': [stream: MediaStream]
  'local-stream': [stream: MediaStream]
  /** An offer to send to the other side. */
  'local-sdp': [offer: RTCSessionDescriptionInit]
  'ice-restart': [restart: { attempt: number; reason: string }]
  /** The link is lost, and only the caller may restart it. */
  'restart-needed': [reason: string]
  'failed-permanent': [reason: string]
  stats: [stats: LinkStats]
}

const statsIntervalMs = 2000

/**
 * One link to another device. It sends no signals: its owner carries offers, answers and candidates, and hands remote
 * candidates in only after a remote description.
 */
export class PeerConnection extends Emitter<PeerConnectionEvents> {
  /**
   * Three attempts for one loss; the next call of tryIceRestart gives up.
   */
  static readonly MAX_ICE_RESTARTS = 3
  /**
   * Serves twice: as the single wait after 'disconnected', and as the pause between attempts while
   * the connection stays 'failed'.
   */
  static readonly DISCONNECTED_GRACE_MS = 5000

  readonly pc: RTCPeerConnection
  readonly isCaller: boolean
  private readonly videoMaxBitrateKbps: number | undefined
  private readonly ownsLocalTracks: boolean
  /**
   * By track kind, 'audio' or 'video'. The replace methods find their sender here, and do nothing
   * where no track of that kind was attached.
   */
  private readonly senders = new Map<string, RTCRtpSender>()
  private localStream: MediaStream | null = null
  private remoteStream: MediaStream | null = null
  private statsTimer: ReturnType<typeof setInterval> | null = null
  /**
   * The byte totals and the time of the last measurement, from which the next one starts.
   */
  private lastBytesSent = 0
  private lastBytesReceived = 0
  private lastStatsAt = 0
  /** Since the link last stood. */
  private iceRestartAttempts = 0
  /**
   * Holds either the single wait or the repeating timer, never both: whoever sets it clears it
   * first.
   */
  private disconnectedGraceTimer: ReturnType<typeof setTimeout> | null = null

  constructor({ iceServers, isCaller, videoMaxBitrateKbps, ownsLocalTracks = true }: PeerConnectionOptions) {
    super()
    this.isCaller = isCaller
    this.videoMaxBitrateKbps = videoMaxBitrateKbps
    this.ownsLocalTracks = ownsLocalTracks
    this.pc = new RTCPeerConnection({ iceServers, bundlePolicy: 'max-bundle', rtcpMuxPolicy: 'require', iceTransportPolicy: 'all' })
    // The browser reports the end of its search with a null or missing candidate; both become null
    // here.
    this.pc.onicecandidate = ({ candidate }) => this.emit('local-ice', candidate?.toJSON() ?? null)
    this.pc.oniceconnectionstatechange = () => this.followIceState(this.pc.iceConnectionState)
    this.pc.onconnectionstatechange = () => this.followState(this.pc.connectionState)
    // A track may arrive without a stream; stream is then undefined, and takeRemoteTrack makes one
    // for it.
    this.pc.ontrack = ({ track, streams: [stream] }) => this.takeRemoteTrack(track, stream)
  }

  async startAsCaller(stream: MediaStream): Promise<void> {
    // The tracks must be attached before the offer is created, or the offer would not describe
    // them.
    this.attachLocalStream(stream)
    await this.createAndEmitOffer({ iceRestart: false })
  }

  /** The first offer comes from the other side. */
  async startAsCallee(stream: MediaStream): Promise<void> {
    this.attachLocalStream(stream)
  }

  /** Receives only. */
  async startAsViewer({ audio = false }: { audio?: boolean } = {}): Promise<void> {
    // Without local tracks, these transceivers are what asks for media. No offer is made here;
    // that stays with the owner.
    this.pc.addTransceiver('video', { direction: 'recvonly' })
    if (audio) this.pc.addTransceiver('audio', { direction: 'recvonly' })
    this.startStatsPolling()
  }

  attachLocalStream(stream: MediaStream): void {
    this.localStream = stream
    for (const track of stream.getTracks()) {
      if (track.kind === 'video') hintDetail(track)
      const sender = this.pc.addTrack(track, stream)
      this.senders.set(track.kind, sender)
      // Not waited for, so attaching stays synchronous. Nothing is left unhandled, as
      // configureVideoSender catches its own failures.
      if (track.kind === 'video') void this.configureVideoSender(sender)
    }
    this.startStatsPolling()
    this.emit('local-stream', stream)
  }

  /** Keeps the picture sharp rather than smooth, within the allowed bitrate. */
  async configureVideoSender(sender: RTCRtpSender): Promise<void> {
    if (!this.videoMaxBitrateKbps || this.videoMaxBitrateKbps < 0) return
    try {
      // setParameters accepts only the object that getParameters has just returned, so that object
      // is changed in place, with an encoding added where it has none.
      const parameters = sender.getParameters()
      if (!parameters.encodings?.length) parameters.encodings = [{}]
      const [encoding] = parameters.encodings
      // The browser counts in bits per second: 2500 kbps becomes 2,500,000.
      if (encoding) encoding.maxBitrate = this.videoMaxBitrateKbps * 1000
      parameters.degradationPreference = 'maintain-resolution'
      await sender.setParameters(parameters)
    } catch (failure) {
      warn('configure video sender failed', failure)
    }
  }

  getLocalStream(): MediaStream | null {
    return this.localStream
  }

  getRemoteStream(): MediaStream | null {
    return this.remoteStream
  }

  /**
   * The reordered offer is both set locally and emitted, so the two sides work from the same text.
   * With iceRestart, the browser puts new ICE credentials into it, which makes both sides look for
   * a path again.
   */
  async createAndEmitOffer({ iceRestart }: { iceRestart: boolean }): Promise<void> {
    const offer = withOpusFirst(await this.pc.createOffer({ iceRestart }))
    await this.pc.setLocalDescription(offer)
    this.emit('local-sdp', offer)
  }

  /** The offer that still waits for its answer, with the candidates found since. */
  get openOffer(): RTCSessionDescriptionInit | undefined {
    const { signalingState, localDescription } = this.pc
    return signalingState === 'have-local-offer' && localDescription ? withOpusFirst(localDescription) : undefined
  }

  /**
   * The order is fixed by WebRTC: an answer can be created only once the remote offer is set. A
   * failure goes to whoever called, who also has to send the returned answer.
   */
  async applyOfferAndAnswer(offer: RTCSessionDescriptionInit): Promise<RTCSessionDescriptionInit> {
    await this.pc.setRemoteDescription(offer)
    const answer = withOpusFirst(await this.pc.createAnswer())
    await this.pc.setLocalDescription(answer)
    return answer
  }

  async applyAnswer(answer: RTCSessionDescriptionInit): Promise<void> {
    await this.pc.setRemoteDescription(answer)
    // Where only the other side had lost the link, no event tells that it stands.
    if (stands(this.pc.iceConnectionState)) this.iceRestartAttempts = 0
  }

  async addRemoteIce(candidate: RTCIceCandidateInit | null): Promise<void> {
    // Null only says that the other side has found its last candidate; there is nothing to add.
    if (!candidate) return
    try {
      await this.pc.addIceCandidate(candidate)
    } catch (failure) {
      // A candidate that can't be added costs only itself; other candidates may still make a path.
      warn('addIceCandidate failed', failure)
    }
  }

  /**
   * Acts on the tracks of the present stream. A track that is put in later brings its own enabled
   * state, so the owner has to mute it again.
   */
  setMicMuted(muted: boolean): void {
    for (const track of this.localStream?.getAudioTracks() ?? []) track.enabled = !muted
  }

  setVideoPaused(paused: boolean): void {
    for (const track of this.localStream?.getVideoTracks() ?? []) track.enabled = !paused
  }

  /**
   * Swaps the track inside the existing sender, so no new offer is needed. Without an audio sender
   * or an audio track it returns before anything is stopped.
   */
  async replaceMic(stream: MediaStream): Promise<void> {
    const sender = this.senders.get('audio')
    const [track] = stream.getAudioTracks()
    if (!sender || !track) return
    if (this.ownsLocalTracks) stopAll(this.localStream?.getAudioTracks())
    await sender.replaceTrack(track)
    this.localStream = stream
    this.emit('local-stream', stream)
  }

  async replaceVideoTrack(stream: MediaStream): Promise<void> {
    const sender = this.senders.get('video')
    const [track] = stream.getVideoTracks()
    if (!sender || !track) return
    if (this.ownsLocalTracks) stopAll(this.localStream?.getVideoTracks())
    // The hint belongs to the track, not to the sender, so a new track needs it again.
    hintDetail(track)
    await sender.replaceTrack(track)
    await this.configureVideoSender(sender)
    this.localStream = stream
    this.emit('local-stream', stream)
  }

  /**
   * The timers end first, so that neither acts on a closed connection. Tracks of another owner go
   * on living.
   */
  close(): void {
    this.stopStatsPolling()
    this.clearDisconnectedGrace()
    if (this.ownsLocalTracks) stopAll(this.localStream?.getTracks())
    this.pc.close()
    this.removeAllListeners()
  }

  /**
   * Counts an attempt and announces it before acting, so 'ice-restart' comes ahead of
   * 'restart-needed' or 'local-sdp'. With three attempts used it ends the timer and reports the
   * loss as permanent. The count stays at three, so further calls give up too, until the link
   * stands again.
   */
  async tryIceRestart(reason: string): Promise<void> {
    if (this.iceRestartAttempts >= PeerConnection.MAX_ICE_RESTARTS) {
      this.clearDisconnectedGrace()
      this.emit('failed-permanent', reason)
      return
    }
    this.iceRestartAttempts += 1
    this.emit('ice-restart', { attempt: this.iceRestartAttempts, reason })
    if (!this.isCaller) {
      this.emit('restart-needed', reason)
      return
    }
    const { openOffer } = this
    if (openOffer) {
      // It may have been lost on its way, and its candidates with it.
      this.emit('local-sdp', openOffer)
      return
    }
    try {
      await this.createAndEmitOffer({ iceRestart: true })
    } catch (failure) {
      // A failed attempt still counts. While the connection stays 'failed', the repeating timer
      // makes the next one.
      warn('ICE restart failed', failure)
    }
  }

  async onRemoteRestartRequest(): Promise<void> {
    if (this.isCaller) await this.tryIceRestart('remote-restart-request')
  }

  /**
   * clearTimeout also ends a timer made by setInterval, as browsers number both from one list; so
   * one method serves both uses.
   */
  clearDisconnectedGrace(): void {
    if (this.disconnectedGraceTimer) clearTimeout(this.disconnectedGraceTimer)
    this.disconnectedGraceTimer = null
  }

  startStatsPolling(): void {
    // Several start methods lead here; a second timer would overwrite the first, which could then
    // no longer be stopped.
    if (this.statsTimer) return
    this.lastStatsAt = Date.now()
    this.statsTimer = setInterval(() => void this.collectStats(), statsIntervalMs)
  }

  stopStatsPolling(): void {
    if (this.statsTimer) clearInterval(this.statsTimer)
    this.statsTimer = null
  }

  async collectStats(): Promise<void> {
    const report = await this.pc.getStats().catch(() => undefined)
    // The old totals stay in place, so after one miss the next measurement covers about 4 s
    // instead of 2.
    if (!report) return
    const before = { sent: this.lastBytesSent, received: this.lastBytesReceived, at: this.lastStatsAt }
    const { stats, totals } = measureLink(entriesOf(report), before, Date.now())
    this.lastBytesSent = totals.sent
    this.lastBytesReceived = totals.received
    this.lastStatsAt = totals.at
    this.emit('stats', stats)
  }

  private followState(state: RTCPeerConnectionState): void {
    this.emit('connection-state', state)
    if (state !== 'failed') return
    // Where the other side is gone, no further event comes.
    this.clearDisconnectedGrace()
    // The ICE handler makes the first attempt at once; this repeats it. A link that stays 'failed'
    // gets attempt 2 after 5 s and 3 after 10 s, and is given up after 15 s.
    this.disconnectedGraceTimer = setInterval(() => {
      // While a restart is under way the state is no longer 'failed', so that turn passes without
      // using up an attempt.
      if (this.pc.connectionState === 'failed') void this.tryIceRestart('failed')
    }, PeerConnection.DISCONNECTED_GRACE_MS)
  }

  private followIceState(state: RTCIceConnectionState): void {
    this.emit('ice-state', state)
    if (stands(state)) {
      this.iceRestartAttempts = 0
      this.clearDisconnectedGrace()
    }
    if (state === 'disconnected') {
      // Such an interruption often heals by itself, so it gets one wait before an attempt is
      // spent. A repeated event starts the wait anew.
      this.clearDisconnectedGrace()
      this.disconnectedGraceTimer = setTimeout(() => {
        // The state may have moved on meanwhile; 'failed', for one, has already made its own
        // attempt.
        if (this.pc.iceConnectionState === 'disconnected') void this.tryIceRestart('disconnected-grace-expired')
      }, PeerConnection.DISCONNECTED_GRACE_MS)
    }
    if (state === 'failed') void this.tryIceRestart('failed')
  }

  private takeRemoteTrack(track: MediaStreamTrack, stream = new MediaStream([track])): void {
    if (!this.remoteStream) {
      this.remoteStream = stream
      this.emit('remote-stream', stream)
    } else if (!this.remoteStream.getTracks().includes(track)) {
      this.remoteStream.addTrack(track)
    }
  }
}

/**
 * 'completed' is 'connected' with the search for paths finished; a link may report either, so both
 * count.
 */
const stands = (state: RTCIceConnectionState) => state === 'connected' || state === 'completed'

const withOpusFirst = ({ type, sdp = '' }: RTCSessionDescriptionInit): RTCSessionDescriptionInit => ({ type, sdp: preferOpus(sdp) })

/** Text and edges matter more on a shared screen than motion. */
function hintDetail(track: MediaStreamTrack): void {
  track.contentHint = 'detail'
}

/**
 * The default lets callers pass the undefined that comes from a missing local stream.
 */
function stopAll(tracks: MediaStreamTrack[] = []): void {
  for (const track of tracks) track.stop()
}

function warn(what: string, failure: unknown): void {
  console.warn(`[voice-call] ${what}`, errorMessage(failure))
}
