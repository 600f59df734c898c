/*
 * Imports a roadmap of 1,000 items and measures the import, a reload, a change, the search,
 * scrolling in list and timeline, and repeated openings. `exportOf` builds the file, `importFile`
 * feeds it through the file chooser, and the later steps work on the project it brought. The order
 * counts: the project is chosen before the reload, the search is emptied before the timeline, and
 * the list is shown again before the openings, since `closeAndOpen` waits for an article.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { openRoadmap } from '../../e2e/assistant/roadmap-page'
import { button, dialog } from '../../e2e/support/locators'
import { median } from '../figures'
import type { Scene } from '../scene'

const itemCount = 1000
const historyLength = 20
const hourMs = 3_600_000

const priorities = ['immediate', 'quarter', 'half', 'year', 'someday']
const statuses = ['todo', 'in_progress', 'blocked', 'done', 'cancelled']

/** As the roadmap's own export writes it. */
function exportOf(now: number): string {
  // Times count back from `now` in hours: `at(24)` is a day earlier.
  const at = (hoursAgo: number) => new Date(now - hoursAgo * hourMs).toISOString()
  // Each item follows from its index. For n = 7 that is B-8 with priority `half`, status
  // `in_progress`, progress 49, an effort of 4 and a dependency on B-3. The first five depend on
  // nothing and the others on the item five before them, so no circle arises. The updates run from
  // 20 days ago to one day ago, their progress from 4 to 80.
  const items = Array.from({ length: itemCount }, (_, n) => ({
    id: `B-${n + 1}`,
    project_id: 'p-bench',
    source: 'manual',
    title: `현장 점검 ${n + 1}번 항목`,
    description: '현장에서 나온 의견을 모아 다음 배포에 담는다.',
    category: '측정',
    priority: priorities[n % priorities.length],
    status: statuses[n % 3],
    progress: (n * 7) % 100,
    effort: `${1 + (n % 4)}주`,
    dependencies: n >= 5 ? [`B-${n - 4}`] : [],
    decisions: [{ at: at(100), by: 'me', text: '먼저 한 곳에서 시험한다' }],
    updates: Array.from({ length: historyLength }, (_, step) => ({
      at: at(24 * (historyLength - step)),
      by: 'agent',
      delta: `progress ${step * 4} → ${step * 4 + 4}`,
      progress: step * 4 + 4,
    })),
    pr_links: [],
    sort_order: n,
    created_at: at(24 * (30 + (n % 60))),
    updated_at: at(n % 48),
  }))
  const project = { id: 'p-bench', name: '측정', color: 'sky', archived: false, created_at: at(2000), updated_at: at(2000) }
  return JSON.stringify({ version: 1, exported_at: at(0), projects: [project], items })
}

/** From a file of its own: handed over as bytes, the browser's driver would keep the page busy with them. */
async function importFile(page: Page, file: string): Promise<void> {
  await page.keyboard.press('Control+e')
  // Listening starts before the click that opens the chooser.
  const chooser = page.waitForEvent('filechooser')
  await button(dialog(page), '파일 선택').click()
  await (await chooser).setFiles(file)
  // The text with the full count marks the end; a slow import gets two minutes before it fails.
  await dialog(page).getByText(`항목 추가: ${itemCount}`).waitFor({ timeout: 120_000 })
}

/**
 * Runs inside the page: 60 pixels a frame for 240 frames, 14,400 at most, then back to the top.
 * The promise resolves with the next frame, so the pace follows the browser.
 */
const scrollThrough = (page: Page, name: string) =>
  page.getByRole('region', { name, exact: true }).evaluate(async (area) => {
    for (let frame = 0; frame < 240; frame++) {
      area.scrollTop += 60
      await new Promise(requestAnimationFrame)
    }
    area.scrollTop = 0
  })

/** Without its permission the view goes, and with it comes anew. */
async function closeAndOpen(page: Page): Promise<void> {
  await button(page, '더보기').click()
  await page.getByRole('menuitem', { name: '권한 회수' }).click()
  await button(dialog(page, '권한 회수'), '권한 회수').click()
  await button(page, '허용').click()
  // An article shows that the new view has its items, so the caller may go on at once.
  await page.getByRole('article').first().waitFor()
}

export const scene: Scene = {
  // Twenty openings of 1,000 items take their time on a busy machine.
  timeoutMs: 600_000,
  async play({ signIn, probe, figure, screenshot }) {
    const main = await signIn('한지우', 'desktop')
    // These probes belong to the roadmap window, not to the main one it was opened from.
    const { page, ...probes } = await probe(await openRoadmap(main.page))
    const card = (text: string) => ({ selector: 'article', text })

    const folder = await mkdtemp(join(tmpdir(), 'parlora-roadmap-'))
    const file = join(folder, 'roadmap.json')
    await writeFile(file, exportOf(Date.now()))
    const start = performance.now()
    const whileImporting = await probes.smoothness(() => importFile(page, file))
    figure('import of 1,000 items, ms', performance.now() - start, { atMost: 10_000 })
    figure('frames dropped meanwhile, %', whileImporting.droppedPercent)
    figure('longest task meanwhile, ms', whileImporting.longestTaskMs, { atMost: 200 })
    await rm(folder, { recursive: true })
    await page.keyboard.press('Escape')
    await page.getByRole('button', { name: /^Parlora 상용화/ }).click()
    await page.getByRole('menuitemradio', { name: /측정/ }).click()
    await page.getByRole('article').first().waitFor()

    figure('its window with 1,000 items, ms', await probes.paintAfterNavigation(() => page.reload(), card('B-1')), { atMost: 1500 })
    await screenshot(page, 'roadmap')

    await page.getByRole('article').first().getByRole('button').click()
    const status = page.getByLabel('상태').last()
    // The time runs until the change stands in a list entry of its own, not merely in the select.
    figure('a change, ms', await probes.paintAfterStart(() => status.selectOption('막힘'), { selector: 'li', text: 'status → blocked' }), {
      atMost: 700,
    })
    figure('frames dropped in the list, %', (await probes.smoothness(() => scrollThrough(page, '항목'))).droppedPercent, { atMost: 5 })

    await page.keyboard.press('Control+k')
    const keys: number[] = []
    // Five keys are timed one by one; their median keeps a single slow key from deciding.
    for (const letter of 'b-123') keys.push(await probes.paintAfterInput(() => page.keyboard.press(letter)))
    figure('key in the search, ms', median(keys), { atMost: 100 })
    await page.keyboard.press('Control+a')
    await page.keyboard.press('Delete')

    await page.getByRole('tab', { name: 'Gantt timeline' }).click()
    await screenshot(page, 'roadmap-timeline')
    const inTimeline = await probes.smoothness(() => scrollThrough(page, '타임라인'))
    figure('frames dropped in the timeline, %', inTimeline.droppedPercent, { atMost: 5 })

    await button(page, '설정').click()
    await page.getByText('외부 File Agent').click()
    await page.getByText('아침 자동 브리핑').click()
    await button(page, '뒤로').click()
    await page.getByRole('tab', { name: 'List view' }).click()
    // One round before the baseline, so that the twenty counted ones start and end in the same
    // state.
    await closeAndOpen(page)
    const heap = await probes.heapMiB()
    const left = await probes.leftRunning(async () => {
      for (let visit = 0; visit < 20; visit++) await closeAndOpen(page)
    })
    figure('timers left by 20 openings', left.timers, { atMost: 0 })
    figure('listeners left by 20 openings', left.listeners, { atMost: 0 })
    figure('heap grown by 20 openings, MiB', (await probes.heapMiB()) - heap, { atMost: 3 })
  },
}
