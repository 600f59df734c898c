import type { PeerConfig, RTCPeerConnection, RTCRtpCodecParameters } from 'werift'

/** Large, and of use only to who makes a call or watches a picture. */
export const loadWerift = () => import('werift')

export type Kind = 'audio' | 'video'

interface Codecs {
  audio: RTCRtpCodecParameters[]
  video: RTCRtpCodecParameters[]
}

/** Left alone, a peer asks a public server for its address and offers every interface. This one stays on the machine. */
const onThisMachine: Partial<PeerConfig> = {
  iceServers: [],
  iceLite: true,
  iceUseIpv4: false,
  iceUseIpv6: false,
  iceAdditionalHostAddresses: ['127.0.0.1'],
  iceInterfaceAddresses: { udp4: '127.0.0.1' },
}

/** How long a peer has to connect, once there is an answer. */
const connectingLimitMs = 15_000

/** One end of a WebRTC connection to a browser on this machine. */
export async function createPeer(codecs: Codecs): Promise<RTCPeerConnection> {
  const { RTCPeerConnection, useSdesMid } = await loadWerift()
  return new RTCPeerConnection({ ...onThisMachine, codecs, headerExtensions: { audio: [useSdesMid()], video: [useSdesMid()] } })
}

/** The browser's own candidates are names that only a network would resolve; a peer of this kind waits to be found. */
export const withoutCandidates = (sdp: string) => sdp.replace(/^a=(candidate:.*|end-of-candidates)\r?\n/gm, '')

/** Runs the task once, when the other side has left or never came. ICE alone does not notice either. */
export function onGone(peer: RTCPeerConnection, task: () => void): void {
  let isGone = false
  const leave = () => {
    if (isGone) return
    isGone = true
    clearTimeout(limit)
    task()
  }
  const limit = setTimeout(leave, connectingLimitMs).unref()
  for (const transport of peer.dtlsTransports) {
    transport.onStateChange.subscribe((state) => {
      if (state === 'connected') clearTimeout(limit)
      if (state === 'closed' || state === 'failed') leave()
    })
  }
}
