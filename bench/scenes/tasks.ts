/*
 * Fills one person's list with 200 tasks, then measures its opening, the keys of a search and what
 * closing leaves behind. The tasks are created before the sign-in, and the view is left before the
 * last count, so that it starts and ends with the list closed.
 */
import { button, openChannel, openTool } from '../../e2e/support/locators'
import { median } from '../figures'
import type { Scene } from '../scene'

const fullList = 200
const title = (n: number) => `현장 점검 보고서 #${n}`

/** As many tasks as the list shows, all asked of one person. */
export const scene: Scene = {
  async play({ control, signIn, figure, screenshot }) {
    const harin = await control.actAs('harin.park')
    for (let n = 1; n <= fullList; n++) {
      // Due times lie an hour apart around the present: task 1 was due 19 hours ago, task 20 is
      // due now, task 200 in 180 hours.
      const due_at = new Date(Date.now() + (n - 20) * 3_600_000).toISOString()
      await harin.ask('POST', '/tasks', { title: title(n), assignee_tag: 'jiwoo.han', due_at })
    }
    const { page, ...probes } = await signIn('한지우')
    // The help would cover the list at the first visit.
    await page.evaluate(() => localStorage.setItem('tasks.help.seen.v1', '1'))
    const open = () => openTool(page, '할일/요청')
    const leave = () => openChannel(page, /공지사항/)

    const newest = { selector: '[aria-label="할일 목록"] button', text: title(fullList) }
    figure('full list after its answer, ms', await probes.paintAfterAnswer(/\/tasks\?.*sort=/, open, newest), { atMost: 200 })
    await screenshot(page, 'tasks')

    await page.getByLabel('제목/내용 검색').click()
    const keys: number[] = []
    for (const letter of '현장 점검 보고서') keys.push(await probes.paintAfterInput(() => page.keyboard.type(letter)))
    figure('key in the search, ms', median(keys), { atMost: 50 })
    // Reported without a limit, this shows the outlier that the median hides.
    figure('slowest key, ms', Math.max(...keys))

    await leave()
    const left = await probes.leftRunning(async () => {
      await open()
      await button(page, '새 할일').waitFor()
      await leave()
    })
    figure('timers and listeners left after closing', left.timers + left.listeners, { atMost: 0 })
  },
}
