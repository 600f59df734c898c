/** What a printer hears and says: 55 55, type, length, payload, check byte, AA AA. */
export interface Frame {
  type: number
  payload: Buffer
}

/**
 * Two start marks, type, length, check byte, two end marks: 2 + 1 + 1 + 1 + 2.
 */
const frameOverhead = 7

const checkByte = (bytes: Uint8Array) => bytes.reduce((check, byte) => check ^ byte, 0)

/** The frame, or what is wrong with it. */
export function readFrame(bytes: Buffer): Frame | string {
  if (bytes.length < frameOverhead) return `a frame of ${bytes.length} bytes`
  if (bytes.readUInt16BE(0) !== 0x5555) return 'no start marks'
  if (bytes.readUInt16BE(bytes.length - 2) !== 0xaaaa) return 'no end marks'
  const length = bytes.readUInt8(3)
  // Has to hold before the check byte is read, as `4 + length` could otherwise lie past the end.
  if (bytes.length !== length + frameOverhead) return `${bytes.length - frameOverhead} bytes of payload instead of ${length}`
  if (checkByte(bytes.subarray(2, 4 + length)) !== bytes.readUInt8(4 + length)) return 'a wrong check byte'
  // The payload is a view of `bytes`, not a copy.
  return { type: bytes.readUInt8(2), payload: bytes.subarray(4, 4 + length) }
}

export function writeFrame({ type, payload }: Frame): Buffer {
  // The length has a single byte, so a payload can have 255 bytes at most.
  const checked = Buffer.concat([Buffer.of(type, payload.length), payload])
  return Buffer.concat([Buffer.of(0x55, 0x55), checked, Buffer.of(checkByte(checked), 0xaa, 0xaa)])
}
