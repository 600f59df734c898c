import type { RTCPeerConnection, RTCRtpCodecParameters, RTCRtpSender } from 'werift'
import { createPeer, type Kind, loadWerift, onGone, withoutCandidates } from './peer'

export interface Reader {
  /** An RTP packet, as it was received or made; numbers and times are fitted to this reader. */
  send(kind: Kind, packet: Buffer): void
  close(): void
}

export interface ReaderEvents {
  /** The reader can't show anything before the next whole picture. */
  needsKeyFrame(): void
  gone(): void
}

/** Answers a browser that wants to receive sound and a picture. */
export async function answerReader(offer: string, { needsKeyFrame, gone }: ReaderEvents, video?: RTCRtpCodecParameters) {
  const { useOPUS, useVP8 } = await loadWerift()
  const peer = await createPeer({ audio: [useOPUS()], video: [video ?? useVP8()] })
  await peer.setRemoteDescription({ type: 'offer', sdp: withoutCandidates(offer) })
  // A line that will stay silent is offered too: without it the browser would not join the lines to one connection.
  for (const transceiver of peer.getTransceivers()) transceiver.setDirection('sendonly')
  await peer.setLocalDescription(await peer.createAnswer())
  return { answer: peer.localDescription?.sdp ?? '', reader: readerOf(peer, { needsKeyFrame, gone }) }
}

/** Offers a picture to a browser that has not asked for it. */
export async function offerToReader(events: ReaderEvents) {
  const { useOPUS, useVP8 } = await loadWerift()
  const peer = await createPeer({ audio: [useOPUS()], video: [useVP8()] })
  peer.addTransceiver('video', { direction: 'sendonly' })
  await peer.setLocalDescription(await peer.createOffer())
  return {
    sdp: peer.localDescription?.sdp ?? '',
    accept: (sdp: string) => peer.setRemoteDescription({ type: 'answer', sdp: withoutCandidates(sdp) }),
    reader: readerOf(peer, events),
  }
}

function readerOf(peer: RTCPeerConnection, { needsKeyFrame, gone }: ReaderEvents): Reader {
  const senders = peer.getSenders()
  for (const sender of senders) sender.onPictureLossIndication.subscribe(needsKeyFrame)
  for (const transport of peer.dtlsTransports) {
    transport.onStateChange.subscribe((state) => {
      if (state === 'connected') needsKeyFrame()
    })
  }
  const close = () => void peer.close()
  onGone(peer, () => {
    close()
    gone()
  })
  const sources = new Map<RTCRtpSender, number>()
  return {
    send(kind, packet) {
      for (const sender of senders) {
        if (sender.kind !== kind) continue
        const source = packet.readUInt32BE(8)
        if (sources.has(sender) && sources.get(sender) !== source) {
          // Another publisher counts from elsewhere; to this reader it is to be the same stream.
          sender.replaceRTP({ sequenceNumber: packet.readUInt16BE(2), timestamp: packet.readUInt32BE(4) })
        }
        sources.set(sender, source)
        void sender.sendRtp(packet)
      }
    },
    close,
  }
}
