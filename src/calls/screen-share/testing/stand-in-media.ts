import { vi } from 'vitest'

/** Node has no media. These do only what the rules of a share look at; real pictures travel in the browser tests. */
class StandInTrack {
  readonly kind: string = 'video'
  enabled = true
  readyState = 'live'
  contentHint = ''
  /** Also those of the copies made of it. */
  readonly copies: StandInTrack[] = []

  stop(): void {
    this.readyState = 'ended'
  }
  clone(): StandInTrack {
    const copy = new StandInTrack()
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
  getVideoTracks = () => this.tracks
  getAudioTracks = () => []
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
  setLocalDescription = async () => undefined
  async setRemoteDescription({ sdp }: { sdp: string }): Promise<void> {
    if (sdp === 'broken') throw new Error('unreadable')
    this.taken.push(sdp)
  }
  addIceCandidate = async ({ candidate }: { candidate: string }) => void this.taken.push(candidate)
  getStats = async () => new Map()
  close = () => undefined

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

/** A captured screen, and the tracks by which the test follows what becomes of it. */
export function standInCapture() {
  const stream = new MediaStream()
  const track: unknown = stream.getVideoTracks()[0]
  if (!(track instanceof StandInTrack)) throw new Error('Call standInMedia() first.')
  return { stream, track }
}
