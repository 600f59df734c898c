/*
 * Times the project list on a grown server, then looks for what repeated visits leave behind. The
 * people from `control` prepare the channels and send messages, while a signed-in page is what the
 * probes watch. The steps build on one another: the scope is stored before the list is first
 * opened, the search is emptied before messages arrive, and the heap baseline follows one full
 * visit.
 */
import { openChannel } from '../../e2e/support/locators'
import { growProjects } from '../../sandbox/server/routes/projects/projects/switches'
import type { Scene } from '../scene'

const visits = 20

/** Three thousand projects, of which the list shows its five hundred. */
export const scene: Scene = {
  async play({ control, signIn, figure, screenshot }) {
    await control.turn(growProjects, { count: 3000 })
    const [harin, hyunwoo] = await Promise.all([control.actAs('harin.park'), control.actAs('hyunwoo.kang')])
    const busyChannels = ['project-C2999', 'project-C2998', 'project-C2997', 'project-C2996']
    for (const slug of busyChannels) for (const person of [harin, hyunwoo]) await person.ask('POST', `/channels/${slug}/subscribe`, {})

    const { page, ...probes } = await signIn('강현우')
    await page.evaluate(() => localStorage.setItem('projects.scope', 'all'))
    const open = () => openChannel(page, /진행 프로젝트/)
    const switchTo = (mode: string) => page.getByRole('tab', { name: mode }).click()
    const rows = page.getByRole('group', { name: '프로젝트 목록' })
    await open()

    const newest = { selector: '[aria-label="프로젝트 목록"] button', text: 'C2999' }
    const painted = await probes.paintAfterAnswer(/\/projects\?.*sort=/, () => switchTo('프로젝트 관리'), newest)
    figure('500 projects after their answer, ms', painted, { atMost: 300 })
    await screenshot(page, 'projects')

    const typing = await probes.smoothness(async () => {
      await page.getByPlaceholder('코드·프로젝트명').pressSequentially('온담호텔 제주', { delay: 150 })
      await rows.getByRole('button').first().filter({ hasText: '온담호텔 제주' }).waitFor()
    })
    figure('longest task while typing in the search, ms', typing.longestTaskMs, { atMost: 50 })
    await page.getByPlaceholder('코드·프로젝트명').clear()
    // The full count must be back before the messages start, or rows left out by the search could
    // not show their badges.
    await page.getByText('3000개 프로젝트').waitFor()

    const arrivals = await probes.smoothness(async () => {
      // Dealt out in turn, 50 to a channel: n = 0, 4 and so on up to 196 go to the first one.
      for (let n = 0; n < 200; n++) await harin.ask('POST', '/messages', { channel: busyChannels[n % 4], body: `점검 ${n}` })
      // Index 3 is the fourth match, so this ends when four rows have reached 50.
      await rows.getByRole('img', { name: '미읽음 50건' }).nth(3).waitFor()
    })
    figure('longest task while 200 messages move the badges, ms', arrivals.longestTaskMs, { atMost: 50 })

    async function visit() {
      await open()
      await switchTo('대시보드')
      await page.getByText('매출총이익률').waitFor()
      await switchTo('프로젝트 관리')
      await rows.waitFor()
      // Ending elsewhere makes the next `open` a real opening.
      await openChannel(page, /공지사항/)
    }
    // What the first visit alone allocates belongs in the baseline, not in the growth.
    await visit()
    const heapBefore = await probes.heapMiB()
    const left = await probes.leftRunning(async () => {
      for (let n = 0; n < visits; n++) await visit()
    })
    figure(`timers and listeners left after ${visits} visits`, left.timers + left.listeners, { atMost: 0 })
    figure(`heap growth over ${visits} visits, MiB`, (await probes.heapMiB()) - heapBefore, { atMost: 3 })
  },
}
