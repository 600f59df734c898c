import { expect, test, vi } from 'vitest'
import { newLabelScene } from '../../labels/scene/label-scene'
import type { PrinterClient, PrintProgressEvent } from '../link/printer-client'
import { PrintRun } from './print-run'

vi.mock('../../labels/drawing/render', () => ({
  renderLabelBitmap: async () => ({ bits: [[1], [0]], previewDataUrl: 'data:preview', width_px: 2, height_px: 1 }),
}))

const request = { scene: newLabelScene(), density: 3, quantity: 3, labelType: 1, dither: 'atkinson' }

type Step = PrintProgressEvent | { wait: number } | { lose: true }

/** A client whose print goes through these steps. */
function clientThat(...steps: Step[]) {
  const client = {
    connected: true,
    async *printImage() {
      for (const step of steps) {
        if ('wait' in step) await vi.advanceTimersByTimeAsync(step.wait)
        else if ('lose' in step) client.connected = false
        else yield step
      }
    },
  }
  return client as unknown as PrinterClient
}

const row: Step = { kind: 'WRITE_LINE', line: 0, total: 2 }
const page = (count: number): Step => ({ kind: 'PAGE_STATUS', page: count, progress1: 0, progress2: 0 })

test.each([
  ['all copies are out', [row, page(1), page(3)], 'done', undefined],
  ['the printer never counts', [row, { wait: 30_000 }], 'done', undefined],
  ['it is still counting at the end', [row, page(1), { wait: 25_000 }, page(2), { wait: 5000 }], 'done', undefined],
  ['it stands still at the first copy', [row, page(1), { wait: 29_000 }], 'error', '3매 중 1매만 인쇄되었습니다'],
  ['the link is lost while it counts', [row, page(1), { lose: true }], 'error', '프린터 연결이 끊겨 인쇄가 끝났는지 알 수 없습니다'],
  ['the link is lost with the last copy', [row, page(3), { lose: true }], 'done', undefined],
] satisfies [string, Step[], string, string | undefined][])('a print in which %s', async (_, steps, phase, error) => {
  vi.useFakeTimers()
  const outcome = await new PrintRun(clientThat(...steps), request).ended
  expect(outcome).toMatchObject({ phase, sent: 1, previewDataUrl: 'data:preview' })
  expect(outcome.error).toBe(error)
})

test('a cancelled print fails at its next step, and the one after it waits for its end', async () => {
  const cancelled = new PrintRun(clientThat(row, row), request)
  const next = new PrintRun(clientThat(row, page(3)), request, cancelled)
  cancelled.cancel()
  expect(await cancelled.ended).toMatchObject({ phase: 'error', error: '사용자가 인쇄를 취소했습니다', sent: 0 })
  expect(next.getProgress().phase).toBe('rendering')
  expect(await next.ended).toMatchObject({ phase: 'done', page: 3 })
})
