const start = 0x55
const end = 0xaa

const checkOf = (type: number, length: number, data: Uint8Array) => data.reduce((check, byte) => check ^ byte, type ^ length)

/** One request or reply: start marks, type, length, payload, check byte, end marks. Each is one write or notification of its own. */
export class NiimbotPacket {
  readonly type: number
  readonly data: Uint8Array

  /** The payload has 255 bytes at most. */
  constructor(type: number, data: ArrayLike<number>) {
    this.type = type
    this.data = Uint8Array.from(data)
  }

  toBytes(): Uint8Array<ArrayBuffer> {
    const { type, data } = this
    return Uint8Array.from([start, start, type, data.length, ...data, checkOf(type, data.length, data), end, end])
  }

  static fromBytes(frame: Uint8Array): NiimbotPacket {
    if (frame[0] !== start || frame[1] !== start || frame.at(-1) !== end || frame.at(-2) !== end) {
      throw new Error('Invalid Niimbot packet markers')
    }
    const [, , type = 0, length = 0] = frame
    const data = frame.subarray(4, 4 + length)
    if (checkOf(type, length, data) !== frame.at(-3)) throw new Error('Niimbot packet checksum verification failed')
    return new NiimbotPacket(type, data)
  }
}

/** Two bytes, the higher one first. */
export const uint16 = (value: number): [number, number] => [(value >> 8) & 0xff, value & 0xff]
