/*
 * Takes in the media of one sending browser over WebRTC: it answers the browser's offer, hands on
 * the RTP packets of its tracks through `received`, and gives back a handle for key frames and
 * closing. `sources` ties this together: the subscription fills it, and both the bitrate timer and
 * the key frame request walk it later. The subscription has to stand before the offer is applied,
 * or the lines which that offer brings would be missed.
 */
import type { RTCRtpTransceiver } from 'werift'
import { createPeer, type Kind, loadWerift, onGone, withoutCandidates } from './peer'

export interface Publisher {
  askForKeyFrame(): void
  close(): void
}

interface PublisherEvents {
  received(kind: Kind, packet: Buffer): void
  gone(): void
}

/** What a browser may send at most; without being told, it would keep to a small picture. */
const allowedBitrate = { mantissa: 250_000, exponent: 5 }

/** Answers a browser that sends sound, a picture or both. */
export async function answerPublisher(offer: string, { received, gone }: PublisherEvents) {
  const { useOPUS, useVP8 } = await loadWerift()
  const peer = await createPeer({ audio: [useOPUS()], video: [useVP8()] })
  const sources: RTCRtpTransceiver[] = []
  peer.onRemoteTransceiverAdded.subscribe((transceiver) => {
    sources.push(transceiver)
    transceiver.onTrack.subscribe((track) => {
      track.onReceiveRtp.subscribe((packet) => {
        // They are numbered for this connection, not for the readers'.
        packet.header.extensions = []
        received(track.kind === 'video' ? 'video' : 'audio', packet.serialize())
      })
    })
  })
  await peer.setRemoteDescription({ type: 'offer', sdp: withoutCandidates(offer) })
  await peer.setLocalDescription(await peer.createAnswer())

  // Lines without an `ssrc` or a connected transport are passed over, so a line that is not ready
  // yet gets its turn at a later tick.
  const allowing = setInterval(() => void allowBitrate(sources), 1000)
  const close = () => {
    clearInterval(allowing)
    void peer.close()
  }
  // A browser that leaves by itself must stop the timer too, or it would run on for a closed
  // connection.
  onGone(peer, () => {
    close()
    gone()
  })
  const publisher: Publisher = {
    askForKeyFrame() {
      for (const { receiver, kind } of sources) {
        if (kind === 'video' && receiver.track.ssrc) void receiver.sendRtcpPLI(receiver.track.ssrc)
      }
    },
    close,
  }
  return { answer: peer.localDescription?.sdp ?? '', publisher }
}

async function allowBitrate(sources: RTCRtpTransceiver[]): Promise<void> {
  const { ReceiverEstimatedMaxBitrate, RtcpPayloadSpecificFeedback } = await loadWerift()
  for (const { receiver, kind } of sources) {
    const { ssrc } = receiver.track
    if (kind !== 'video' || !ssrc || receiver.transport.state !== 'connected') continue
    // The limit is mantissa times two to the exponent: 250,000 × 2^5 = 8,000,000 bits per second.
    const feedback = new ReceiverEstimatedMaxBitrate({
      senderSsrc: receiver.rtcpSsrc,
      mediaSsrc: 0,
      ssrcNum: 1,
      brExp: allowedBitrate.exponent,
      brMantissa: allowedBitrate.mantissa,
      ssrcFeedbacks: [ssrc],
    })
    await receiver.transport.sendRtcp([new RtcpPayloadSpecificFeedback({ feedback })])
  }
}
