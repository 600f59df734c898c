import { vi } from 'vitest'

type Kind = 'audio' | 'video'

/** Node has no media. These do only what the rules of calls and shares look at; real sound and pictures travel in the browser tests. */
class StandInTrack {
  readonly kind: Kind
  enabled = true
  readyState = 'live'
  contentHint = ''
  /** Also those of the copies made of it. */
  readonly copies: StandInTrack[] = []

  constructor(kind: Kind = 'video') {
    this.kind = kind
  }
  stop(): void {
    this.readyState = 'ended'
  }
  clone(): StandInTrack {
    const copy = new StandInTrack(this.kind)
    this.copies.push(copy)
    return copy
  }
}

class StandInStream {
  readonly tracks: StandInTrack[]
  constructor(tracks = [new StandInTrack()]) {
    this.tracks = tracks
  }
  getTracks = () => this.tracks
  getVideoTracks = () => this.tracks.filter(({ kind }) => kind === 'video')
  getAudioTracks = () => this.tracks.filter(({ kind }) => kind === 'audio')
  clone = () => new StandInStream(this.tracks.map((track) => track.clone()))
}

class StandInPeerConnection {
  static all: StandInPeerConnection[] = []
  iceConnectionState = 'new'
  signalingState = 'stable'
  connectionState = 'new'
  iceGatheringState = 'complete'
  localDescription = { type: 'offer', sdp: 'offer' }
  /** What was added, in this order: remote descriptions and candidates. */
  readonly taken: unknown[] = []
  readonly sent: { track: StandInTrack | null }[] = []
  oniceconnectionstatechange?: () => void
  onconnectionstatechange?: () => void
  ontrack?: (event: { track: StandInTrack; streams: StandInStream[] }) => void

  constructor() {
    StandInPeerConnection.all.push(this)
  }
  addTrack(track: StandInTrack) {
    const sender = {
      track,
      getParameters: () => ({}),
      setParameters: async () => undefined,
      replaceTrack: async (next: StandInTrack) => void Object.assign(sender, { track: next }),
    }
    this.sent.push(sender)
    return sender
  }
  addTransceiver = () => undefined
  getTransceivers = () => []
  getSenders = () => this.sent
  getReceivers = () => []
  createOffer = async () => ({ type: 'offer', sdp: 'offer' })
  createAnswer = async () => ({ type: 'answer', sdp: 'answer' })
  async setLocalDescription({ type }: { type: string }): Promise<void> {
    this.signalingState = type === 'offer' ? 'have-local-offer' : 'stable'
  }
  async setRemoteDescription({ sdp }: { sdp: string }): Promise<void> {
    if (sdp === 'broken') throw new Error('unreadable')
    this.signalingState = 'stable'
    this.taken.push(sdp)
  }
  addIceCandidate = async ({ candidate }: { candidate: string }) => void this.taken.push(candidate)
  getStats = async () => new Map()
  close = () => undefined

  /** The other side's voice arrives. */
  speak(): void {
    const track = new StandInTrack('audio')
    this.ontrack?.({ track, streams: [new StandInStream([track])] })
    this.become('connected')
  }

  become(state: string): void {
    this.iceConnectionState = state
    this.connectionState = state
    this.oniceconnectionstatechange?.()
    this.onconnectionstatechange?.()
  }
}

/** For the length of one test. Answers the connections that are made, the first one first. */
export function standInMedia(): StandInPeerConnection[] {
  StandInPeerConnection.all = []
  vi.stubGlobal('RTCPeerConnection', StandInPeerConnection)
  vi.stubGlobal('MediaStream', StandInStream)
  return StandInPeerConnection.all
}

/** A captured screen, and the track by which the test follows what becomes of it. */
export const standInCapture = () => standInSource('video')
export const standInMicrophone = () => standInSource('audio')

function standInSource(kind: Kind) {
  const track = new StandInTrack(kind)
  const stream: unknown = new StandInStream([track])
  if (!(stream instanceof MediaStream)) throw new Error('Call standInMedia() first.')
  return { stream, track }
}
