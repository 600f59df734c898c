import { readFileSync } from 'node:fs'
import { expect, type Page } from '@playwright/test'
import { button, dialog, messageField, openChannel } from '../../e2e/support/locators'
import type { SlideNav } from '../../src/platform/bridge/tool-records/slide-nav'
import type { Scene } from '../scene'
import type { Stage } from '../stage/stage'

const modules = readFileSync(new URL('../../src/shell/plugins/modules.ts', import.meta.url), 'utf8')
const tools = [...modules.matchAll(/'\.\/([a-z0-9-]+)\/index'/g)].map(([, id]) => id)
const views = ['status-board', 'projects', 'pending-projects', 'proposals', 'calendar', 'dm', 'thread-inbox', 'browse']
const places: SlideNav[] = [...views.map((view) => ({ view })), ...tools.map((plugin) => ({ plugin }))]

const home = '공지사항'

/** Opens the place in the main window, as a slide's link does, and leaves it together with what it has opened. */
async function visit({ control }: Stage, page: Page, place: SlideNav): Promise<void> {
  // The main window hears of links a moment after it is shown.
  await expect(async () => {
    await control.host.push('slides.onNavigate', place)
    await expect(messageField(page, home)).toHaveCount(0)
  }).toPass({ timeout: 30_000 })
  await expect(page.locator('.spinner')).toHaveCount(0, { timeout: 30_000 })
  await openChannel(page, home)
  await messageField(page, home).waitFor()
  for (const window of page.context().pages()) if (window !== page) await window.close()
}

/** Three rounds through all tools and views. The first one also loads their code and fills their caches. */
export const scene: Scene = {
  timeoutMs: 15 * 60_000,
  async play(stage) {
    const { signIn, figure } = stage
    const { page, ...probes } = await signIn('강현우', 'desktop')
    // At the first visit tools ask for permissions, and the tasks explain themselves. The weekly report asks for a team.
    const question = dialog(page)
      .getByRole('button', { name: /^(허용|확인)$/ })
      .or(button(dialog(page, '주간보고 설정'), '취소'))
      .first()
    await page.addLocatorHandler(question, () => question.click())
    await openChannel(page, home)
    const round = async () => {
      for (const place of places) await visit(stage, page, place)
    }
    await round()
    const heap = await probes.heapMiB()
    const left = await probes.leftRunning(() => round().then(round))
    figure('heap grown by two more rounds, MiB', (await probes.heapMiB()) - heap, { atMost: 5 })
    figure('timers and listeners left by them', left.timers + left.listeners, { atMost: 0 })
    figure('sockets, object addresses and iframes left by them', left.sockets + left.objectUrls + left.frames, { atMost: 0 })
  },
}
