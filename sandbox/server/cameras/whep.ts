/*
 * Sends an H.264 clip to a WebRTC player as RTP packets. A timer at the clip's rate calls
 * `sendPicture`, which cuts one picture into payloads and puts a header before each. The timer
 * starts before the offer is answered; until there is a reader, packets are dropped.
 */
import { loadWerift } from '../media-server/peer'
import { answerReader, type Reader } from '../media-server/reader'
import { type Clip, type Picture, unitsOf } from './clips'

const payloadType = 96
const largestPayload = 1200
const clockRate = 90_000
/** Begins a unit that needs several packets. */
const fragmentUnit = 28

/** The units of a picture, in pieces that fit into a packet each. */
function payloadsOf({ bytes }: Picture): Buffer[] {
  const units = unitsOf(bytes)
  return units.flatMap(({ start }, place) => {
    const unit = bytes.subarray(start, units[place + 1]?.codeStart ?? bytes.length)
    return unit.length <= largestPayload ? [unit] : fragmentsOf(unit)
  })
}

function fragmentsOf(unit: Buffer): Buffer[] {
  const [header = 0] = unit
  const fragments: Buffer[] = []
  // Begins at 1 because the unit's header byte is not sent as it is; `head` carries its bits. A
  // unit of 3001 bytes gives pieces of 1200, 1200 and 600.
  for (let at = 1; at < unit.length; at += largestPayload) {
    const isFirst = at === 1
    const isLast = at + largestPayload >= unit.length
    const marks = (isFirst ? 0x80 : 0) | (isLast ? 0x40 : 0)
    // For a unit with header 0x65 the first byte is 0x7c, and the second is 0x85 at the start,
    // 0x05 between and 0x45 at the end.
    const head = Buffer.from([(header & 0xe0) | fragmentUnit, marks | (header & 0x1f)])
    fragments.push(Buffer.concat([head, unit.subarray(at, at + largestPayload)]))
  }
  return fragments
}

/** Sends the clip to one reader, picture by picture. */
function createSender(clip: Clip, reader: () => Reader | undefined) {
  let place = 0
  let sequence = 0
  let timestamp = 0
  return {
    restart(): void {
      // Relies on the clip beginning with a key picture. Sequence and timestamp run on, so the
      // player sees one unbroken stream.
      place = 0
    },
    sendPicture(): void {
      const picture = clip.pictures[place]
      place = (place + 1) % clip.pictures.length
      // At 25 pictures a second this adds 3600; `>>> 0` wraps the sum at 32 bits. All packets of a
      // picture share it.
      timestamp = (timestamp + clockRate / clip.fps) >>> 0
      const payloads = picture ? payloadsOf(picture) : []
      for (const [index, payload] of payloads.entries()) {
        const header = Buffer.alloc(12)
        header[0] = 0x80
        // The top bit marks the picture's last packet.
        header[1] = payloadType | (index === payloads.length - 1 ? 0x80 : 0)
        header.writeUInt16BE(sequence, 2)
        header.writeUInt32BE(timestamp, 4)
        header.writeUInt32BE(1, 8)
        sequence = (sequence + 1) & 0xffff
        reader()?.send('video', Buffer.concat([header, payload]))
      }
    },
  }
}

/** Answers a player's offer with the clip over WebRTC, until the player leaves. */
export async function answerWhep(clip: Clip, offer: string): Promise<{ answer: string; close(): void }> {
  const { useH264 } = await loadWerift()
  let reader: Reader | undefined
  const sender = createSender(clip, () => reader)
  const timer = setInterval(sender.sendPicture, 1000 / clip.fps)
  const events = { needsKeyFrame: sender.restart, gone: () => clearInterval(timer) }
  try {
    const answered = await answerReader(offer, events, useH264({ payloadType }))
    reader = answered.reader
    return { answer: answered.answer, close: answered.reader.close }
  } catch (failure) {
    // Without a reader nothing would report `gone`, and the timer would run on.
    clearInterval(timer)
    throw failure
  }
}
