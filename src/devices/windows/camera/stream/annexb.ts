/*
 * An H.264 or H.265 elementary stream as cameras send it: units one after the other, each behind a start code of three or
 * four bytes (00 00 01, 00 00 00 01). Where a message of the connection ends has no meaning.
 */

type Bytes = Uint8Array<ArrayBuffer>

function startCodeLength(bytes: Bytes, at: number): 0 | 3 | 4 {
  if (bytes[at] !== 0 || bytes[at + 1] !== 0) return 0
  if (bytes[at + 2] === 1) return 3
  return bytes[at + 2] === 0 && bytes[at + 3] === 1 ? 4 : 0
}

/** Cuts a byte stream into its units. The last one is complete only when the next begins. */
export class UnitSplitter {
  private bytes: Bytes = new Uint8Array(64 * 1024)
  private length = 0
  /** Up to here there is no start code but the one that the bytes begin with. */
  private scanned = 0
  /** Where the unit under way begins; none before the first start code. */
  private unitStart: number | undefined

  /** Takes what has arrived, and answers the units that it has completed. */
  push(part: Bytes): Bytes[] {
    this.append(part)
    const units: Bytes[] = []
    let codeStart = 0
    let at = this.scanned
    while (this.length - at >= 4) {
      const codeLength = startCodeLength(this.bytes, at)
      if (codeLength === 0) {
        at += 1
        continue
      }
      if (this.unitStart !== undefined && at > this.unitStart) units.push(this.bytes.slice(this.unitStart, at))
      codeStart = at
      at += codeLength
      this.unitStart = at
    }
    this.scanned = at
    this.drop(codeStart)
    return units
  }

  /** What is there of the unit under way. */
  get begun(): Bytes {
    return this.bytes.subarray(this.unitStart ?? this.length, this.length)
  }

  /** How many bytes wait for the rest of their unit. */
  get size(): number {
    return this.length
  }

  private append(part: Bytes): void {
    const needed = this.length + part.length
    if (needed > this.bytes.length) {
      const larger = new Uint8Array(Math.max(needed, this.bytes.length * 2))
      larger.set(this.bytes.subarray(0, this.length))
      this.bytes = larger
    }
    this.bytes.set(part, this.length)
    this.length = needed
  }

  private drop(count: number): void {
    if (count === 0) return
    this.bytes.copyWithin(0, count, this.length)
    this.length -= count
    this.scanned -= count
    if (this.unitStart !== undefined) this.unitStart -= count
  }
}

export type UnitName = 'sps' | 'pps' | 'vps' | 'idr' | 'slice' | 'other'

interface UnitSyntax {
  nameOf(header: number): UnitName
  /** How long a unit's header is. The byte after it tells whether a slice begins a picture. */
  headerLength: number
}

const h264: UnitSyntax = {
  headerLength: 1,
  nameOf(header) {
    const names: Record<number, UnitName> = { 1: 'slice', 5: 'idr', 7: 'sps', 8: 'pps' }
    return names[header & 0x1f] ?? 'other'
  },
}

const h265: UnitSyntax = {
  headerLength: 2,
  nameOf(header) {
    const type = (header >> 1) & 0x3f
    if (type < 32) return type >= 16 && type <= 23 ? 'idr' : 'slice'
    const names: Record<number, UnitName> = { 32: 'vps', 33: 'sps', 34: 'pps' }
    return names[type] ?? 'other'
  },
}

export const unitSyntaxOf = (codec: string): UnitSyntax => (codec === 'h264' ? h264 : h265)

/** Whether the unit belongs to a picture whose slices came before it. Nothing while too little of it has arrived. */
export function continuesPicture({ nameOf, headerLength }: UnitSyntax, unit: Bytes): boolean | undefined {
  const [header] = unit
  if (header === undefined) return undefined
  const name = nameOf(header)
  if (name !== 'idr' && name !== 'slice') return false
  const first = unit[headerLength]
  return first === undefined ? undefined : (first & 0x80) === 0
}

const startCode = [0, 0, 0, 1]

/** The units as one chunk for a decoder. */
export function joinUnits(units: readonly Bytes[]): Bytes {
  const joined = new Uint8Array(units.reduce((length, unit) => length + startCode.length + unit.length, 0))
  let at = 0
  for (const unit of units) {
    joined.set(startCode, at)
    joined.set(unit, at + startCode.length)
    at += startCode.length + unit.length
  }
  return joined
}
