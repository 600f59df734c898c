import type { Clock } from '../world/clock'
import { type Frame, readFrame, writeFrame } from './frames'

interface PrinterTraits {
  /** As the radio names it. */
  id: string
  name: string
  /** What the printer answers when it is asked for its type. */
  type: Buffer
  serial: string
  /** The place of each reading in its heartbeat: lid, power, paper, chip. */
  heartbeat: { length: number; firstReading: number }
  power: number
  /** What the chip on its roll says; a roll without one says nothing. */
  roll?: { barcode: string; serial: string; total: number; used: number }
}

/** One label that came out: rows as they ran across the head, a character for each dot, "1" for black. */
export interface PrintedLabel {
  density: number
  rows: string[]
}

/** The computer at the other end of the link. */
export interface Central {
  hear(frame: Buffer): void
  loseLink(): void
}

interface Page {
  rows: number
  width: number
  copies: number
  received: string[]
  /** How many have come out. */
  out: number
}

/** What a command needs to have gone before it, in the order of a print. */
const steps = ['idle', 'print', 'page', 'size', 'copies', 'printing'] as const
type Step = (typeof steps)[number]

const digestMs = 130
const copyMs = 700

const yes = Buffer.of(1)
const no = Buffer.of(0)

export type PlayedPrinter = ReturnType<typeof createPrinter>

/** A label printer that is played: it takes frames from one computer at a time, and prints onto the sandbox's page. */
export function createPrinter(traits: PrinterTraits, clock: Pick<Clock, 'now' | 'at'>) {
  const labels: PrintedLabel[] = []
  const faults: string[] = []
  let central: Central | undefined
  let hasPaper = true
  let isReachable = true
  let cutAfterRows: number | undefined
  let step: Step = 'idle'
  let density = 0
  let page: Page | undefined
  let lastRowAt = 0
  let stopPrinting: (() => void) | undefined

  /** A wrong command is noted, and refused where it has an answer. */
  function fault(text: string): Buffer {
    faults.push(`${traits.name}: ${text}`)
    return no
  }

  function advance(command: string, from: Step, to: Step): Buffer {
    if (step !== from) return fault(`${command} after "${step}"`)
    step = to
    return yes
  }

  function printCopies(): void {
    stopPrinting?.()
    stopPrinting = clock.at(clock.now() + copyMs, () => {
      stopPrinting = undefined
      if (!page || page.out >= page.copies || !hasPaper) return
      page.out += 1
      labels.push({ density, rows: page.received })
      printCopies()
    })
  }

  function receiveRow(payload: Buffer): void {
    if (!page || step !== 'copies') return void fault(`a row after "${step}"`)
    const place = payload.readUInt16BE(0)
    if (place !== page.received.length || place >= page.rows) return void fault(`row ${place} after ${page.received.length} rows`)
    if (payload.subarray(2, 6).toString('hex') !== '00000001') return void fault(`row ${place} is marked ${payload.toString('hex', 2, 6)}`)
    const dots = [...payload.subarray(6)].map((byte) => byte.toString(2).padStart(8, '0')).join('')
    const surplus = dots.slice(page.width)
    if (dots.length - page.width < 0 || surplus.length > 7 || surplus.includes('1')) {
      return void fault(`row ${place} has ${dots.length} dots instead of ${page.width}`)
    }
    page.received.push(dots.slice(0, page.width))
    lastRowAt = clock.now()
    if (cutAfterRows !== undefined && page.received.length >= cutAfterRows) loseLink()
  }

  function endPage(): Buffer {
    if (!page || (step !== 'copies' && step !== 'printing')) return fault(`the end of a page after "${step}"`)
    if (page.received.length < page.rows) return fault(`the end of a page after ${page.received.length} of ${page.rows} rows`)
    if (clock.now() - lastRowAt < digestMs) return no
    step = 'printing'
    printCopies()
    return yes
  }

  function tell(key: number): Buffer {
    if (key === 8) return traits.type
    if (key === 9) return Buffer.from('3.14\0')
    if (key === 11) return Buffer.from(traits.serial)
    if (key === 12) return Buffer.from('1.02\0\0')
    if (key !== 26) return fault(`an unknown question, ${key}`)
    if (!traits.roll) return no
    const { barcode, serial, total, used } = traits.roll
    const counts = Buffer.alloc(6)
    counts.writeUInt16BE(total, 0)
    counts.writeUInt16BE(used, 2)
    counts.writeUInt16BE(used, 4)
    return Buffer.concat([Buffer.from('881d4a6c2f10b3e7', 'hex'), ...[barcode, serial].flatMap(withLength), counts])
  }

  function heartbeat(): Buffer {
    const { length, firstReading } = traits.heartbeat
    const reading = Buffer.alloc(length)
    reading.set([0, traits.power, hasPaper ? 0 : 1, traits.roll ? 1 : 0], firstReading)
    return reading
  }

  /** What has to be in a command, and what it does. */
  const commands: Record<number, { payload: RegExp; answer(payload: Buffer): Buffer }> = {
    33: {
      payload: /^0[1-5]$/,
      answer(payload) {
        density = payload.readUInt8(0)
        return yes
      },
    },
    35: { payload: /^0[1-3]$/, answer: () => yes },
    // Begins anew, whatever was left unfinished.
    1: {
      payload: /^01$/,
      answer() {
        stopPrinting?.()
        step = 'print'
        page = undefined
        return density ? yes : fault('a print without a density')
      },
    },
    3: { payload: /^01$/, answer: () => advance('a page', 'print', 'page') },
    19: {
      payload: /^.{8}$/,
      answer(payload) {
        page = { rows: payload.readUInt16BE(0), width: payload.readUInt16BE(2), copies: 0, received: [], out: 0 }
        return advance('a size', 'page', 'size')
      },
    },
    21: {
      payload: /^(?!0000).{4}$/,
      answer(payload) {
        if (page) page.copies = payload.readUInt16BE(0)
        return advance('a number of copies', 'size', 'copies')
      },
    },
    32: { payload: /^01$/, answer: () => yes },
    64: { payload: /^..$/, answer: (payload) => tell(payload.readUInt8(0)) },
    163: {
      payload: /^01$/,
      answer() {
        const out = page?.out ?? 0
        return Buffer.of(out >> 8, out & 255, 100, out === page?.copies ? 100 : 50)
      },
    },
    220: { payload: /^01$/, answer: heartbeat },
    227: { payload: /^01$/, answer: endPage },
    243: { payload: /^01$/, answer: () => advance('the end of a print', 'printing', 'idle') },
  }

  function answer({ type, payload }: Frame): Buffer | undefined {
    if (type === 133) {
      receiveRow(payload)
      return undefined
    }
    const command = commands[type]
    if (!command?.payload.test(payload.toString('hex'))) return fault(`command ${type} with "${payload.toString('hex')}"`)
    return command.answer(payload)
  }

  function loseLink(): void {
    cutAfterRows = undefined
    const lost = central
    central = undefined
    // A page that is not complete is forgotten; a complete one still comes out.
    if (step !== 'printing') step = 'idle'
    lost?.loseLink()
  }

  return {
    id: traits.id,
    name: traits.name,
    labels,
    faults,
    hasPaper: () => hasPaper,
    isConnected: () => central !== undefined,
    /** Seen by those who search. A connected printer is not. */
    isAdvertising: () => isReachable && !central,

    connect(computer: Central): void {
      if (!isReachable || central) throw new Error('NetworkError: Connection attempt failed.')
      central = computer
    },
    disconnect(computer: Central): void {
      if (central === computer) loseLink()
    },
    receive(bytes: Buffer): void {
      const frame = readFrame(bytes)
      if (typeof frame === 'string') return void fault(frame)
      const payload = answer(frame)
      if (payload) central?.hear(writeFrame({ type: frame.type, payload }))
    },

    setPaper(isThere: boolean): void {
      hasPaper = isThere
      if (isThere && step === 'printing') printCopies()
    },
    setReachable(isNear: boolean): void {
      isReachable = isNear
      if (!isNear) loseLink()
    },
    /** At once, or once so many rows of a label have come. */
    cutLink(afterRows?: number): void {
      if (afterRows === undefined) loseLink()
      else cutAfterRows = afterRows
    },
  }
}

const withLength = (text: string) => [Buffer.of(text.length), Buffer.from(text)]
