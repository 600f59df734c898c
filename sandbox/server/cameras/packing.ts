/*
 * Puts a clip's coded pictures into MP4 without coding them again, as one file of a given length
 * or as fragments of an endless stream. `pack` serves both: the file is read from its target,
 * while the fragments are caught in the format's callbacks. The stream is packed just once; `part`
 * then repeats its fragments with new numbers and times.
 */
import type { EncodedPacket, Mp4OutputFormat } from 'mediabunny'
import { type Clip, unitsOf } from './clips'

/** Large, and of use only to who records or plays such a stream. */
const loadPacker = () => import('mediabunny')

function codecText({ codec, pictures: [first] }: Clip): string {
  if (codec === 'h265' || !first) return 'hvc1.1.6.L63.B0'
  const [parameters] = unitsOf(first.bytes)
  // Skips the unit's header byte. The next three bytes of an H.264 sequence parameter set are
  // profile, constraints and level, so 42 c0 1e gives `avc1.42c01e`. The clip must therefore begin
  // with that set.
  const start = (parameters?.start ?? 0) + 1
  return `avc1.${first.bytes.subarray(start, start + 3).toString('hex')}`
}

async function pack(clip: Clip, pictureCount: number, format: Mp4OutputFormat): Promise<Buffer> {
  const { BufferTarget, EncodedPacket, EncodedVideoPacketSource, Output } = await loadPacker()
  const { fps, width, height, pictures } = clip
  const target = new BufferTarget()
  const output = new Output({ format, target })
  const source = new EncodedVideoPacketSource(clip.codec === 'h265' ? 'hevc' : 'avc')
  output.addVideoTrack(source, { frameRate: fps })
  await output.start()
  const decoderConfig = { codec: codecText(clip), codedWidth: width, codedHeight: height }
  for (let place = 0; place < pictureCount; place++) {
    // Starts over at the clip's end: of 100 pictures, place 250 takes number 50. A clip without
    // pictures ends the loop, as the remainder is then NaN.
    const picture = pictures[place % pictures.length]
    if (!picture) break
    const packet: EncodedPacket = new EncodedPacket(picture.bytes, picture.isKey ? 'key' : 'delta', place / fps, 1 / fps)
    await source.add(packet, place === 0 ? { decoderConfig } : undefined)
  }
  await output.finalize()
  return Buffer.from(target.buffer ?? new ArrayBuffer(0))
}

/** The clip as a file, repeated for so long. */
export async function packMp4(clip: Clip, seconds: number): Promise<Buffer> {
  const { Mp4OutputFormat } = await loadPacker()
  return pack(clip, Math.max(1, Math.round(seconds * clip.fps)), new Mp4OutputFormat({ fastStart: 'in-memory' }))
}

export interface FragmentedClip {
  /** What a player needs first. */
  head: Buffer
  /** The stream's part of that number, which goes on for ever. */
  part(number: number): Buffer
  secondsOf(number: number): number
}

/** The clip as an endless stream of fragments, each of which begins with a key picture. */
export async function fragmentClip(clip: Clip): Promise<FragmentedClip> {
  const { Mp4OutputFormat } = await loadPacker()
  const head: Uint8Array[] = []
  const parts: { bytes: Uint8Array[]; pictures: number }[] = []
  const format = new Mp4OutputFormat({
    fastStart: 'fragmented',
    minimumFragmentDuration: 1,
    onFtyp: (data) => void head.push(data.slice()),
    onMoov: (data) => void head.push(data.slice()),
    // A `moof` opens a new part, and the `mdat` after it joins that part.
    onMoof: (data) => void parts.push({ bytes: [data.slice()], pictures: 0 }),
    onMdat: (data) => void parts.at(-1)?.bytes.push(data.slice()),
  })
  await pack(clip, clip.pictures.length, format)
  const joined = Buffer.concat(head)
  const timescale = timescaleOf(joined)
  const loopTicks = (clip.pictures.length / clip.fps) * timescale
  const starts = parts.map(({ bytes }) => startOf(Buffer.concat(bytes)))
  return {
    head: joined,
    secondsOf: (number) => {
      const place = number % parts.length
      // The last part has no successor and ends with the loop: with starts 0 and 2000, a loop of
      // 5000 and a timescale of 1000, part 1 lasts 3 seconds.
      return ((starts[place + 1] ?? loopTicks) - (starts[place] ?? 0)) / timescale
    },
    part(number) {
      // `Buffer.concat` copies, so the writes below leave the stored part with its first times.
      const bytes = Buffer.concat(parts[number % parts.length]?.bytes ?? [])
      bytes.writeUInt32BE(number + 1, bytes.indexOf('mfhd') + 8)
      // With three parts, number 7 is part 1 moved by two loops.
      return movedBy(bytes, Math.floor(number / parts.length) * loopTicks)
    },
  }
}

/** Some boxes hold their times in 32 bits, some in 64; their first byte says so. */
const isLong = (bytes: Buffer, box: number) => bytes[box + 4] === 1

function timescaleOf(head: Buffer): number {
  const box = head.indexOf('mdhd')
  // The timescale follows two times, which take 8 bytes together in the short form and 16 in the
  // long one.
  return head.readUInt32BE(box + (isLong(head, box) ? 24 : 16))
}

function startOf(part: Buffer): number {
  const box = part.indexOf('tfdt')
  return isLong(part, box) ? Number(part.readBigUInt64BE(box + 8)) : part.readUInt32BE(box + 8)
}

function movedBy(part: Buffer, ticks: number): Buffer {
  const box = part.indexOf('tfdt')
  // A loop need not be a whole number of ticks, and `BigInt` throws on a fraction.
  const start = Math.round(startOf(part) + ticks)
  if (isLong(part, box)) part.writeBigUInt64BE(BigInt(start), box + 8)
  else part.writeUInt32BE(start, box + 8)
  return part
}
