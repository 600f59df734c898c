/** Each is missing when the printer does not tell. */
export interface HeartbeatInfo {
  /** 0 is a closed lid. */
  closingState?: number
  /** 0 to 4. */
  powerLevel?: number
  /** 0 is normal, 1 no paper, anything else a fault. */
  paperState?: number
  rfidReadState?: number
}

/** By the length of the reply: where each reading stands. */
const heartbeatPlaces: Record<number, Partial<Record<keyof HeartbeatInfo, number>>> = {
  20: { paperState: 18, rfidReadState: 19 },
  19: { closingState: 15, powerLevel: 16, paperState: 17, rfidReadState: 18 },
  13: { closingState: 9, powerLevel: 10, paperState: 11, rfidReadState: 12 },
  10: { closingState: 8, powerLevel: 9 },
  9: { closingState: 8 },
}

export function parseHeartbeat(reply: Uint8Array): HeartbeatInfo {
  const places = heartbeatPlaces[reply.length] ?? {}
  return Object.fromEntries(Object.entries(places).map(([name, place]) => [name, reply[place]]))
}

export interface PrintStatus {
  /** How many copies are out; -1 when the printer did not say. */
  page: number
  progress1: number
  progress2: number
}

export function parsePrintStatus(reply: Uint8Array): PrintStatus {
  const [high = 0, low, progress1 = 0, progress2 = 0] = reply
  return { page: low === undefined ? 0 : high * 256 + low, progress1, progress2 }
}

const withoutTrailingZeros = (text: string) => text.replace(/\0+$/, '')
const asciiOf = (bytes: Uint8Array) => withoutTrailingZeros(String.fromCharCode(...bytes))
const hexOf = (bytes: Uint8Array) => [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('')

/** The text, when there is one that can be printed. */
export function printableText(reply: Uint8Array): string | undefined {
  const text = asciiOf(reply)
  return /^[\x20-\x7e]+$/.test(text) ? text : undefined
}

export const infoText = (reply: Uint8Array): string => printableText(reply) ?? hexOf(reply)

/** What the chip on a roll of labels says. */
export interface RfidInfo {
  uuid: string
  barcode: string
  serial: string
  totalCount: number
  usedCount: number
  currentCount: number
}

export function parseRfid(reply: Uint8Array): RfidInfo | undefined {
  if (reply.length < 12) return undefined
  const barcode = lengthAndText(reply, 8)
  const serial = barcode && lengthAndText(reply, barcode.end)
  if (!serial || reply.length < serial.end + 6) return undefined
  const view = new DataView(reply.buffer, reply.byteOffset + serial.end)
  return {
    uuid: hexOf(reply.subarray(0, 8)),
    barcode: barcode.text,
    serial: serial.text,
    totalCount: view.getUint16(0),
    usedCount: view.getUint16(2),
    currentCount: view.getUint16(4),
  }
}

function lengthAndText(reply: Uint8Array, at: number): { text: string; end: number } | undefined {
  const length = reply[at]
  if (length === undefined || at + 1 + length > reply.length) return undefined
  const end = at + 1 + length
  return { text: asciiOf(reply.subarray(at + 1, end)), end }
}
