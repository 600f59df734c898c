/*
 * Checks the link to the printer from single bytes up to whole prints. The first tests build and
 * read packets and replies without a device. The later ones run a client against a simulated
 * printer that answers through a callback and keeps what it heard in `heard`. Time is faked, so a
 * test starts its work, moves the clock on and only then awaits the outcome; awaiting first would
 * hang.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { asBluetoothDevice, connectClient, createDevice } from '../testing/silent-printer'
import { reconnectKnownPrinter } from './granted-devices'
import { buildImageRowPacket } from './image-row'
import { modelFromDeviceName, modelFromDeviceType } from './model-names'
import { NiimbotPacket } from './packet'
import type { PrintProgressEvent } from './printer-client'
import { infoText, parseHeartbeat, parseRfid } from './replies'

beforeEach(() => {
  vi.useFakeTimers()
})

const bytes = (hex: string) => Uint8Array.from(hex.split(' '), (byte) => Number.parseInt(byte, 16))
const ascii = (text: string) => new TextEncoder().encode(text)
/**
 * Builds a row as a run of black, one of white, and black again if asked for.
 */
const dots = (black: number, white: number, more = 0) => [...Array(black).fill(1), ...Array(white).fill(0), ...Array(more).fill(1)]

// The byte before the closing AA AA is the XOR of type, length and payload. For the image row 85,
// 08, 05, 01, E0 and 01 give 68. Its 16 dots, three black, twelve white and one black, pack into
// E0 01.
test.each([
  ['a heartbeat', new NiimbotPacket(0xdc, [1]), '55 55 DC 01 01 DC AA AA'],
  ['a request without payload', new NiimbotPacket(0x20, []), '55 55 20 00 20 AA AA'],
  ['an image row', buildImageRowPacket(5, dots(3, 12, 1)), '55 55 85 08 00 05 00 00 00 01 E0 01 68 AA AA'],
])('%s in bytes', (_, packet, frame) => {
  expect(packet.toBytes()).toEqual(bytes(frame))
  expect(NiimbotPacket.fromBytes(bytes(frame))).toEqual(packet)
})

test('a row beyond the first byte, and one that does not fill its last', () => {
  // 300 is 0x012C, high byte first. Ten black dots fill one byte and the top two bits of the next,
  // hence 0xC0.
  expect([...buildImageRowPacket(300, dots(10, 0)).data]).toEqual([1, 0x2c, 0, 0, 0, 1, 0xff, 0xc0])
})

// The second frame differs from a good one in its checksum alone, DD for DC. The last is too short
// to hold both pairs of markers.
test.each([
  ['55 55 DC 01 01 DC AA AB', 'Invalid Niimbot packet markers'],
  ['55 55 DC 01 01 DD AA AA', 'Niimbot packet checksum verification failed'],
  ['55 55', 'Invalid Niimbot packet markers'],
])('%s is refused', (frame, reason) => {
  expect(() => NiimbotPacket.fromBytes(bytes(frame))).toThrow(reason)
})

test('replies are read by their length', () => {
  // Thirteen bytes carry the four states at the end, after nine that are skipped here. The eleven
  // zeros below yield no state at all, not four zeros that would pass for readings.
  expect(parseHeartbeat(Uint8Array.from([...Array(9).fill(7), 0, 3, 0, 1]))).toEqual({
    closingState: 0,
    powerLevel: 3,
    paperState: 0,
    rfidReadState: 1,
  })
  expect(parseHeartbeat(new Uint8Array(11))).toEqual({})
  // Text loses its trailing zeros; bytes that are not printable come out as hex.
  expect([ascii('D11-B\0\0'), bytes('01 02'), bytes('00 00')].map(infoText)).toEqual(['D11-B', '0102', '0000'])

  // Eight bytes of uuid, then two texts with their length in front, then counts of two bytes each:
  // 1, 0 is 256 and 0, 5 is 5.
  const roll = [1, 2, 3, 4, 5, 6, 7, 8, 2, 65, 66, 1, 67, 1, 0, 0, 5, 0, 6]
  expect(parseRfid(Uint8Array.from(roll))).toMatchObject({
    uuid: '0102030405060708',
    barcode: 'AB',
    serial: 'C',
    totalCount: 256,
    usedCount: 5,
  })
  // Cut within the counts, within a text and before a length.
  for (const length of [18, 12, 11]) expect(parseRfid(Uint8Array.from(roll.slice(0, length)))).toBeUndefined()
  // The barcode claims 200 bytes, far more than follow.
  expect(parseRfid(Uint8Array.from([...roll.slice(0, 8), 200, ...roll.slice(9)]))).toBeUndefined()
})

test('a printer is known by its name, else by its type', () => {
  const names = ['D110-A1B2', 'b21_X', 'D11', 'Q5 123', 'D11X-1', 'Printer', undefined]
  // D11X must not be taken for D11, which it starts with, and case does not matter.
  expect(names.map(modelFromDeviceName)).toEqual(['D110', 'B21', 'D11', 'Q5', 'D11X', undefined, undefined])
  const types = [bytes('04'), bytes('09'), ascii('B21\0'), new Uint8Array()]
  expect(types.map(modelFromDeviceType)).toEqual(['D11', 'Niimbot (0x9)', 'B21', undefined])
})

test('requests go one at a time, and a failed one does not hold up the next', async () => {
  // One answer for each request in turn: silence, an empty frame, a broken one and a proper one.
  const replies: ReturnType<Parameters<typeof createDevice>[0]>[] = [undefined, { bytes: [] }, { bytes: [0x55] }, [1]]
  const device = createDevice(() => replies.shift())
  const client = await connectClient(device)
  const outcomes = Promise.allSettled([client.startPrint(), client.startPagePrint(), client.allowPrintClear(), client.endPrint()])
  // One millisecond short of the timeout the first request still holds back the other three.
  await vi.advanceTimersByTimeAsync(7999)
  expect(device.heard).toHaveLength(1)
  await vi.advanceTimersByTimeAsync(1)
  expect(await outcomes).toMatchObject([
    { reason: new Error('Niimbot 명령 응답 timeout (code=1)') },
    { reason: new Error('빈 응답') },
    { reason: new Error('Invalid Niimbot packet markers') },
    { value: true },
  ])
  // Answered requests must clear their timeouts too, or a timer would be left here.
  expect(vi.getTimerCount()).toBe(0)
})

test('a heartbeat that gets no answer is not sent again meanwhile, and ends with the link', async () => {
  const device = createDevice(() => undefined)
  const client = await connectClient(device)
  const lost = vi.fn()
  // A listener that throws must not keep the next one from hearing of the lost link.
  client.onDisconnect(() => {
    throw new Error('of another listener')
  })
  client.onDisconnect(lost)
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  client.startHeartbeat(vi.fn())
  await vi.advanceTimersByTimeAsync(10_500)
  expect(device.heard).toHaveLength(1)
  device.gatt.disconnect()
  expect(lost).toHaveBeenCalledOnce()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(device.heard).toHaveLength(1)
})

/** Prints on a printer that reports these pages, one each time it is asked; the last one again and again, and -1 for no answer. */
async function print(pages: number[], copies: number, options: { pageEnds?: number; rows?: number[][]; lastsMs?: number } = {}) {
  const { pageEnds = 1, rows = [dots(4, 92), dots(0, 96)], lastsMs = 31_000 } = options
  let asked = 0
  const device = createDevice(({ type }) => {
    if (type === 0x85) return undefined
    // Answers 0 until it has been asked `pageEnds` times, then 1; with 3 that is 0, 0, 1.
    if (type === 0xe3) return [Number(++asked >= pageEnds)]
    if (type === 0xa3) {
      // The last entry is not taken out, so the printer goes on reporting it.
      const page = (pages.length > 1 ? pages.shift() : pages[0]) ?? 0
      return page < 0 ? { bytes: [] } : [0, page, 0, 0]
    }
    return [1]
  })
  const client = await connectClient(device)
  const events: PrintProgressEvent[] = []
  const printing = (async () => {
    for await (const event of client.printImage(rows, { density: 4, copies, labelType: 2 })) events.push(event)
  })()
  // Both handlers are attached before the clock moves, so a print that fails meanwhile is not an
  // unhandled rejection.
  const outcome = printing.then(
    () => 'printed',
    (failure: Error) => failure.message,
  )
  await vi.advanceTimersByTimeAsync(lastsMs)
  return { outcome: await outcome, events, heard: device.heard, types: device.heard.map(({ type }) => type) }
}

test('a print goes in order, and counts each new copy once', async () => {
  // Five reports for three copies: the 0 and the second 1 count nothing new, so they bring no
  // event.
  const { outcome, events, heard, types } = await print([0, 1, 1, 2, 3], 3, { pageEnds: 3 })
  expect(outcome).toBe('printed')
  expect(types).toEqual([0x21, 0x23, 1, 3, 0x13, 0x15, 0x85, 0x85, 0xe3, 0xe3, 0xe3, ...Array(5).fill(0xa3), 0xf3])
  // In order: density 4, label type 2, two plain starts, two rows of 96 dots, and three copies.
  expect(heard.slice(0, 6).map(({ data }) => [...data])).toEqual([[4], [2], [1], [1], [0, 2, 0, 96], [0, 3]])
  expect(events).toEqual([
    { kind: 'WRITE_LINE', line: 0, total: 2 },
    { kind: 'WRITE_LINE', line: 1, total: 2 },
    { kind: 'END_PAGE' },
    ...[1, 2, 3].map((page) => ({ kind: 'PAGE_STATUS', page, progress1: 0, progress2: 0 })),
  ])
})

test('each copy may take its time, also when the printer is too busy to say how far it is', async () => {
  const slowly = (page: number) => Array<number>(150).fill(page)
  const { outcome, events } = await print([...slowly(0), ...slowly(1), -1, ...slowly(2), 3], 3, { lastsMs: 60_000 })
  expect(outcome).toBe('printed')
  // The events are the proof, since a print that stops waiting for the count also ends as
  // "printed". The first three, two lines and the page's end, are skipped.
  expect(events.slice(3)).toMatchObject([{ page: 1 }, { page: 2 }, { page: 3 }])
})

// 1993 dots is one more than a packet holds, (255 - 6) * 8 = 1992. The two labels that are turned
// down leave nothing heard, hence no last type.
test.each([
  ['a printer that never counts is asked for half a minute', [0], {}, 'printed', 0xf3],
  ['a page that never ends is given up', [0], { pageEnds: Number.POSITIVE_INFINITY }, '프린터가 페이지를 끝내지 못했습니다', 0xe3],
  ['an empty label is not sent', [0], { rows: [] }, '빈 라벨은 인쇄할 수 없습니다', undefined],
  ['nor one that no packet holds', [0], { rows: [dots(0, 1993)] }, '라벨이 너무 넓습니다', undefined],
])('%s', async (_, pages, options, expected, lastType) => {
  const { outcome, types } = await print(pages, 1, options)
  expect(outcome).toBe(expected)
  expect(types.at(-1)).toBe(lastType)
})

test('the remembered printer is tried first, then the others', async () => {
  vi.spyOn(console, 'log').mockImplementation(() => undefined)
  const [far, near, remembered] = ['far', 'near', 'remembered'].map((name) => createDevice(() => undefined, name))
  if (!far || !near || !remembered) throw new Error('There are three')
  const tried: string[] = []
  for (const device of [far, near, remembered]) {
    // Notes each attempt before it fails or succeeds, so `tried` shows the order. Only `near`
    // connects, though it is neither remembered nor first.
    device.gatt.connect = async () => {
      tried.push(device.name)
      if (device !== near) throw new Error('out of reach')
      return Object.assign(device.gatt, { connected: true })
    }
  }
  const devices = [far, near, remembered].map(asBluetoothDevice)
  vi.stubGlobal('navigator', { bluetooth: { getDevices: async () => devices } })
  const connecting = reconnectKnownPrinter(remembered.id)
  await vi.advanceTimersByTimeAsync(2000)
  expect((await connecting)?.device).toBe(near)
  expect(tried).toEqual(['remembered', 'far', 'near'])

  // A platform without Bluetooth gives an empty list of devices, and so no client instead of an
  // error.
  vi.stubGlobal('navigator', {})
  expect(await reconnectKnownPrinter(undefined)).toBeUndefined()
})
