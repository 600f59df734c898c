import { renderLabelBitmap } from '../../labels/drawing/render'
import type { LabelScene } from '../../labels/scene/label-scene'
import { printerTrouble } from '../connection/status-texts'
import type { PrinterClient } from '../link/printer-client'

export interface PrintRequest {
  scene: LabelScene
  density: number
  /** Copies, 1 to 999. */
  quantity: number
  labelType: number
  dither: string
}

export type PrintPhase = 'rendering' | 'printing' | 'done' | 'error'

export interface PrintProgress {
  phase: PrintPhase
  sent: number
  total: number
  /** How many copies the printer says are out. */
  page: number
  previewDataUrl: string
  error?: string
}

const atFirst: PrintProgress = { phase: 'rendering', sent: 0, total: 0, page: 0, previewDataUrl: '' }

/** One attempt at printing a label, from its dots to the last copy. It goes on without a screen. */
export class PrintRun {
  readonly request: PrintRequest
  /** The last progress. It never rejects. */
  readonly ended: Promise<PrintProgress>
  #progress = atFirst
  #isCancelled = false
  readonly #client: PrinterClient
  readonly #listeners = new Set<() => void>()

  /** `previous` is a cancelled run that may still be asking the printer; the two must not mix. */
  constructor(client: PrinterClient, request: PrintRequest, previous?: PrintRun) {
    this.request = request
    this.#client = client
    this.ended = this.#run(previous)
  }

  getProgress = (): PrintProgress => this.#progress

  subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener)
    return () => void this.#listeners.delete(listener)
  }

  /** The printer stops at the next row or copy. */
  cancel(): void {
    this.#isCancelled = true
  }

  #report(change: Partial<PrintProgress>): void {
    this.#progress = { ...this.#progress, ...change }
    for (const listener of [...this.#listeners]) listener()
  }

  async #run(previous: PrintRun | undefined): Promise<PrintProgress> {
    await previous?.ended
    try {
      await this.#print()
      this.#report({ phase: 'done' })
    } catch (failure) {
      this.#report({ phase: 'error', error: (failure instanceof Error ? failure.message : String(failure)) || '알 수 없는 오류' })
    }
    return this.#progress
  }

  async #print(): Promise<void> {
    const { scene, dither, density, quantity, labelType } = this.request
    const { bits, previewDataUrl } = await renderLabelBitmap(scene, dither)
    this.#report({ phase: 'printing', previewDataUrl, total: bits.length })
    for await (const event of this.#client.printImage(bits, { density, copies: quantity, labelType })) {
      if (this.#isCancelled) throw new Error('사용자가 인쇄를 취소했습니다')
      if (event.kind === 'WRITE_LINE') this.#report({ sent: event.line + 1 })
      if (event.kind === 'PAGE_STATUS') this.#report({ page: event.page })
    }
    const { page } = this.#progress
    if (page >= quantity) return
    if (!this.#client.connected) throw new Error('프린터 연결이 끊겨 인쇄가 끝났는지 알 수 없습니다')
    const trouble = printerTrouble(await this.#client.heartbeat().catch(() => ({})))
    // A printer that never counts, and has nothing to complain of, has just printed.
    if (page > 0 || trouble) throw new Error([`${quantity}매 중 ${page}매만 인쇄되었습니다`, trouble].filter(Boolean).join(' — '))
  }
}
