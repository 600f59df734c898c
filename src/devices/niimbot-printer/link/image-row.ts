import { NiimbotPacket, uint16 } from './packet'

const imageRow = 0x85

/** The length of a packet is one byte, of which the row's number and marks take six. */
export const maxRowDots = (255 - 6) * 8

/** Eight dots to a byte, the first one in the highest bit. */
function packBitsMsbFirst(row: readonly number[]): Uint8Array {
  const bytes = new Uint8Array(Math.ceil(row.length / 8))
  for (const [place, dot] of row.entries()) {
    if (dot) bytes[place >> 3] = (bytes[place >> 3] ?? 0) | (0x80 >> (place & 7))
  }
  return bytes
}

export function buildImageRowPacket(index: number, row: readonly number[]): NiimbotPacket {
  return new NiimbotPacket(imageRow, [...uint16(index), 0, 0, 0, 1, ...packBitsMsbFirst(row)])
}
