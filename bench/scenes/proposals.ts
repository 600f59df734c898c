/*
 * Runs the same leak check on two views in turn. Each opener waits for content inside its view,
 * and each visit then moves to another channel, so that the next opening starts anew. The results
 * are named after the keys of `views`.
 */
import { openChannel, openTool } from '../../e2e/support/locators'
import type { Scene } from '../scene'

const visits = 20

/** The proposal views and the performance tool, opened and left again and again. */
export const scene: Scene = {
  async play({ signIn, figure }) {
    const { page, ...probes } = await signIn('신예린')
    const tab = (name: string) => page.getByRole('tab', { name, exact: true }).click()
    const views = {
      async proposals() {
        await openChannel(page, '제안 프로젝트')
        await tab('대시보드')
        await page.getByRole('button', { name: '야외 광장 미디어 폴' }).click()
        await page.getByRole('complementary', { name: '제안 정보' }).waitFor()
      },
      async performance() {
        await openTool(page, '직원 성과 관리')
        await tab('분석')
        await page.getByText('등급 분포').waitFor()
      },
    }
    for (const [name, open] of Object.entries(views)) {
      async function visit(times: number) {
        for (let n = 0; n < times; n++) {
          await open()
          await openChannel(page, /공지사항/)
        }
      }
      // The first visits load the code.
      await visit(2)
      // Taken after the warm-up and away from the view, the same state in which the heap is read
      // again.
      const heapBefore = await probes.heapMiB()
      const left = await probes.leftRunning(() => visit(visits))
      figure(`${name}: heap grown in ${visits} visits, MiB`, (await probes.heapMiB()) - heapBefore, { atMost: 3 })
      figure(`${name}: timers and listeners left`, left.timers + left.listeners, { atMost: 0 })
    }
  },
}
