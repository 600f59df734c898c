/*
 * Checks how a print run judges its outcome, with a scripted client in place of a printer and a
 * faked renderer. Each script lists the events a print yields; the run consumes them, then weighs
 * the copies counted, the connection and the last heartbeat. The tests read the result from
 * `ended`, which resolves for failures too.
 */
import { expect, test, vi } from 'vitest'
import { newLabelScene } from '../../labels/scene/label-scene'
import type { PrinterClient, PrintProgressEvent } from '../link/printer-client'
import type { HeartbeatInfo } from '../link/replies'
import { PrintRun } from './print-run'

// Two rows of dots, so the run reports a total of 2.
vi.mock('../../labels/drawing/render', () => ({
  renderLabelBitmap: async () => ({ bits: [[1], [0]], previewDataUrl: 'data:preview', width_px: 2, height_px: 1 }),
}))

const request = { scene: newLabelScene(), density: 3, quantity: 3, labelType: 1, dither: 'atkinson' }

type Step = PrintProgressEvent | { lose: true }

/** A client whose print goes through these steps. */
function clientThat(steps: Step[], heartbeat: HeartbeatInfo = {}) {
  const client = {
    connected: true,
    heartbeat: async () => heartbeat,
    async *printImage() {
      for (const step of steps) {
        // Losing the link yields no event and throws nothing; the run finds out when it checks
        // `connected` after the last step.
        if ('lose' in step) client.connected = false
        else yield step
      }
    },
  }
  return client as unknown as PrinterClient
}

/**
 * Line numbers start at 0, so this one row makes `sent` 1.
 */
const row: Step = { kind: 'WRITE_LINE', line: 0, total: 2 }
const page = (count: number): Step => ({ kind: 'PAGE_STATUS', page: count, progress1: 0, progress2: 0 })

// The last column is the expected error, undefined for a print that counts as done. With all 3
// copies counted, a lost link no longer matters, as the count is checked first.
test.each([
  ['all copies are out', [row, page(1), page(3)], {}, undefined],
  ['the printer never counts', [row], { paperState: 0, closingState: 0 }, undefined],
  ['it has no paper from the start', [row], { paperState: 1 }, '3매 중 0매만 인쇄되었습니다 — 용지 없음'],
  ['the lid is opened after the second copy', [row, page(2)], { closingState: 1 }, '3매 중 2매만 인쇄되었습니다 — 덮개 열림'],
  ['it stands still at the first copy', [row, page(1)], {}, '3매 중 1매만 인쇄되었습니다'],
  ['the link is lost while it counts', [row, page(1), { lose: true }], {}, '프린터 연결이 끊겨 인쇄가 끝났는지 알 수 없습니다'],
  ['the link is lost with the last copy', [row, page(3), { lose: true }], {}, undefined],
] satisfies [string, Step[], HeartbeatInfo, string | undefined][])('a print in which %s', async (_, steps, heartbeat, error) => {
  const outcome = await new PrintRun(clientThat(steps, heartbeat), request).ended
  const phase = error ? 'error' : 'done'
  expect(outcome).toMatchObject({ phase, sent: 1, previewDataUrl: 'data:preview' })
  expect(outcome.error).toBe(error)
})

test('a cancelled print fails at its next step, and the one after it waits for its end', async () => {
  const cancelled = new PrintRun(clientThat([row, row]), request)
  const next = new PrintRun(clientThat([row, page(3)]), request, cancelled)
  // Called before the first event is handled, so the run throws at that event and `sent` stays 0.
  cancelled.cancel()
  expect(await cancelled.ended).toMatchObject({ phase: 'error', error: '사용자가 인쇄를 취소했습니다', sent: 0 })
  // The second run has reported nothing yet, as it began by waiting for the first one's end.
  expect(next.getProgress().phase).toBe('rendering')
  expect(await next.ended).toMatchObject({ phase: 'done', page: 3 })
})
