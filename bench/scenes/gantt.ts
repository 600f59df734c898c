/*
 * Loads a large made-up timeline into the gantt window and measures its first paint, dragging,
 * hovering, scrolling and element count. After that it visits the portals' page and rebuilds the
 * chart twenty times each, to see what they leave behind. Two windows are in play: `messenger`
 * carries its own page and probes, and `probe` supplies those of the gantt window. The made-up
 * answers are set before the refresh that fetches them.
 */
import { bar, chart, openGantt } from '../../e2e/projects/gantt-page'
import { button, openChannel, openTool } from '../../e2e/support/locators'
import type { Scene } from '../scene'

const itemCount = 2000
/**
 * A date in UTC as YYYY-MM-DD, so `day(0)` is today by UTC and not by local time.
 */
const day = (fromToday: number) => new Date(Date.now() + fromToday * 86_400_000).toISOString().slice(0, 10)

/** Over three years. Every fourth item depends on a near one, and every fourth is linked to a far one. */
function largeTimeline() {
  const nodes = Array.from({ length: itemCount }, (_, n) => {
    // Spreads the starts evenly over 1,095 days: item 0 starts 500 days ago and item 1,999 starts
    // 594 days from now. The item after `day(start)` ends 5 to 24 days later.
    const start = Math.floor((n * 1095) / itemCount) - 500
    const dates = { start: day(start), end: day(start + 5 + (n % 20)) }
    const own = { source: 'gantt', sourceLabel: '간트 항목', editable: true, color: '#6366f1' }
    return {
      id: `n${n}`,
      refId: `n${n}`,
      title: `작업 ${n}`,
      ...dates,
      ...own,
      progress: n % 100,
      dependsOn: n % 4 === 3 ? [`n${n - 3}`] : [],
    }
  })
  // 500 links, which with the 500 dependencies make 1,000 arrows. The target is 90 items further
  // on and wraps at the end: the last link goes from n1996 to n86.
  const links = Array.from({ length: itemCount / 4 }, (_, n) => ({
    _id: n,
    from_node: `n${n * 4}`,
    to_node: `n${(n * 4 + 90) % itemCount}`,
    kind: 'relates',
  }))
  return { nodes, links }
}

/** 2,000 items with 1,000 arrows, and the portals' page beside them. */
export const scene: Scene = {
  async play({ signIn, probe, answer, figure, screenshot }) {
    const messenger = await signIn('신예린')
    const { page, ...probes } = await probe(await openGantt(messenger.page))
    await answer(page, /\/gantt\/timeline/, largeTimeline())
    await answer(page, /\/gantt\/nodes\//, {})

    const firstLabel = { selector: '[aria-label="통합 타임라인"] button', text: '작업 0' }
    const painted = await probes.paintAfterAnswer(/\/gantt\/timeline/, () => button(page, '새로고침').click(), firstLabel)
    figure('2,000 items after their answer, ms', painted, { atMost: 500 })

    await page.getByRole('combobox', { name: '시간축 단위' }).selectOption('day')
    const dragged = bar(page, '작업 10')
    // Puts the pointer on the bar, so that the press below takes hold of this one.
    await dragged.hover()
    await screenshot(page, 'gantt')
    // Run twice, first with the button held and then released, so dragging and hovering are
    // measured over the same path.
    const sweep = async () => {
      for (const x of [1300, 500, 1000]) await page.mouse.move(x, 500, { steps: 40 })
    }
    await page.mouse.down()
    figure('frames dropped while dragging, %', (await probes.smoothness(sweep)).droppedPercent, { atMost: 5 })
    await page.mouse.up()
    figure('frames dropped while hovering, %', (await probes.smoothness(sweep)).droppedPercent, { atMost: 5 })
    const scrolling = await probes.smoothness(async () => {
      // Moves on both axes at once, 3,240 pixels across and 7,200 down in total.
      for (let turn = 0; turn < 120; turn++) await page.mouse.wheel(27, 60)
    })
    figure('frames dropped while scrolling, %', scrolling.droppedPercent, { atMost: 5 })
    figure('elements of the chart', await chart(page).locator('*').count(), { atMost: 1500 })

    // The gantt has no sidebar to leave by; a failed load takes its chart away, and the retry brings it back.
    async function remountChart() {
      // `times: 1` fails just the next load, so the retry is answered again.
      await page.route(/\/gantt\/timeline/, (route) => route.abort(), { times: 1 })
      await button(page, '새로고침').click()
      await button(page, '다시 시도').click()
      await chart(page).waitFor()
      await page.getByRole('button', { name: '새로고침', disabled: false }).waitFor()
    }
    async function visitPortals() {
      await openChannel(messenger.page, /공지사항/)
      await openTool(messenger.page, '리포트포털 연동')
      await button(messenger.page, '동기화').waitFor()
    }
    await messenger.page.bringToFront()
    // Each visit is paired with the probes of the window it happens in; the wrong pair would
    // measure a window that does nothing.
    for (const [name, window, visit] of [
      ['portals', messenger, visitPortals],
      ['chart', probes, remountChart],
    ] as const) {
      // One visit before the baseline keeps what is loaded once out of the growth.
      await visit()
      const heap = await window.heapMiB()
      const left = await window.leftRunning(async () => {
        for (let time = 0; time < 20; time++) await visit()
      })
      figure(`${name}: timers and listeners left after 20 visits`, left.timers + left.listeners, { atMost: 0 })
      figure(`${name}: heap grown after 20 visits, MiB`, (await window.heapMiB()) - heap, { atMost: 3 })
    }
  },
}
