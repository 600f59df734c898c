import { createTurns } from '~/foundation/async/pacing/in-turn'
import { pause } from '~/foundation/async/pacing/pause'
import { fieldsOf } from '~/platform/bridge/json-fields'
import { buildImageRowPacket, maxRowDots } from './image-row'
import { NiimbotPacket, uint16 } from './packet'
import { type HeartbeatInfo, infoText, type PrintStatus, parseHeartbeat, parsePrintStatus, parseRfid, type RfidInfo } from './replies'

/** The printers' Bluetooth GATT service. */
export const printerServiceUuid = 'e7810a71-73ae-499d-8c15-faa9aef0c3f2'

/** The name of the platform's failure when a device lacks the service. */
const noPrinter = 'NotFoundError'

const replyTimeoutMs = 8000
const heartbeatMs = 5000
const rowPauseMs = 8
const pageEndPauseMs = 50
const statusPauseMs = 120
/** How long the printer may take to end a page, and then to count each copy. */
const pageEndLimitMs = 30_000
const countingLimitMs = 30_000

const printerInfoKeys = {
  DENSITY: 1,
  PRINTSPEED: 2,
  LABELTYPE: 3,
  LANGUAGETYPE: 6,
  AUTOSHUTDOWNTIME: 7,
  DEVICETYPE: 8,
  SOFTVERSION: 9,
  BATTERY: 10,
  DEVICESERIAL: 11,
  HARDVERSION: 12,
}
export type PrinterInfoKey = keyof typeof printerInfoKeys

const rfidKey = 26

export type PrintProgressEvent =
  { kind: 'WRITE_LINE'; line: number; total: number } | { kind: 'END_PAGE' } | ({ kind: 'PAGE_STATUS' } & PrintStatus)

interface PrintOptions {
  /** 1 is the lightest, 5 the darkest. */
  density?: number
  copies?: number
  /** 1 labels with gaps, 2 with black marks, 3 continuous paper. */
  labelType?: number
}

/**
 * A label printer, connected. It takes one request at a time and answers each with the next notification. Once the link is
 * gone it stays gone: a new client has to be made.
 */
export class PrinterClient {
  readonly device: BluetoothDevice
  readonly #characteristic: BluetoothRemoteGATTCharacteristic
  readonly #inTurn = createTurns()
  readonly #disconnectListeners = new Set<() => void>()
  #heartbeatTimer: ReturnType<typeof setInterval> | undefined

  private constructor(device: BluetoothDevice, characteristic: BluetoothRemoteGATTCharacteristic) {
    this.device = device
    this.#characteristic = characteristic
    device.addEventListener('gattserverdisconnected', () => this.#endLink(), { once: true })
  }

  /** A device that turns out to be no printer is let go. */
  static async fromDevice(device: BluetoothDevice): Promise<PrinterClient> {
    try {
      return await PrinterClient.#connect(device)
    } catch (failure) {
      device.gatt?.disconnect()
      // Otherwise each later search for the printers that are known would connect to it again.
      if (fieldsOf(failure).name === noPrinter) await device.forget?.().catch(() => undefined)
      throw failure
    }
  }

  static async #connect(device: BluetoothDevice): Promise<PrinterClient> {
    const log = (...words: unknown[]) => console.log('[BT]', ...words)
    log('start', device.id, device.name)
    await pause(350)
    log('connect')
    const server = await device.gatt?.connect()
    if (!server) throw new Error('GATT 서버 연결 실패')
    log('service', printerServiceUuid)
    const service = await server.getPrimaryService(printerServiceUuid)
    const characteristics = await service.getCharacteristics()
    log(`${characteristics.length} characteristics`)
    for (const { uuid, properties } of characteristics) {
      log(uuid, { read: properties.read, writeWithoutResponse: properties.writeWithoutResponse, notify: properties.notify })
    }
    const chosen = characteristics.find(({ properties }) => properties.read && properties.writeWithoutResponse && properties.notify)
    if (!chosen) throw new DOMException('Niimbot characteristic 을 찾을 수 없습니다', noPrinter)
    log('chosen', chosen.uuid)
    await chosen.startNotifications()
    log('notifications started, ready')
    return new PrinterClient(device, chosen)
  }

  get connected(): boolean {
    return this.device.gatt?.connected ?? false
  }

  onDisconnect(listener: () => void): () => void {
    this.#disconnectListeners.add(listener)
    return () => void this.#disconnectListeners.delete(listener)
  }

  disconnect(): void {
    this.stopHeartbeat()
    if (this.connected) this.device.gatt?.disconnect()
  }

  #endLink(): void {
    this.stopHeartbeat()
    for (const listener of [...this.#disconnectListeners]) {
      try {
        listener()
      } catch (failure) {
        console.error('[BT]', failure)
      }
    }
  }

  /** One write that nobody answers and nothing waits for. */
  async writeRaw(bytes: Uint8Array<ArrayBuffer>): Promise<void> {
    await this.#characteristic.writeValueWithoutResponse(bytes)
  }

  #sendCommand(type: number, ...payload: number[]): Promise<Uint8Array> {
    return this.#inTurn(() => this.#exchange(new NiimbotPacket(type, payload)))
  }

  async #exchange(request: NiimbotPacket): Promise<Uint8Array> {
    const characteristic = this.#characteristic
    const answered = new AbortController()
    // It listens before it writes, so that no reply is too quick.
    const reply = new Promise<Uint8Array>((resolve, reject) => {
      const timer = setTimeout(() => reject(new Error(`Niimbot 명령 응답 timeout (code=${request.type})`)), replyTimeoutMs)
      answered.signal.addEventListener('abort', () => clearTimeout(timer))
      const hear = () => {
        const { value } = characteristic
        if (!value?.byteLength) return reject(new Error('빈 응답'))
        try {
          resolve(NiimbotPacket.fromBytes(new Uint8Array(value.buffer, value.byteOffset, value.byteLength)).data)
        } catch (failure) {
          reject(failure)
        }
      }
      characteristic.addEventListener('characteristicvaluechanged', hear, { once: true, signal: answered.signal })
    })
    try {
      const [data] = await Promise.all([reply, this.writeRaw(request.toBytes())])
      return data
    } finally {
      answered.abort()
    }
  }

  async #flag(type: number, ...payload: number[]): Promise<boolean> {
    return Boolean((await this.#sendCommand(type, ...payload))[0])
  }

  startPrint = () => this.#flag(0x01, 1)
  startPagePrint = () => this.#flag(0x03, 1)
  setDimension = (rows: number, width: number) => this.#flag(0x13, ...uint16(rows), ...uint16(width))
  setQuantity = (copies: number) => this.#flag(0x15, ...uint16(copies))
  allowPrintClear = () => this.#flag(0x20, 1)
  endPagePrint = () => this.#flag(0xe3, 1)
  endPrint = () => this.#flag(0xf3, 1)

  async setLabelDensity(density: number): Promise<boolean> {
    if (!(density >= 1 && density <= 5)) throw new Error('density 는 1~5 사이여야 합니다')
    return this.#flag(0x21, density)
  }

  async setLabelType(labelType: number): Promise<boolean> {
    if (!(labelType >= 1 && labelType <= 3)) throw new Error('label type 은 1~3 사이여야 합니다')
    return this.#flag(0x23, labelType)
  }

  getInfo = (key: PrinterInfoKey) => this.#sendCommand(0x40, printerInfoKeys[key])
  /** As text, or in hexadecimal when the printer does not answer with one. */
  getInfoString = async (key: PrinterInfoKey): Promise<string> => infoText(await this.getInfo(key))
  getInfoByte = async (key: PrinterInfoKey): Promise<number | undefined> => (await this.getInfo(key))[0]

  /** What the roll of labels in the printer says of itself, where it says anything. */
  async readRfidInfo(): Promise<RfidInfo | undefined> {
    const reply = await this.#sendCommand(0x40, rfidKey).catch(() => undefined)
    return reply && parseRfid(reply)
  }

  heartbeat = async (): Promise<HeartbeatInfo> => parseHeartbeat(await this.#sendCommand(0xdc, 1))

  /** Asks how the printer is until the link ends. One that does not answer is not asked again meanwhile. */
  startHeartbeat(onReading: (reading: HeartbeatInfo) => void, intervalMs = heartbeatMs): void {
    this.stopHeartbeat()
    let isWaiting = false
    const timer = setInterval(async () => {
      if (isWaiting) return
      isWaiting = true
      const reading = await this.heartbeat().catch(() => undefined)
      isWaiting = false
      if (reading && this.#heartbeatTimer === timer) onReading(reading)
    }, intervalMs)
    this.#heartbeatTimer = timer
  }

  stopHeartbeat(): void {
    clearInterval(this.#heartbeatTimer)
    this.#heartbeatTimer = undefined
  }

  /** It never fails: a printer that does not answer has the page -1. */
  async getPrintStatus(): Promise<PrintStatus> {
    try {
      return parsePrintStatus(await this.#sendCommand(0xa3, 1))
    } catch {
      return { page: -1, progress1: 0, progress2: 0 }
    }
  }

  /** Prints rows of dots. Whoever stops listening stops the print: nothing more is sent. */
  async *printImage(rows: readonly number[][], options: PrintOptions = {}): AsyncGenerator<PrintProgressEvent, void> {
    const { density = 3, copies = 1, labelType = 1 } = options
    const width = rows[0]?.length ?? 0
    if (rows.length === 0) throw new Error('빈 라벨은 인쇄할 수 없습니다')
    if (width > maxRowDots) throw new Error('라벨이 너무 넓습니다')

    await this.setLabelDensity(density)
    await this.setLabelType(labelType)
    await this.startPrint()
    await this.startPagePrint()
    await this.setDimension(rows.length, width)
    await this.setQuantity(copies)
    for (const [line, row] of rows.entries()) {
      await this.writeRaw(buildImageRowPacket(line, row).toBytes())
      yield { kind: 'WRITE_LINE', line, total: rows.length }
      await pause(rowPauseMs)
    }
    await this.#endPage()
    yield { kind: 'END_PAGE' }
    yield* this.#countCopies(copies)
    await this.endPrint().catch(() => undefined)
  }

  async #endPage(): Promise<void> {
    const deadline = performance.now() + pageEndLimitMs
    while (!(await this.endPagePrint())) {
      if (performance.now() > deadline) throw new Error('프린터가 페이지를 끝내지 못했습니다')
      await pause(pageEndPauseMs)
    }
  }

  async *#countCopies(copies: number): AsyncGenerator<PrintProgressEvent, void> {
    let deadline = performance.now() + countingLimitMs
    let lastPage = 0
    while (performance.now() <= deadline) {
      const status = await this.getPrintStatus()
      // One that has counted before is only busy, as long as its link stands.
      if (status.page < 0 && (lastPage === 0 || !this.connected)) return
      if (status.page >= 0 && status.page !== lastPage) {
        yield { kind: 'PAGE_STATUS', ...status }
        lastPage = status.page
        deadline = performance.now() + countingLimitMs
      }
      if (lastPage === copies) return
      await pause(statusPauseMs)
    }
  }
}
